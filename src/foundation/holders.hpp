#pragma once
// Small holders that can be stored and be filled from design data.
#include <vector>

#include "engine/core/describe.hpp"

template <class F, class S> class Pair {
public:
    Pair() = default;
    Pair(F first, S second) : first(std::move(first)), second(std::move(second)) {}

    const F& First() const { return first; }
    const S& Second() const { return second; }

private:
    F first{};
    S second{};
    DESCRIBE(Pair, (first, second))
};

class StringCollection {
public:
    explicit StringCollection(std::vector<std::string> locations = {}) : _locations(std::move(locations)) {}

    const std::vector<std::string>& Get() const { return _locations; }

private:
    std::vector<std::string> _locations;
    DESCRIBE(StringCollection, (_locations))
};

template <class T> struct StringObjectPair {
    T Obj{};
    std::string Key;
    DESCRIBE(StringObjectPair, (Obj, Key))
};
