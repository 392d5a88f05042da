#include <algorithm>
#include <ranges>

#include "register.hpp"

namespace engine {

static Names keysOf(const auto& map) {
    const auto keys = std::views::keys(map);
    return {keys.begin(), keys.end()};
}

// How many letters must change to turn one name into the other.
static std::size_t distance(const std::string& a, const std::string& b) {
    std::vector<std::size_t> row(b.size() + 1);
    for (std::size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (std::size_t i = 1; i <= a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i);
        for (std::size_t j = 1; j <= b.size(); ++j) {
            const std::size_t replaced = diagonal + (std::tolower(a[i - 1]) != std::tolower(b[j - 1]));
            diagonal = std::exchange(row[j], std::min({replaced, row[j] + 1, row[j - 1] + 1}));
        }
    }
    return row[b.size()];
}

bool Reader::Expect(const Value& value, const std::string& kind, const std::string& name, const Names& known) {
    if (std::ranges::find(known, name) != known.end()) return true;
    const auto unlikeness = [&](const std::string& other) { return distance(name, other); };
    const auto nearest = std::ranges::min_element(known, {}, unlikeness);
    Mistake(value, "there is no " + kind + " " + name + (nearest == known.end() ? "" : "; is it " + *nearest + "?"));
    return false;
}

void Reader::ThrowMistakes() const {
    std::string text;
    for (const std::string& mistake : Mistakes) text += "\n    " + mistake;
    if (!text.empty()) throw std::runtime_error("mistakes in the design data:" + text);
}

const Value* Reader::Entry(const Value& name) {
    const auto found = _design._entries.find(name.Text);
    if (found != _design._entries.end()) return &found->second;
    Expect(name, "scene, template or asset", name.Text, keysOf(_design._entries));
    return nullptr;
}

std::unique_ptr<Node> Reader::MakeTree(const Value& name) {
    auto tree = std::make_unique<Node>(name.Text);
    if (const Value* entry = Entry(name)) apply(*entry, *tree);
    for (const auto& fill : std::exchange(_fillings, {})) fill();
    return tree;
}

const Value* Reader::Resolve(const Value& value) {
    if (!value.IsQuoted) return &value;
    const auto found = _design._values.find(value.Text);
    if (found != _design._values.end()) return &found->second;
    Expect(value, "value", value.Text, keysOf(_design._values));
    return nullptr;
}

void Read(Reader& reader, const Value& given, Colour& target) {
    const Value* value = given.Text.starts_with('#') ? &given : reader.Resolve(given);
    if (!value) return;
    if (!value->IsQuoted) return Read<4, float>(reader, *value, target);
    const char* digits = value->Text.data() + 1;
    const char* end = value->Text.data() + value->Text.size();
    std::uint32_t bytes = 0;
    const auto [stop, error] = std::from_chars(digits, end, bytes, 16);
    if (value->Text[0] != '#' || stop != end || error != std::errc() || (end - digits != 6 && end - digits != 8))
        return reader.Mistake(*value, "a colour is #RRGGBB or #RRGGBBAA");
    if (end - digits == 6) bytes = bytes << 8 | 0xFF;
    for (int channel = 3; channel >= 0; --channel, bytes >>= 8) target[channel] = (bytes & 0xFF) / 255.f;
}

// Makes of the node what the data say. If they use a template, the node is that template first and is then changed.
void Reader::apply(const Value& value, Node& node) {
    if (const Value* use = value.Find("use")) {
        if (std::ranges::count(_used, use->Text)) return Mistake(*use, use->Text + " uses itself");
        _used.push_back(use->Text);
        if (const Value* used = Entry(*use)) apply(*used, node);
        _used.pop_back();
    }
    for (const auto& [key, part] : value.Parts) {
        if (std::isupper(key[0])) applyComponent(key, part, node);
        else if (key == "children")
            for (const Value* child : part.Items()) apply(*child, node.AddChild(""));
        else if (key == "name") node.Name = part.Text;
        else if (key == "active")
            node._isActive = Expect(part, "value", part.Text, {"true", "false"}) && part.Text == "true";
        else if (key == "at") Read(*this, part, node._local.Position);
        else if (key == "turn" && part.Parts.empty()) Read(*this, part, node._local.Turn.y);
        else if (key == "turn") Read(*this, part, node._local.Turn);
        else if (key == "scale") Read(*this, part, node._local.Scale);
        else if (!key.starts_with('#')) Expect(part, "entry", key, {"use", "within", "at", "turn", "scale"});
        else if (Node* inner = node.Find(key.substr(1))) apply(part, *inner);
        else Mistake(part, "the template has no node of this name");
    }
}

void Reader::applyComponent(const std::string& name, const Value& value, Node& node) {
    const auto found = _design._types.find(name);
    if (found == _design._types.end()) return void(Expect(value, "component", name, keysOf(_design._types)));
    const Design::Type& type = found->second;
    if (!type.makeComponent) return Mistake(value, name + " is an asset and cannot sit on a node");

    const auto isOfType = [&](const auto& each) { return &_design.typeOf(typeid(*each)) == &type; };
    const auto existing = std::ranges::find_if(node._components, isOfType);
    Component& component = existing != node._components.end() ? **existing : node.attach(type.makeComponent());
    _fillings.push_back([&] {
        _node = &component.Owner();
        type.fill(*this, value, component);
    });
}

Asset* Reader::GetAsset(const Value& name) {
    std::unique_ptr<Asset>& asset = _assets[name.Text];
    const Value* entry = asset ? nullptr : Entry(name);
    if (!entry) return asset.get();
    for (const auto& [key, part] : entry->Parts) {
        const auto type = _design._types.find(key);
        if (type == _design._types.end() || !type->second.makeAsset) continue;
        asset = type->second.makeAsset();  // known before it is filled, for assets may name each other
        asset->Name = name.Text;
        Node* const node = std::exchange(_node, nullptr);
        type->second.fill(*this, part, *asset);
        _node = node;
    }
    return asset.get();
}

// Looks beneath the component's own node first, then beneath its parent, and so on outwards.
Node* Reader::findNode(const std::string& link, const Value& user) {
    const std::string name = link.starts_with('#') ? link.substr(1) : link;
    for (Node* around = _node; around; around = around->Parent())
        if (Node* found = around->Find(name)) return found;
    Mistake(user, "there is no node " + link);
    return nullptr;
}

static Object* findPart(Node* node, bool (*fits)(Object*)) {
    if (!node || fits(node)) return node;
    for (const auto& component : node->Components())
        if (fits(component.get())) return component.get();
    return nullptr;
}

Object* Reader::FindOwn(bool (*fits)(Object*)) const { return findPart(_node, fits); }

Object* Reader::Link(const Value& value, std::type_index wanted, bool (*fits)(Object*)) {
    if (!value.IsQuoted && value.Text == "null") return nullptr;
    const std::size_t mistakes = Mistakes.size();
    Object* object = value.Text.starts_with('#') ? findPart(findNode(value.Text, value), fits) : GetAsset(value);
    if (object && fits(object)) return object;
    const bool isToldAlready = Mistakes.size() > mistakes;
    if (!isToldAlready) Mistake(value, value.Text + " is no " + NameOf(wanted) + " and has none");
    return nullptr;
}

std::any Reader::Operation(const std::string& link, const Value& name) {
    const Node* node = findNode(link, name);
    if (!node) return {};
    Names known;
    std::any operation = _design.Operation(*node, name.Text, known);
    if (!operation.has_value()) Expect(name, "operation", name.Text, known);
    return operation;
}

}
