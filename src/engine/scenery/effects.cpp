#include "effects.hpp"

#include <algorithm>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <limits>

namespace engine {

using glm::mat4, glm::vec3;
using Burst = Model::Burst;

// A particle lives for 0.75 to 1.25 of the time that its burst names.
static constexpr float Shortest = 0.75f, Spread = 0.5f;

namespace {

// One of the small models of a burst. Everything in which it differs from the others follows from its number.
struct Particle {
    int Number;
    float One = glm::fract(Number * 0.618f + 0.37f), Other = glm::fract(Number * 0.755f + 0.11f);  // 0 to 1
    float Angle = Number * glm::radians(137.508f);

    float Life(const Burst& burst) const { return burst.Life * (Shortest + Spread * One); }
    vec3 Place(const Burst& burst, float age) const;  // age: 0 to 1
    float Size(const Burst& burst, float age) const;
};

}

vec3 Particle::Place(const Burst& burst, float age) const {
    const vec3 aside = vec3(std::cos(Angle), 0, std::sin(Angle)) * burst.Out;
    if (burst.IsDrawnIn) return glm::mix(aside + vec3(0, burst.Up * Other, 0), burst.At, age * age);
    const float life = Life(burst), braked = life * (age - 0.5f * burst.Drag * age * age);
    const vec3 speed = aside * (0.6f + 0.8f * Other) + vec3(0, burst.Up * (0.7f + 0.6f * One), burst.Forward);
    return burst.At + speed * braked - vec3(0, 0.5f * burst.Fall * age * age * life * life, 0);
}

float Particle::Size(const Burst& burst, float age) const {
    const float grown = burst.Drag > 0 ? 1 - (1 - age) * (1 - age) : age;
    return glm::mix(burst.FirstSize, burst.LastSize, grown) * (0.8f + 0.4f * Other);
}

static float opacityAt(const Burst& burst, float age) {
    if (burst.Opacity <= 0) return 1;
    constexpr float NeverSolid = 0.999f;
    return burst.Opacity * (1 - age * age) * glm::smoothstep(0.f, 0.1f, age + 0.03f) * NeverSolid;
}

void AddEffect(Stage& stage, const ModelLibrary& models, const Model& effect, const mat4& place, float start) {
    const float age = stage.Seconds - start;
    const ModelClip* clip = effect.Looks[0].Clip("play");
    if (clip && (age <= clip->Seconds || !clip->PlaysOnce))
        stage.Effects.push_back({&effect, 0, place, effect.Tint, "play", start});
    for (const Burst& burst : effect.Bursts)
        for (int i = 0; i < burst.Count; ++i) {
            const Particle particle{i};
            const float seconds = age - burst.Start - burst.Gap * i, life = particle.Life(burst);
            const float share = seconds / life;
            if (share < 0 || share > 1) continue;
            mat4 at = glm::translate(place, particle.Place(burst, share));
            at = glm::rotate(at, particle.Angle + glm::radians(burst.Spin) * seconds,
                             glm::normalize(vec3(0.4f, 1, 0.3f)));
            at = glm::scale(at, vec3(particle.Size(burst, share)));
            stage.Effects.push_back({&models.Get(burst.Model), 0, at, burst.Tint, "", 0, opacityAt(burst, share)});
        }
}

float SecondsOf(const Model& effect) {
    float seconds = 0;
    if (const ModelClip* clip = effect.Looks[0].Clip("play"))
        seconds = clip->PlaysOnce ? clip->Seconds : std::numeric_limits<float>::infinity();
    for (const Burst& burst : effect.Bursts)
        seconds = std::max(seconds, burst.Start + burst.Gap * (burst.Count - 1) + burst.Life * (Shortest + Spread));
    return seconds;
}

}
