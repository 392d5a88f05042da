#pragma once
#include "economy/kingdom_data.hpp"

// Whatever is added, a count stays between 0 and the largest int.
inline void AddTo(Observable<int>& count, double amount) {
    const double sum = std::min<double>(SaturatedSum(*count, amount), std::numeric_limits<int>::max());
    count = int(sum);
}
