#include <algorithm>
#include <ranges>

#include "register.hpp"
#include "spelling.hpp"

namespace engine {

bool Reader::Expect(const Value& value, const std::string& kind, const std::string& name, const Names& known) {
    if (std::ranges::find(known, name) != known.end()) return true;
    Mistake(value, DescribeUnknown(kind, name, known));
    return false;
}

Names Reader::Mistakes() const {
    Names mistakes;  // without repetitions, because a mistake in a template is found wherever that is used
    for (const std::string& mistake : _mistakes)
        if (!std::ranges::count(mistakes, mistake)) mistakes.push_back(mistake);
    return mistakes;
}

void Reader::ThrowMistakes() const {
    std::string text;
    for (const std::string& mistake : Mistakes()) text += "\n    " + mistake;
    if (!text.empty()) throw std::runtime_error("mistakes in the design data:" + text);
}

bool Reader::ExpectRecord(const Value& value) {
    if (!value.IsRecord()) Mistake(value, "{ names and values } are needed");
    return value.IsRecord();
}

bool Reader::ExpectKnown(const Value& name, std::type_index kind) {
    NoteUse(kind, name.Text);
    const auto known = _design._known.find(kind);
    if (known == _design._known.end() || known->second.contains(name.Text)) return true;
    return Expect(name, ShortNameOf(kind), name.Text, {known->second.begin(), known->second.end()});
}

const Value* Reader::Resolve(const Value& value) {
    if (!value.IsQuoted) return &value;
    NoteUse(typeid(Value), value.Text);
    const auto found = _design._values.find(value.Text);
    if (found != _design._values.end()) return &found->second;
    Expect(value, "value", value.Text, KeysOf(_design._values));
    return nullptr;
}

void Read(Reader& reader, const Value& given, Colour& target) {
    const Value* value = given.Text.starts_with('#') ? &given : reader.Resolve(given);
    if (!value) return;
    if (!value->IsQuoted) return Read<4, float>(reader, *value, target);
    if (const auto colour = ColourOf(value->Text)) target = *colour;
    else reader.Mistake(*value, "a colour is #RRGGBB or #RRGGBBAA");
}

void Reader::MissLink(const Value& user, std::type_index owner, const std::string& link, std::type_index wanted) {
    if (!_mayLackLinks || _mayLackLinks->contains(_made)) return;
    const auto optional = _design._mayLack.find(owner);
    if (optional != _design._mayLack.end() && optional->second.contains(link)) return;
    Mistake(user, "the link " + link + " is left out; name a " + ShortNameOf(wanted) + " there");
}

static Object* findPart(Node* node, bool (*fits)(Object*)) {
    if (!node || fits(node)) return node;
    for (const auto& component : node->Components())
        if (fits(component.get())) return component.get();
    return nullptr;
}

Object* Reader::FindOwn(bool (*fits)(Object*)) const {
    return _path.empty() ? nullptr : findPart(_path.back().second, fits);
}

Object* Reader::Link(const Value& value, std::type_index wanted, bool (*fits)(Object*)) {
    if (!value.IsQuoted && value.Text == "null") return nullptr;
    NoteUse(typeid(Node), value.Text);
    const std::size_t mistakes = _mistakes.size();
    Object* object = value.Text.starts_with('#') ? findPart(findNode(value.Text, value), fits) : GetAsset(value);
    if (object && fits(object)) return object;
    const bool isReported = _mistakes.size() > mistakes;
    if (!isReported) Mistake(value, value.Text + " is no " + ShortNameOf(wanted) + " and has none");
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
