#include <algorithm>
#include <ranges>

#include "parameters.hpp"
#include "register.hpp"

namespace engine {

// A tree of the design data in which all templates are worked in, ready for making copies.
struct Design::Blueprint {
    struct Part {
        const Type* type;
        std::shared_ptr<const Value> fields;
    };
    std::string name = "";
    Names formerNames = {};  // its names in the templates that it is made from, whose links still use them
    bool isActive = true;
    Placement place = {};
    std::vector<Part> parts = {};
    std::vector<Blueprint> children = {};
    std::string holder = "";  // the node beneath it that gets the children which its users add

    Blueprint& Holder() {
        Blueprint* inner = holder.empty() ? nullptr : Find(holder);
        return inner && inner != this ? inner->Holder() : *this;
    }
    Blueprint* Find(const std::string& wanted) {
        if (name == wanted) return this;
        for (Blueprint& child : children)
            if (Blueprint* found = child.Find(wanted)) return found;
        return nullptr;
    }
    void AddNames(Names& names) const {
        names.push_back(name);
        for (const Blueprint& child : children) child.AddNames(names);
    }
    // Finds the node of that name in a tree that was just made from this blueprint.
    Node* Find(Node& made, const std::string& wanted, bool formerly) const {
        if (formerly ? std::ranges::count(formerNames, wanted) > 0 : name == wanted) return &made;
        for (std::size_t i = 0; i < children.size(); ++i)
            if (Node* found = children[i].Find(*made.Children()[i], wanted, formerly)) return found;
        return nullptr;
    }
};

Reader::Data Reader::entry(const Value& name) {
    const auto found = _design._entries.find(name.Text);
    if (found != _design._entries.end()) return found->second;
    Expect(name, "scene, template or asset", name.Text, KeysOf(_design._entries));
    return nullptr;
}

std::shared_ptr<const Design::Blueprint> Reader::blueprintOf(const Value& name) {
    const auto known = _design._blueprints.find(name.Text);
    if (known != _design._blueprints.end()) return known->second;
    const std::size_t mistakes = _mistakes.size();
    const auto made = std::make_shared<Blueprint>(name.Text);
    if (const Data data = entry(name)) apply(data, *made);
    // A blueprint with mistakes is not kept, so that they are reported each time.
    if (_mistakes.size() == mistakes) _design._blueprints[name.Text] = made;
    return made;
}

// Changes the node as the data say. If they use a template, the node becomes that template first.
void Reader::apply(const Data& data, Blueprint& node) {
    const std::size_t depth = _used.size();
    std::vector<Data> line{data};
    while (const Value* use = line.front()->Find("use")) {
        const bool isCircle = std::ranges::count(_used, use->Text);
        if (isCircle) Mistake(*use, use->Text + " uses itself");
        const Data used = isCircle ? nullptr : entry(*use);
        NoteUse(typeid(Node), use->Text);
        if (!used) break;
        _used.push_back(use->Text);
        line.insert(line.begin(), used);
    }
    Parameters parameters(*this);
    for (const Data& each : line) parameters.Take(*each);
    const Names taken = parameters.Known();
    for (const Data& each : line) {
        if (taken.empty()) applyOwn(each, taken, node);
        else if (auto filled = parameters.FillIn(*each))
            applyOwn(std::make_shared<Value>(std::move(*filled)), taken, node);
        // The user of a template may have children that use the same template.
        if (_used.size() > depth) _used.pop_back();
    }
}

void Reader::applyOwn(const Data& data, const Names& parameters, Blueprint& node) {
    Names others{"use", "takes", "holds", "within", "at", "turn", "scale"};
    others.insert(others.end(), parameters.begin(), parameters.end());
    for (const auto& [key, part] : data->Parts) {
        if (std::isupper(key[0])) applyPart(key, {data, &part}, node);
        else if (key == "children")
            for (const Value* child : part.Items()) apply({data, child}, node.Holder().children.emplace_back());
        else if (key == "name") {
            if (!node.name.empty()) node.formerNames.push_back(node.name);
            node.name = part.Text;
        } else if (key == "active") Read(*this, part, node.isActive);
        else if (key == "at") Read(*this, part, node.place.Position);
        else if (key == "turn" && !part.IsList) Read(*this, part, node.place.Turn.y);
        else if (key == "turn") Read(*this, part, node.place.Turn);
        else if (key == "scale") Read(*this, part, node.place.Scale);
        else if (!key.starts_with('#')) Expect(part, "entry", key, others);
        else if (Blueprint* inner = node.Find(key.substr(1))) apply({data, &part}, *inner);
        else missNode(part, key.substr(1), node);
    }
    if (const Value* holds = data->Find("holds")) {
        node.holder = holds->Text.substr(holds->Text.starts_with('#'));
        if (!node.Find(node.holder)) missNode(*holds, node.holder, node);
    }
}

void Reader::applyPart(const std::string& name, const Data& fields, Blueprint& node) {
    const auto type = _design._types.find(name);
    if (type == _design._types.end()) {
        Expect(*fields, "component", name, KeysOf(_design._types));
        return;
    }
    _design._usedTypes.insert(&type->second);
    const auto part = std::ranges::find(node.parts, &type->second, &Blueprint::Part::type);
    if (part == node.parts.end()) return node.parts.push_back({&type->second, fields});
    const auto changed = std::make_shared<Value>(*part->fields);
    change(*changed, *fields);
    part->fields = changed;
}

// A record changes only the fields that it names. Any other value replaces the old one as a whole.
void Reader::change(Value& value, const Value& by) {
    const auto named = value.IsQuoted ? _design._values.find(value.Text) : _design._values.end();
    if (by.IsRecord() && named != _design._values.end()) {
        NoteUse(typeid(Value), value.Text);
        value = named->second;
    }
    if (!by.IsRecord() || !value.IsRecord()) {
        value = by;
        return;
    }
    for (const auto& [key, part] : by.Parts) {
        const auto own = std::ranges::find(value.Parts, key, &std::pair<std::string, Value>::first);
        if (own == value.Parts.end()) value.Parts.emplace_back(key, part);
        else change(own->second, part);
    }
}

std::unique_ptr<Node> Reader::MakeTree(const Value& name) {
    _made = name.Text;
    const auto blueprint = blueprintOf(name);
    auto tree = std::make_unique<Node>("");
    build(*blueprint, *tree);
    fill(*blueprint, *tree);
    return tree;
}

void Reader::build(const Blueprint& blueprint, Node& node) {
    node.Name = blueprint.name;
    node._isActive = blueprint.isActive;
    node._local = blueprint.place;
    for (const auto& [type, fields] : blueprint.parts)
        if (type->makeComponent) node.attach(type->makeComponent());
        else Mistake(*fields, "an asset cannot sit on a node");
    for (const Blueprint& child : blueprint.children) build(child, node.AddChild(""));
}

void Reader::fill(const Blueprint& blueprint, Node& node) {
    _path.emplace_back(&blueprint, &node);
    auto component = node._components.begin();
    for (const auto& [type, fields] : blueprint.parts)
        if (type->makeComponent) type->fill(*this, *fields, **component++);
    for (std::size_t i = 0; i < blueprint.children.size(); ++i) fill(blueprint.children[i], *node._children[i]);
    _path.pop_back();
}

static std::string spelt(const Value& value) {
    std::string text;
    for (const auto& [key, part] : value.Parts) text += (text.empty() ? "" : ", ") + key + ": " + spelt(part);
    return text.empty() ? value.Text : "{ " + text + " }";
}

// An asset may be written out in place of its name. Then its whole text serves as its name.
Asset* Reader::GetAsset(const Value& value) {
    const std::string name = spelt(value);
    if (const auto known = _assets.find(name); known != _assets.end()) return known->second.get();
    if (!value.Parts.empty()) {
        const auto written = std::make_shared<Blueprint>();
        apply(std::make_shared<Value>(value), *written);
        _design._blueprints[name] = written;
    }
    const auto blueprint = blueprintOf({value.Place, name});
    for (const auto& [type, fields] : blueprint->parts) {
        if (!type->makeAsset) continue;
        std::unique_ptr<Asset>& place = _assets[name] = type->makeAsset();
        Asset& asset = *place;  // listed before it is filled, because assets may name each other
        asset.Name = name;
        const auto path = std::exchange(_path, {});
        const auto user = std::exchange(_made, name);
        type->fill(*this, *fields, asset);
        _path = path;
        _made = user;
        return &asset;
    }
    return nullptr;
}

bool Reader::ExpectTree(const Value& name, std::type_index atRoot, bool (*fits)(Object*)) {
    NoteUse(typeid(Node), name.Text);
    const std::size_t mistakes = _mistakes.size();
    const auto fitting = [&](const Blueprint::Part& part) { return fits(part.type->sample.get()); };
    const auto blueprint = blueprintOf(name);
    if (atRoot == typeid(Node) || std::ranges::any_of(blueprint->parts, fitting)) return true;
    if (_mistakes.size() == mistakes) Mistake(name, name.Text + " has no " + ShortNameOf(atRoot));
    return false;
}

// Looks beneath the component's own node first, then beneath its parent, and so on outwards.
Node* Reader::findNode(const std::string& link, const Value& user) {
    const std::string name = link.starts_with('#') ? link.substr(1) : link;
    for (const auto& [blueprint, node] : _path | std::views::reverse)
        for (const bool formerly : {false, true})
            if (Node* found = blueprint->Find(*node, name, formerly)) return found;
    missNode(user, name, _path.empty() ? Blueprint() : *_path.front().first);
    return nullptr;
}

void Reader::missNode(const Value& user, const std::string& name, const Blueprint& around) {
    Names known;
    around.AddNames(known);
    Expect(user, "node", name, known);
}

}
