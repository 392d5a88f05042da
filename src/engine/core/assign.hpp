#pragma once
#include <utility>

namespace engine {

// Assigns, and returns whether the value is another one than before.
template <class T, class Value> bool Assign(T& target, Value&& value) {
    if (target == value) return false;
    target = std::forward<Value>(value);
    return true;
}

}
