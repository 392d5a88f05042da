#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

// The component that the routines of the AsyncProcessor belong to.
struct RoutineHost : engine::Component {
    DESCRIBE(RoutineHost, ())
};
