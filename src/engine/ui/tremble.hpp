#pragma once
#include "engine/core/application.hpp"

namespace engine {

// A finger that is no more than these pixels away from where it was pressed counts as still.
inline float MaxTremble(const Screen& screen) { return 0.05f * screen.DpiOrThatOfAPhone(); }

// After so many seconds in its place, a finger may be one of the hand that only holds the device.
constexpr double LongStay = 2;

}
