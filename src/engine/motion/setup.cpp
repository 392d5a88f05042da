#include "setup.hpp"

#include <sstream>

#include "animator.hpp"
#include "engine/design/register.hpp"
#include "timeline.hpp"
#include "tween.hpp"

namespace engine {

template <class T>
static void readCurve(Reader& reader, const Value& value, CurveOf<T>& curve,
                      void (*readValue)(Reader&, const Value&, T&)) {
    const bool hasKeys = value.IsList && !value.Parts.empty() && value.Parts[0].second.IsList;
    curve.Keys = {{}};
    if (!hasKeys) return readValue(reader, value, curve.Keys[0].Value);
    curve.Keys.clear();
    for (const Value* item : value.Items()) {
        auto& key = curve.Keys.emplace_back();
        const auto parts = item->Items();
        if (parts.size() < 2 || parts.size() > 3) return reader.Mistake(*item, "a key is [place, value, ease]");
        Read(reader, *parts[0], key.At);
        readValue(reader, *parts[1], key.Value);
        if (parts.size() == 3) Read(reader, *parts[2], key.By);
    }
    if (!std::ranges::is_sorted(curve.Keys, {}, &CurveOf<T>::Key::At))
        reader.Mistake(value, "its keys are not in order");
}
void Read(Reader& reader, const Value& value, Curve& target) { readCurve(reader, value, target, &Read<float>); }
void Read(Reader& reader, const Value& value, ColourCurve& target) { readCurve<Colour>(reader, value, target, &Read); }

// A number, a switch, a vector or a colour.
static void readAmount(Reader& reader, const Value& given, Properties::Amount& target) {
    const Value* value = given.Text.starts_with('#') ? &given : reader.Resolve(given);
    if (!value) return;
    if (value->Text == "true" || value->Text == "false") target = Properties::Amount(value->Text == "true");
    else if (value->IsList && value->Parts.size() < 4)
        for (std::size_t i = 0; i < value->Parts.size(); ++i) Read(reader, value->Parts[i].second, target[i]);
    else Read(reader, *value, target);
}

// Splits "#Node.word" into the node and the word. A word alone has an empty node.
static std::pair<std::string, std::string> splitName(const std::string& name) {
    const std::size_t dot = name.starts_with('#') ? name.find('.') : std::string::npos;
    if (dot == std::string::npos) return {"", name};
    return {name.substr(1, dot - 1), name.substr(dot + 1)};
}

void Read(Reader& reader, const Value& value, std::vector<Clip::Track>& target) {
    target.clear();
    for (const auto& [name, keys] : value.Parts) {
        const auto [node, property] = splitName(name);
        readCurve(reader, keys, target.emplace_back(node, property).Amounts, &readAmount);
    }
}

void Read(Reader& reader, const Value& value, Clip::Call& target) {
    const auto parts = value.Items();
    if (parts.size() < 2 || parts.size() > 3) return reader.Mistake(value, "a call is [time, operation, text]");
    Read(reader, *parts[0], target.At);
    std::tie(target.Node, target.Operation) = splitName(parts[1]->Text);
    if (parts.size() == 3) Read(reader, *parts[2], target.Text);
}

void Read(Reader& reader, const Value& value, Controller::Parameter& target) {
    target.IsTrigger = value.Text == "trigger";
    if (value.Text == "true") target.Value = true;
    else if (value.Text != "false" && !target.IsTrigger) Read(reader, value, target.Value);
}

// Reads "Lit", "!Lit", "Wind >= 3" or "end".
static Controller::Condition readCondition(Reader& reader, const Value& value, const std::string& text) {
    using Compare = bool (*)(float, float);
    static const std::map<std::string, Compare> Signs{
        {"==", [](float a, float b) { return a == b; }}, {"!=", [](float a, float b) { return a != b; }},
        {"<", [](float a, float b) { return a < b; }},   {"<=", [](float a, float b) { return a <= b; }},
        {">", [](float a, float b) { return a > b; }},   {">=", [](float a, float b) { return a >= b; }}};
    std::istringstream words(text);
    std::string name, sign;
    float number = 0;
    words >> name >> sign >> number;
    if (name == "end") return {};
    if (sign.empty()) sign = name.starts_with('!') ? "==" : "!=";
    if (name.starts_with('!')) name.erase(0, 1);
    if (!Signs.contains(sign)) {
        reader.Mistake(value, "a condition is Name, !Name, Name >= 1 or end");
        return Controller::Condition();
    }
    return {name, Signs.at(sign), number};
}

void Read(Reader& reader, const Value& value, Controller::Way& target) {
    for (const Value* item : value.Items()) {
        auto& list = target.Lists.emplace_back();
        std::istringstream texts(item->Text);
        for (std::string text; std::getline(texts, text, ',');) list.push_back(readCondition(reader, *item, text));
    }
}

void Read(Reader& reader, const Value& value, Controller::Playing& target) {
    if (value.IsQuoted) return Read(reader, value, target.Named);
    target.Own = std::make_shared<Clip>();
    Read(reader, value, *target.Own);
}

void Read(Reader& reader, const Value& value, Controller::Pace& target) {
    if (value.IsQuoted) target.Parameter = value.Text;
    else Read(reader, value, target.Factor);
}

void Read(Reader& reader, const Value& value, Controller& target) {
    Read<Controller>(reader, value, target);
    if (!target.States.empty()) target.Layers.emplace(target.Layers.begin(), "", target.States);

    const Names parameters = KeysOf(target.Parameters);
    for (auto& [layer, states] : target.Layers) {
        if (states.empty()) reader.Mistake(value, "a layer needs a state");
        for (auto& [name, state] : states) {
            if (state.Clip.Own) state.Clip.Own->Name = name;
            if (!state.Speed.Parameter.empty()) reader.Expect(value, "parameter", state.Speed.Parameter, parameters);
            for (const auto& [next, way] : state.Next) {
                reader.Expect(value, "state", next, KeysOf(states));
                for (const auto& list : way.Lists)
                    for (const Controller::Condition& condition : list)
                        if (!condition.Parameter.empty())
                            reader.Expect(value, "parameter", condition.Parameter, parameters);
            }
        }
    }
}

void CheckClip(Reader& reader, const Value& user, const Clip& clip, Node& root) {
    const Design& design = reader.Source();
    const auto find = [&](const std::string& name) {
        Node* node = name.empty() ? &root : root.Find(name);
        if (!node) reader.Mistake(user, clip.Name + " needs a node " + name);
        return node;
    };
    for (const Clip::Track& track : clip.Tracks)
        if (Node* node = find(track.Node); node && !design.Animated.Find(track.Property, *node))
            if (reader.Expect(user, "property", track.Property, design.Animated.Known()))
                reader.Mistake(user, node->Name + " has no " + track.Property + ", which " + clip.Name + " moves");
    for (const Clip::Call& call : clip.Calls)
        if (Node* node = find(call.Node)) {
            Names known;
            if (!design.Operation(*node, call.Operation, known).has_value())
                reader.Expect(user, "operation", call.Operation, known);
        }
}

static void Read(Reader& reader, const Value& value, Animator& target) {
    Read<Animator>(reader, value, target);
    for (const Clip* clip : target.AllClips()) CheckClip(reader, value, *clip, target.Owner());
}

static void Read(Reader& reader, const Value& value, Timeline& target) {
    Read<Timeline>(reader, value, target);
    if (target.Clip) CheckClip(reader, value, *target.Clip, target.Owner());
}

void motion::Bind(Container& context) { context.Single<Tweens>(); }

void motion::Register(Design& design) {
    design.Register<Clip, Controller, Animator, Timeline>();
    design.MayLack<Timeline>({"Clip"});

    // Clips change the place of a node by this addition, which is separate from its own place.
    const auto add = [&](const std::string& name, glm::vec3 Placement::* part) {
        const auto set = [part](Node& node, const glm::vec3& value) {
            Placement motion = node.Motion();
            motion.*part = value;
            node.SetMotion(motion);
        };
        design.Animated.Add<Node>(name, [part](const Node& node) { return node.Motion().*part; }, set);
    };
    add("position", &Placement::Position);
    add("turn", &Placement::Turn);
    add("scale", &Placement::Scale);
    design.Animated.Add<Node>("active", &Node::IsActive, &Node::SetActive);
}

}
