#pragma once
#include "engine/core/describe.hpp"

namespace engine {

// How a change gets under way and arrives: In starts gently, Out ends gently. Back swings a little beyond its ends,
// Elastic rings out, Bounce falls and jumps up again.
enum class Ease {
    // clang-format off
    Linear, SineIn, SineOut, SineInOut, QuadIn, QuadOut, QuadInOut, BackIn, BackOut, BackInOut,
    ElasticIn, ElasticOut, ElasticInOut, BounceIn, BounceOut, BounceInOut
    // clang-format on
};
BOOST_DESCRIBE_ENUM(Ease, Linear, SineIn, SineOut, SineInOut, QuadIn, QuadOut, QuadInOut, BackIn, BackOut, BackInOut,
                    ElasticIn, ElasticOut, ElasticInOut, BounceIn, BounceOut, BounceInOut)

// How much of the change is done after this share of its time; both are 0 at the beginning and 1 at the end.
float Eased(Ease ease, float share);

}
