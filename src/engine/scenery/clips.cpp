#include <algorithm>
#include <array>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/placement.hpp"
#include "model.hpp"

namespace engine {

using glm::mat4, glm::vec3;
using Track = ModelClip::Track;

const ModelClip* ModelLook::Clip(const std::string& name) const {
    const auto clip = std::ranges::find(Clips, name, &ModelClip::Name);
    return clip == Clips.end() ? nullptr : &*clip;
}

// The value of a track at this share of the clip's time: a curve through evenly spaced keys. A single key makes a
// steady change, whose total it is.
static float valueAt(const std::vector<float>& keys, float share, bool playsOnce) {
    if (keys.size() == 1) return keys[0] * share;
    const int count = keys.size(), stretches = playsOnce ? count - 1 : count;
    const int at = std::min(int(share * stretches), stretches - 1);
    const auto key = [&](int next) {
        return keys[playsOnce ? std::clamp(at + next, 0, count - 1) : (at + next + count) % count];
    };
    const float f = share * stretches - at, a = key(-1), b = key(0), c = key(1), d = key(2);
    return b + 0.5f * f * (c - a + f * (2 * a - 5 * b + 4 * c - d + f * (3 * (b - c) + d - a)));
}

std::vector<mat4> Pose(const ModelLook& look, const std::string& clipName, float seconds) {
    std::vector<std::array<float, 7>> moved(look.Parts.size(), {0, 0, 0, 0, 0, 0, 1});
    if (const ModelClip* clip = look.Clip(clipName)) {
        const float time = seconds / clip->Seconds;
        const float share = clip->PlaysOnce ? std::clamp(time, 0.f, 1.f) : glm::fract(time);
        for (const Track& track : clip->Tracks)
            moved[track.Part][track.Channel] = valueAt(track.Keys, share, clip->PlaysOnce);
    }
    std::vector<mat4> pose;
    for (std::size_t i = 0; i < look.Parts.size(); ++i) {
        const ModelPart& part = look.Parts[i];
        const auto& by = moved[i];
        const vec3 turn(by[Track::TurnX], by[Track::TurnY], by[Track::TurnZ]);
        const vec3 shift(by[Track::X], by[Track::Y], by[Track::Z]);
        const mat4 own = Placement{part.At + shift, part.Turn + turn, vec3(by[Track::Scale])}.ToParent();
        pose.push_back(part.Parent < 0 ? own : pose[part.Parent] * own);  // the list has each parent before its parts
    }
    return pose;
}

}
