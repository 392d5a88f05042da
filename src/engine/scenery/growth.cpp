#include "growth.hpp"

#include <algorithm>
#include <stdexcept>

#include "baking.hpp"
#include "bounds.hpp"

namespace engine {

using glm::vec3;

namespace {

class LookBuilder {
public:
    LookBuilder(const ModelText& model, int stage) : _model(model), _stage(stage) {
        _look.Parts.push_back({"body"});
        for (const auto& [name, part] : model.parts)
            if (part.lv.Has(stage)) partNamed(name);
        for (const auto& [name, clip] : model.clips) addClip(name, clip);
    }

    ModelLook Bake(const ModelShape& shape) {
        expectWithinReach(shape.Body);
        for (const auto& [name, triangles] : shape.Parts) expectWithinReach(triangles);
        measure(shape.Body);
        engine::Bake(shape.Body, howSeen(0), true, _look.Parts[0]);
        for (const auto& [name, triangles] : shape.Parts) {
            const int part = partNamed(name);
            engine::Bake(triangles, howSeen(part), false, _look.Parts[part]);
        }
        const std::vector<glm::mat4> rest = Pose(_look, "", 0);
        for (std::size_t i = 0; i < rest.size(); ++i)
            for (const MeshVertex& vertex : _look.Parts[i].Vertices)
                _look.Extent.Add(rest[i] * glm::vec4(vertex.Metres(), 1));
        return std::move(_look);
    }

private:
    int find(const std::string& name) const {
        const auto found = std::ranges::find(_look.Parts, name, &ModelPart::Name);
        return found == _look.Parts.end() ? -1 : found - _look.Parts.begin();
    }

    int partNamed(const std::string& name) {  // index of the part; adds it, after the part on which it hangs
        if (const int known = find(name); known >= 0) return known;
        const PartText& text = _model.parts.at(name);
        const bool hangsOnPart = text.in != "body" && _model.parts.at(text.in).lv.Has(_stage);
        const int parent = hangsOnPart ? partNamed(text.in) : 0;
        _look.Parts.push_back({name, parent, text.at, text.rot});
        return _look.Parts.size() - 1;
    }

    void addClip(const std::string& name, const ClipText& text) {
        ModelClip clip{name, text.len, text.hit, text.from, text.once != 0};
        for (const auto& [part, channel, keys] : text.Tracks)
            if (const int moved = find(part); moved >= 0) clip.Tracks.push_back({moved, channel, keys});
        _look.Clips.push_back(clip);
        const auto movesBody = [](const ModelClip::Track& track) { return track.Part == 0; };
        _look.IsFigure |= name == "walk" || name == "fly" || name == "play" ||
                          (name == "idle" && std::ranges::any_of(clip.Tracks, movesBody));
    }

    Seen howSeen(int part) const {
        for (; part >= 0; part = _look.Parts[part].Parent)
            if (leans(part)) return Seen::FromEverywhere;
        return Seen::FromAbove;
    }

    bool leans(int part) const {
        constexpr float Much = 30;  // degrees
        const vec3& rest = _look.Parts[part].Turn;
        if (std::max(std::abs(rest.x), std::abs(rest.z)) > Much) return true;
        for (const ModelClip& clip : _look.Clips)
            for (const auto& [moved, channel, keys] : clip.Tracks)
                if (moved == part && (channel == ModelClip::Track::TurnX || channel == ModelClip::Track::TurnZ) &&
                    std::ranges::any_of(keys, [](float degrees) { return std::abs(degrees) > Much; }))
                    return true;
        return false;
    }

    static void expectWithinReach(const Triangles& triangles) {
        constexpr float Reach = INT16_MAX * MeshVertex::Unit;
        for (const Triangle& triangle : triangles)
            for (const vec3& corner : triangle.Corners)
                for (int axis = 0; axis < 3; ++axis)
                    if (!(std::abs(corner[axis]) < Reach)) throw std::range_error("it reaches further than 16 m");
    }

    void measure(const Triangles& body) {
        constexpr float NearGround = 0.8f;
        Bounds foot;
        for (const Triangle& triangle : body)
            for (const vec3& corner : triangle.Corners) {
                _look.Height = std::max(_look.Height, corner.y);
                if (corner.y < NearGround) foot.Add(corner);
            }
        _look.Foot = {foot.Min.x, foot.Min.z, foot.Max.x, foot.Max.z};
    }

    const ModelText& _model;
    int _stage;
    ModelLook _look;
};

}

ModelLook BuildLook(const ModelText& model, int stage, const ModelTexts& texts) {
    return LookBuilder(model, stage).Bake(ShapeOf(model, stage, texts));
}

}
