#include "ease.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

// Each of the following functions starts gently.
static constexpr float Pi = std::numbers::pi_v<float>;
static float sine(float x) { return 1 - std::cos(x * Pi / 2); }
static float quad(float x) { return x * x; }
static float back(float x) { return x * x * (2.70158f * x - 1.70158f); }  // first goes a tenth in the other direction
static float elastic(float x) {
    return x > 0 && x < 1 ? -std::exp2(10 * x - 10) * std::sin((x - 1.075f) * 2 * Pi / 0.3f) : x;
}
static float bounce(float x) {
    const auto arc = [x](float middle, float depth) {
        const float distance = (1 - x) * 2.75f - middle;
        return distance * distance + depth;
    };
    return 1 - std::min({arc(0, 0), arc(1.5f, 0.75f), arc(2.25f, 0.9375f), arc(2.625f, 0.984375f)});
}

float Eased(Ease ease, float share) {
    if (ease == Ease::Linear) return share;
    static constexpr float (*Starts[])(float) = {sine, quad, back, elastic, bounce};
    const int number = int(ease) - int(Ease::SineIn);
    const auto start = Starts[number / 3];
    switch (number % 3) {
        case 0:
            return start(share);
        case 1:
            return 1 - start(1 - share);
        default:
            return share < 0.5f ? start(2 * share) / 2 : 1 - start(2 - 2 * share) / 2;
    }
}

}
