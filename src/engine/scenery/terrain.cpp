#include "terrain.hpp"

#define GLM_ENABLE_EXPERIMENTAL
#include <algorithm>
#include <glm/gtx/spline.hpp>

namespace engine {

using glm::vec2, glm::vec3;

vec2 OnLand(const glm::mat4& toWorld, vec2 point) {
    const glm::vec4 place = toWorld * glm::vec4(point.x, 0, point.y, 1);
    return {place.x, place.z};
}

float HeadingOf(const glm::mat4& toWorld) { return std::atan2(-toWorld[0].z, toWorld[0].x); }

float Swell(vec2 place) {
    const vec2 p = place * 6.f;
    return 0.5f + 0.33f * std::sin(p.x + 1) * std::cos(p.y * 0.9f) + 0.17f * std::sin(p.x * 0.57f - p.y * 0.73f + 2);
}

void Terrain::OnEnabled() {
    scenery()._terrains.push_back(this);
    scenery()._hasLandChanged = true;
}

void Terrain::OnDisabled() {
    std::erase(scenery()._terrains, this);
    scenery()._hasLandChanged = true;
}

static float heightOf(const Hills& hills, const Land& flat, vec2 place) {
    constexpr float Valley = 14;  // metres from the water to the full height
    const float beyond =
        (glm::length((place - hills.Centre) / hills.Level) - 1) * std::min(hills.Level.x, hills.Level.y);
    if (beyond <= 0) return 0;
    const float rise = glm::smoothstep(0.f, hills.Rise, beyond) * glm::smoothstep(1.f, Valley, flat.ToWater(place));
    return hills.Height * rise * (0.25f + 0.75f * Swell(place / hills.Width));
}

Land Terrain::Shape() const {
    constexpr float PatchOfGrass = 23, BayLength = 17;  // metres
    Land land;
    land.Min = _min;
    land.Max = _max;
    land.WaterLevel = _waterLevel;
    land.Colours = {_roadTint, _mottling, _shallowWater, _deepWater};
    const ModelLibrary& models = scenery().Models();
    land.Grass = [one = models.ColourOf(_grass[0].Name), other = models.ColourOf(_grass[1].Name)](vec2 place) {
        return glm::mix(one, other, Swell(place / PatchOfGrass));
    };
    for (const LandFeature* feature : Owner().GetAll<LandFeature>()) feature->AddTo(land);
    if (_hills.Height != 0) {
        land.Hill = [hills = _hills, flat = land](vec2 place) {
            return heightOf(hills, flat, place) + (flat.Hill ? flat.Hill(place) : 0);
        };
    }
    if (land.Shore && _beach > 0) {
        land.Grass = [grass = land.Grass, shore = land.Shore, sand = models.ColourOf(_sand.Name),
                      beach = _beach](vec2 place) {
            const float width = beach * (0.6f + 0.8f * Swell(place / BayLength));
            return glm::mix(sand, grass(place), glm::smoothstep(width - 0.4f, width + 0.4f, shore(place)));
        };
    }
    return land;
}

Land::Line Course::Line() const {
    const int last = int(_points.size()) - 1, pieces = last > 1 ? 5 : 1;  // between two points
    const glm::mat4 toWorld = Owner().ToWorld();
    const auto point = [&](int i) { return OnLand(toWorld, _points[std::clamp(i, 0, last)]); };
    Land::Line line{{}, _width};
    for (int i = 0; i <= last; ++i)
        for (int piece = 0; piece < (i < last ? pieces : 1); ++piece)
            line.Points.push_back(
                glm::catmullRom(point(i - 1), point(i), point(i + 1), point(i + 2), float(piece) / pieces));
    return line;
}

void Plot::AddTo(Land& land) const {
    const glm::mat4 toWorld = Owner().ToWorld();
    land.Plots.push_back({OnLand(toWorld, {0, 0}), _size / 2.f, HeadingOf(toWorld), _corner});
}

void Deck::OnEnabled() {
    _toWorld = Owner().ToWorld();
    _toLocal = glm::inverse(_toWorld);
    scenery()._decks.push_back(this);
}

void Deck::OnDisabled() { std::erase(scenery()._decks, this); }

std::optional<float> Deck::HeightAt(vec2 place) const {
    const vec2 fromMiddle = glm::abs(OnLand(_toLocal, place));
    if (fromMiddle.x > _size.x / 2 || fromMiddle.y > _size.y / 2) return {};
    return (_toWorld * glm::vec4(0, _height(fromMiddle.x), 0, 1)).y;
}

}
