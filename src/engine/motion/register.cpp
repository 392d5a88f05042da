#include "engine/register.hpp"

#include "curve.hpp"
#include "tween.hpp"

namespace engine {

template <class T> static void readCurve(Reader& reader, const Value& value, CurveOf<T>& curve) {
    const bool hasKeys = value.IsList && !value.Parts.empty() && value.Parts[0].second.IsList;
    curve.Keys.clear();
    if (!hasKeys) return Read(reader, value, curve.Keys.emplace_back().Value);
    for (const Value* item : value.Items()) {
        auto& key = curve.Keys.emplace_back();
        const auto parts = item->Items();
        if (parts.size() < 2 || parts.size() > 3) return reader.Mistake(*item, "a key is [place, value, ease]");
        Read(reader, *parts[0], key.At);
        Read(reader, *parts[1], key.Value);
        if (parts.size() == 3) Read(reader, *parts[2], key.By);
    }
    if (!std::ranges::is_sorted(curve.Keys, {}, &CurveOf<T>::Key::At))
        reader.Mistake(value, "its keys are not in order");
}
void Read(Reader& reader, const Value& value, Curve& target) { readCurve(reader, value, target); }
void Read(Reader& reader, const Value& value, ColourCurve& target) { readCurve(reader, value, target); }

void BindMotion(Container& context) { context.Single<Tweens>(); }

void RegisterMotion(Design& design) {
    using Moved = glm::vec3 Placement::*;
    const auto add = [&](const std::string& name, Moved part) {
        const auto set = [part](Node& node, const glm::vec3& value) {
            Placement motion = node.Motion();
            motion.*part = value;
            node.SetMotion(motion);
        };
        design.Animated.Add<Node>(
            name, [part](const Node& node) { return node.Motion().*part; }, set);
    };
    add("position", &Placement::Position);
    add("turn", &Placement::Turn);
    add("scale", &Placement::Scale);
    design.Animated.Add<Node>("active", &Node::IsActive, &Node::SetActive);
}

}
