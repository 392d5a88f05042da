#pragma once
#include "economy/kingdom_data.hpp"

// Adds to a count, and limits the result to the range from 0 to the largest int.
inline void AddTo(Observable<int>& count, double amount) {
    const double sum = std::min<double>(SaturatedSum(*count, amount), std::numeric_limits<int>::max());
    count = int(sum);
}
