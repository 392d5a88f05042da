#include "standing_world.hpp"

#include <algorithm>
#include <bit>
#include <glm/trigonometric.hpp>
#include <numeric>

#include "engine/core/assign.hpp"
#include "engine/core/parallel.hpp"

namespace engine {

using glm::ivec2, glm::vec2, glm::vec3;

// Texels in a metre near the origin, where shadows are sharpest.
static constexpr float NormalShadows = 32, LightShadows = 18;

static Area wholeOf(const Land& land) { return {land.Min, land.Max}; }
static float shapeOf(ivec2 picture) { return float(picture.x) / picture.y; }

StandingWorld::StandingWorld(const Stage& stage, Pipeline& pipeline)
    : _pipeline(pipeline),
      _models(pipeline),
      _patches(stage),
      _shadows(wholeOf(stage.Ground), stage.SharpShadows, pipeline.MadeFor().IsLight() ? LightShadows : NormalShadows) {
    const auto& patches = _patches.All();
    std::vector<std::optional<GroundMesh>> meshes(patches.size());
    InParallel(patches.size(), [&](std::size_t i) { meshes[i].emplace(stage.Ground, patches[i].Ground); });
    for (std::size_t i = 0; i < patches.size(); ++i) {
        const Area& area = patches[i].Ground;
        _kept.push_back({{area, *meshes[i]}, {area.Middle().x, 0, area.Middle().y}});
    }
    _patches.Follow(stage);
    renewShadows(stage, {wholeOf(stage.Ground)});
}

bool StandingWorld::Follow(const Stage& stage, ivec2 picture) {
    Patches::Changes changes = _patches.Follow(stage);
    if (const Facing facing = Facing::Of(stage, shapeOf(picture)); !_facing || !_facing->Serves(facing)) {
        _facing = facing;
        changes.Patches.resize(_kept.size());
        std::iota(changes.Patches.begin(), changes.Patches.end(), 0);
    }
    for (const int patch : changes.Patches) outline(stage, patch);
    if (!changes.Ground.empty()) renewShadows(stage, changes.Ground);
    findInView(stage, picture);
    mergeInView();

    std::vector<Standing> hidden;
    for (const Patches::Shaken& shaken : _patches.ShakenOnes()) hidden.push_back(shaken.AtRest);
    return Assign(_hidden, hidden) || !changes.Patches.empty();
}

void StandingWorld::outline(const Stage& stage, int index) {
    Patch& patch = _kept[index];
    patch.DetailedSide = detailedSide(stage, index);
    patch.IsMerged = false;
    patch.Box = patch.Ground.Box();
    for (const Standing& thing : _patches.All()[index].Things) patch.Box.Add(thing.Look->Extent.Moved(thing.Place));
}

// Merges the things on the patches in view. Most of the land is never seen, and takes no memory.
void StandingWorld::mergeInView() {
    std::vector<int> patches = _inView;
    std::erase_if(patches, [&](int i) { return std::exchange(_kept[i].IsMerged, true); });
    std::vector<PatchMesh> meshes(patches.size());
    InParallel(patches.size(), [&](std::size_t i) {
        Patch& patch = _kept[patches[i]];
        patch.Things = Merge(_patches.All()[patches[i]].Things, *_facing, patch.Origin, meshes[i]);
    });
    for (std::size_t i = 0; i < patches.size(); ++i) _kept[patches[i]].Merged = {meshes[i].Vertices, meshes[i].Indices};
}

void StandingWorld::renewShadows(const Stage& stage, const std::vector<Area>& changed) {
    Area all;
    for (const Area& area : changed) {
        all.Add(area);
        for (Patch& patch : _kept) patch.Ground.Spoil(area);
    }
    Batch casting;
    for (const Standing* thing : _patches.Shading(all))
        if (thing->Shape->CastsShadow) casting.Add(*thing);
    _shadows.Draw(all, casting, RenderView(stage, glm::mat4(1)), _pipeline, _models);
}

void StandingWorld::findInView(const Stage& stage, ivec2 picture) {
    const Sight sight(stage.ToPicture(shapeOf(picture)));
    _inView.clear();
    for (std::size_t i = 0; i < _kept.size(); ++i)
        if (sight.Sees(_kept[i].Box)) _inView.push_back(i);
    std::ranges::sort(_inView, {}, [&](int i) { return glm::distance(stage.Eye, _kept[i].Origin); });
}

int StandingWorld::fullSide() const { return _pipeline.MadeFor().IsLight() ? 256 : 512; }

// Pixels along a side of a patch's picture, as its content needs: all for paving, half near roads, plots and water, a
// quarter elsewhere.
int StandingWorld::detailedSide(const Stage& stage, int patch) const {
    const auto& [area, things, shade] = _patches.All()[patch];
    if (std::ranges::any_of(things, &Standing::LiesOnGround)) return fullSide();
    const Land& land = stage.Ground;
    const float toEdges =
        std::min({land.ToRoad(area.Middle()), land.ToPlot(area.Middle()), land.ToWater(area.Middle())});
    return fullSide() / (toEdges > glm::length(area.Size()) / 2 + 1 ? 4 : 2);
}

// Pixels along a side that a patch gets whether it is seen or not: fewer, the further the camera would have to go for a
// close look.
int StandingWorld::usualSide(const Stage& stage, const Patch& patch) const {
    constexpr float Near = 60, Far = 74;  // metres
    const float way = glm::distance(stage.Eye, stage.LookAt) + glm::distance(stage.LookAt, patch.Origin);
    return std::min(patch.DetailedSide, fullSide() / (way < Near ? 1 : way < Far ? 2 : 4));
}

// About as many pixels along a side as the patch covers on the screen, and half as many at light quality.
int StandingWorld::sharpSide(const Stage& stage, ivec2 picture, const Patch& patch) const {
    const float metresSeen =
        stage.Height > 0 ? stage.Height
                         : 2 * std::tan(glm::radians(stage.FieldOfView / 2)) * glm::distance(stage.Eye, patch.Origin);
    const float pixels = patch.Ground.Box().Size().x / metresSeen * picture.y;
    return std::clamp<int>(std::bit_floor(unsigned(pixels * fullSide() / 400)), usualSide(stage, patch),
                           2 * fullSide());
}

// Patches in view whose picture is out of date are painted at once. Those that are only blurred get one a frame.
bool StandingWorld::Paint(const Stage& stage, ivec2 picture, bool cameraRests) {
    const bool isForShots = _pipeline.MadeFor().IsForShots;
    bool hasPainted = false;
    for (const int i : _inView) {
        const GroundPatch& ground = _kept[i].Ground;
        const int side = cameraRests || isForShots ? sharpSide(stage, picture, _kept[i]) : usualSide(stage, _kept[i]);
        if (!ground.NeedsPaint() && (side <= ground.PictureSide() || (hasPainted && !isForShots))) continue;
        paint(stage, i, std::max(side, ground.PictureSide()));
        hasPainted = true;
    }
    if (cameraRests && !hasPainted && !isForShots) paintOneOutOfView(stage);
    return hasPainted;
}

// Paints the nearest patch out of view that may soon be seen and is not ready, or that takes more memory than it needs.
void StandingWorld::paintOneOutOfView(const Stage& stage) {
    const auto away = [&](int i) { return glm::distance(stage.LookAt, _kept[i].Origin); };
    const auto needsTurn = [&](int i) {
        const int side = _kept[i].Ground.PictureSide(), usual = usualSide(stage, _kept[i]);
        const bool isReady = side == usual && !_kept[i].Ground.NeedsPaint();
        const bool isWithinReach = away(i) < glm::distance(stage.Eye, stage.LookAt);
        return (side > usual || (isWithinReach && !isReady)) && std::ranges::find(_inView, i) == _inView.end();
    };
    std::optional<int> nearest;
    for (std::size_t i = 0; i < _kept.size(); ++i)
        if (needsTurn(i) && (!nearest || away(i) < away(*nearest))) nearest = i;
    if (nearest) paint(stage, *nearest, usualSide(stage, _kept[*nearest]));
}

void StandingWorld::paint(const Stage& stage, int patch, int side) {
    RenderView view(stage, glm::mat4(1));
    _shadows.Lend(view);
    _kept[patch].Ground.Paint(side, stage, _patches.Shading(_patches.All()[patch].Ground), view, _pipeline, _models);
}

void StandingWorld::Draw(const Sight& sight) {
    _pipeline.Use(Program::Solid);
    for (const int i : _inView) drawThings(_kept[i], sight);
    for (const int i : _inView) _kept[i].Ground.DrawGround(_pipeline);
}

void StandingWorld::drawThings(const Patch& patch, const Sight& sight) {
    patch.Merged.BindAt(patch.Origin);
    std::uint32_t first = 0, count = 0;  // visible neighbours are drawn in one call
    for (const MergedThing& thing : patch.Things) {
        if (sight.Sees(thing.Box) && std::ranges::find(_hidden, thing.What) == _hidden.end()) {
            count += thing.Count;
            continue;
        }
        _pipeline.Draw(first, std::exchange(count, 0));
        first = thing.First + thing.Count;
    }
    _pipeline.Draw(first, count);
}

void StandingWorld::DrawWater() {
    for (const int i : _inView) _kept[i].Ground.DrawWater(_pipeline);
}

}
