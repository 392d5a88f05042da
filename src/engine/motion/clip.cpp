#include "clip.hpp"

namespace engine {

float Clip::Length() const {
    float length = Seconds;
    if (Seconds > 0) return length;
    for (const Track& track : Tracks) length = std::max(length, track.Amounts.Keys.back().At);
    for (const Call& call : Calls) length = std::max(length, call.At);
    return length;
}

}
