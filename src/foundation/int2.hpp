#pragma once
#include "engine/core/describe.hpp"

// Two whole numbers that design data can set.
struct Int2 {
    int x = 0, y = 0;
    DESCRIBE(Int2, (x, y))
};
