#pragma once
#include <algorithm>
#include <initializer_list>
#include <vector>

#include "ease.hpp"
#include "engine/core/colour.hpp"

namespace engine {

class Reader;
struct Value;

// A value that changes along an axis: with time, or with the share of a way. Data write one value that it always has,
// or its keys, each with its place on the axis, its value, and the ease that leads to it (Linear if there is none):
//     "_height": [[0, 0], [0.5, 2, "SineOut"], [1, 0, "SineIn"]]
template <class T> class CurveOf {
public:
    struct Key {
        float At = 0;
        T Value{};
        Ease By = Ease::Linear;
    };
    std::vector<Key> Keys;  // at least one, in their order on the axis

    CurveOf(const T& always = T{}) : Keys{{0, always}} {}
    CurveOf(std::initializer_list<Key> keys) : Keys(keys) {}

    T operator()(float at) const {  // constant before the first key and after the last one
        const auto next = std::ranges::upper_bound(Keys, at, {}, &Key::At);
        if (next == Keys.begin()) return next->Value;
        const Key& last = *std::prev(next);
        if (next == Keys.end()) return last.Value;
        const float share = Eased(next->By, (at - last.At) / (next->At - last.At));
        return last.Value * (1 - share) + next->Value * share;
    }
};

using Curve = CurveOf<float>;
using ColourCurve = CurveOf<Colour>;

void Read(Reader& reader, const Value& value, Curve& target);
void Read(Reader& reader, const Value& value, ColourCurve& target);

}
