#include "planting.hpp"

#include <algorithm>
#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/shape_random.hpp"
#include "terrain.hpp"
#include "views.hpp"

namespace engine {

using glm::vec2, glm::vec3;

// The land, and the places on it that are taken.
class Seedbed {
public:
    explicit Seedbed(const Land& land) : Ground(land) {}

    const Land& Ground;

    void Take(vec2 place, float radius) {
        for (const Cell& cell : cellsAround(place, radius)) _taken[cell].emplace_back(place, radius);
    }
    bool IsFree(vec2 place, float radius) const {
        const auto touches = [&](const vec3& other) { return glm::distance(place, vec2(other)) < radius + other.z; };
        return std::ranges::none_of(cellsAround(place, radius), [&](const Cell& cell) {
            const auto taken = _taken.find(cell);
            return taken != _taken.end() && std::ranges::any_of(taken->second, touches);
        });
    }

private:
    using Cell = std::pair<int, int>;
    static std::vector<Cell> cellsAround(vec2 place, float radius) {
        constexpr float Side = 4;
        const glm::ivec2 first = glm::floor((place - radius) / Side), last = glm::floor((place + radius) / Side);
        std::vector<Cell> cells;
        for (int x = first.x; x <= last.x; ++x)
            for (int y = first.y; y <= last.y; ++y) cells.emplace_back(x, y);
        return cells;
    }

    std::map<Cell, std::vector<vec3>> _taken;  // place and radius
};

// Takes the room as a row of circles, because one circle around something long and thin would take too much.
static void takeRoomFor(const Prop& prop, Seedbed& bed) {
    constexpr float Thinnest = 0.2f;
    const glm::vec4 foot = prop.Shape->Looks[prop.Look].Foot;
    const vec2 min(foot.x, foot.y), max(foot.z, foot.w), half = (max - min) / 2.f;
    if (prop.IsFigure() || half.x < 0) return;
    const float radius = std::max(std::min(half.x, half.y), Thinnest);
    const vec2 reach = glm::max(half - radius, 0.f);
    const int steps = std::max(1.f, std::ceil(glm::length(reach) / radius));  // steps to each side of the middle
    for (int step = -steps; step <= steps; ++step)
        bed.Take(OnLand(prop.Place, min + half + reach * (float(step) / steps)), radius * glm::length(prop.Place[0]));
}

void Planting::PlantAll(Node& terrain, const Land& land) {
    Seedbed bed(land);
    for (const ModelView* view : terrain.GetAll<ModelView>())
        Guard(typeid(*view), [&] { takeRoomFor(view->AsProp(), bed); });
    for (Planting* planting : terrain.GetAll<Planting>()) {
        ShapeRandom random = RandomAt(planting->Owner().Position() + vec3(0, planting->_seed, 0));
        planting->_props.clear();
        Guard(typeid(*planting), [&] { planting->plantAll(bed, random); });
    }
}

void Planting::OnEnabled() {
    scenery()._plantings.push_back(this);
    scenery()._havePlantingsChanged = true;
}

void Planting::OnDisabled() {
    std::erase(scenery()._plantings, this);
    scenery()._havePlantingsChanged = true;
}

void Planting::plant(Seedbed& bed, ShapeRandom& random, vec2 place, float turn, float choice) {
    const Land& land = bed.Ground;
    const auto suits = [&](const Range& range, float (Land::*distanceTo)(vec2) const) {
        const float distance = range ? (land.*distanceTo)(place) : 0;
        return !range || (distance >= range->x && distance <= range->y);
    };
    if (glm::clamp(place, land.Min, land.Max) != place) return;
    if (!suits(_toWater, &Land::ToWater) || !suits(_toRoad, &Land::ToRoad) || !suits(_toPlot, &Land::ToPlot)) return;
    if (_room > 0 && !bed.IsFree(place, _room)) return;
    if (_room > 0) bed.Take(place, _room);

    const ModelLibrary& models = scenery().Models();
    const Model& model =
        models.Get(_models.at(std::min<std::size_t>(choice * _models.size(), _models.size() - 1)).Name);
    const vec3 position(place.x, std::max(land.Height(place), land.WaterLevel), place.y);
    const Placement placement{position, {0, glm::degrees(turn), 0}, vec3(random.Between(_sizes.x, _sizes.y))};
    _props.push_back(
        {&model, 0, placement.ToParent(), _tints.empty() ? model.Tint : models.ColourOf(random.Pick(_tints).Name)});
}

// With much less, a land would take minutes.
static void expectSpacing(float spacing, const Node& node) {
    if (spacing < 0.05f) throw std::range_error(node.Name + " needs a spacing of at least 0.05");
}

void Scatter::plantAll(Seedbed& bed, ShapeRandom& random) {
    constexpr float EdgeOfClump = 0.2f;
    expectSpacing(_spacing, Owner());
    const glm::mat4 toWorld = Owner().ToWorld();
    const glm::ivec2 cells = _area / _spacing;
    for (int row = 0; row < cells.y; ++row)
        for (int column = 0; column < cells.x; ++column) {
            const vec2 local = (vec2(column, row) + vec2{random.Next(), random.Next()}) * _spacing - _area / 2.f;
            const vec2 place = OnLand(toWorld, local);
            const float clump = glm::smoothstep(_gaps - EdgeOfClump, _gaps, Swell(place / _clumps));
            if (random.Next() >= _share(glm::length(local)) * clump) continue;
            const float choice = glm::fract(Swell(vec2(place.y, -place.x) / _clumps) + random.Next() / 2);
            plant(bed, random, place, random.Next() * glm::two_pi<float>(), choice);
        }
}

void PlantedRow::plantAll(Seedbed& bed, ShapeRandom& random) {
    expectSpacing(_spacing, Owner());
    const glm::mat4 toWorld = Owner().ToWorld();
    for (std::size_t i = 0; i + 1 < _points.size(); ++i) {
        const vec2 from = OnLand(toWorld, _points[i]), along = OnLand(toWorld, _points[i + 1]) - from;
        const int count = std::lround(glm::length(along) / _spacing);
        for (int each = 0; each < count; ++each)
            plant(bed, random, from + along * ((each + 0.5f) / count), std::atan2(-along.y, along.x), random.Next());
    }
}

}
