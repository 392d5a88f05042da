#include "patches.hpp"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <utility>

namespace engine {

using glm::vec2, glm::vec3;

static constexpr float LongestSide = 10;    // metres
static constexpr float WidestShake = 0.5f;  // metres; a thing that moves further has left its place
static constexpr float MostStretch = 1.5f;  // factor; a thing that is stretched or squashed by more has another size

template <class T> static bool has(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
}

// Calls back with what only one of the two lists has.
template <class T> static void forDifferences(const std::vector<T>& one, const std::vector<T>& other, auto different) {
    for (const T& item : one)
        if (!has(other, item)) different(item);
    for (const T& item : other)
        if (!has(one, item)) different(item);
}

// Whether no side of the one is more than `most` times as long as that of the other.
static bool haveOneSize(const glm::mat4& one, const glm::mat4& other, float most) {
    for (int axis = 0; axis < 3; ++axis) {
        const auto [shorter, longer] = std::minmax({glm::length(one[axis]), glm::length(other[axis])});
        if (longer > most * shorter) return false;
    }
    return true;
}

// Things grow out of almost nothing, and shrink or are flattened to that before they go or change their look.
static bool isHardlyThere(const glm::mat4& place) {
    constexpr float Least = 0.1f;  // share of the model's size
    return std::min({glm::length(place[0]), glm::length(place[1]), glm::length(place[2])}) < Least;
}

// Hills, shores and the colour of the grass are functions and cannot be compared, but their values in some places can.
static std::vector<float> samplesOf(const Land& land) {
    std::vector<float> samples;
    for (int i = 0; i < 9; ++i) {
        const vec2 place = glm::mix(land.Min, land.Max, (vec2(i % 3, i / 3) + 0.43f) / 3.f);
        const vec3 grass = land.Grass ? land.Grass(place) : vec3(0);
        samples.insert(samples.end(), {land.Height(place), land.ToWater(place), grass.r, grass.g, grass.b});
    }
    return samples;
}

Patches::Patches(const Stage& stage)
    : _land(stage.Ground),
      _samples(samplesOf(_land)),
      _toSun(stage.ToSun),
      _count(glm::max(glm::ceil((_land.Max - _land.Min) / LongestSide), 1.f)),
      _sorted(_count.x * _count.y) {
    const auto corner = [&](int x, int y) { return glm::mix(_land.Min, _land.Max, vec2(x, y) / vec2(_count)); };
    for (int y = 0; y < _count.y; ++y)
        for (int x = 0; x < _count.x; ++x) _patches.push_back({{corner(x, y), corner(x + 1, y + 1)}});

    // These may sway for ever. They stand as if they had grown until now, and those that travel soon leave their
    // places.
    for (const Prop& prop : stage.Props)
        if (prop.Moves && !prop.IsLively) _resized.emplace_back(prop);
}

bool Patches::Fit(const Stage& stage) const {
    const Land& land = stage.Ground;
    return land.Min == _land.Min && land.Max == _land.Max && land.Roads == _land.Roads && land.Rivers == _land.Rivers &&
           land.WaterLevel == _land.WaterLevel && land.Colours == _land.Colours && samplesOf(land) == _samples &&
           stage.ToSun == _toSun;
}

Patches::Changes Patches::Follow(const Stage& stage) {
    Changes changes;
    sort(stage.Props);
    for (std::size_t patch = 0; patch < _patches.size(); ++patch)
        if (_sorted[patch] != _patches[patch].Things) compare(patch, changes);
    forDifferences(_land.Plots, stage.Ground.Plots,
                   [&](const Land::Plot& plot) { changes.Ground.push_back(plot.Around().Grown(0.5f)); });
    _land.Plots = stage.Ground.Plots;
    return changes;
}

int Patches::patchOf(const Prop& prop) const {
    const vec2 share = (FromAbove(prop.Place[3]) - _land.Min) / (_land.Max - _land.Min);
    const glm::ivec2 cell = glm::clamp(glm::ivec2(share * vec2(_count)), glm::ivec2(0), _count - 1);
    return cell.y * _count.x + cell.x;
}

void Patches::sort(const std::vector<Prop>& props) {
    for (std::vector<Standing>& things : _sorted) things.clear();
    _figures.clear();
    _withMovingParts.clear();
    _shaken.clear();
    for (const Prop& prop : props) {
        if (prop.IsFigure() || isHardlyThere(prop.Place)) _figures.push_back(&prop);
        else if (_sorted[patchOf(prop)].emplace_back(prop).HasMovingParts) _withMovingParts.push_back(&prop);
    }
    const std::vector<Standing> resizedBefore = std::exchange(_resized, {});
    std::erase_if(_figures, [&](const Prop* prop) { return keepStanding(*prop, resizedBefore); });
}

// A thing that moves in its place stands there as it was at rest. While it grows or shrinks, it is a figure instead. It
// stands again when that gets slow, since the rest is a bounce, and exactly when that is over, since it may sway for
// ever.
bool Patches::keepStanding(const Prop& moving, const std::vector<Standing>& resizedBefore) {
    constexpr float Same = 1.01f, Slow = 1.05f, Over = 1.0001f;  // factors between two sizes
    const Standing now(moving);
    if (moving.Opacity < 1 || now.Look->IsFigure || now.LiesOnGround) return false;
    const auto isThis = [&](const Standing& other) {
        return other.Look == now.Look && !other.LiesOnGround &&
               glm::distance(other.Place[3], now.Place[3]) < WidestShake;
    };
    const int patch = patchOf(moving);
    const auto stand = [&](const Standing& atRest) {
        _sorted[patch].push_back(atRest);
        _shaken.push_back({&moving, atRest});
        return true;
    };
    const auto before = std::ranges::find_if(resizedBefore, isThis);
    bool isResized = before != resizedBefore.end();
    const bool isSlow = isResized && haveOneSize(before->Place, now.Place, Slow);
    const bool isOver = isResized && haveOneSize(before->Place, now.Place, Over);
    for (const Standing& stood : _patches[patch].Things) {
        if (!isThis(stood) || has(_sorted[patch], stood)) continue;
        if (haveOneSize(stood.Place, now.Place, isOver ? Same : MostStretch)) {
            if (isResized && !isOver) _resized.push_back(now);
            return stand(stood);
        }
        isResized = true;
    }
    if (isResized || isHardlyThere(now.Place)) _resized.push_back(now);
    return isSlow && !isHardlyThere(now.Place) && stand(now);
}

void Patches::compare(int index, Changes& changes) {
    Patch& patch = _patches[index];
    Area changed;
    forDifferences(patch.Things, _sorted[index], [&](const Standing& thing) { changed.Add(thing.Shade(_toSun)); });
    patch.Things = _sorted[index];
    if (changed.IsEmpty()) return;  // only the order of the things has changed
    patch.Shade.Add(changed);
    changes.Patches.push_back(index);
    changes.Ground.push_back(changed);
}

std::vector<const Standing*> Patches::Shading(const Area& area) const {
    std::vector<const Standing*> things;
    for (const Patch& patch : _patches) {
        if (!patch.Shade.Touches(area)) continue;
        for (const Standing& thing : patch.Things)
            if (thing.Shade(_toSun).Touches(area)) things.push_back(&thing);
    }
    return things;
}

Sight::Sight(const glm::mat4& toPicture) {
    const glm::mat4 rows = glm::transpose(toPicture);
    for (int edge = 0; edge < 4; ++edge) _edges[edge] = rows[3] + (edge % 2 ? rows[edge / 2] : -rows[edge / 2]);
}

bool Sight::Sees(const Bounds& box) const {
    return std::ranges::all_of(_edges, [&](const glm::vec4& edge) {
        const vec3 innermost = glm::mix(box.Min, box.Max, glm::greaterThan(vec3(edge), vec3(0)));
        return glm::dot(vec3(edge), innermost) + edge.w >= 0;
    });
}

}
