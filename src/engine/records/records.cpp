#include <algorithm>
#include <charconv>
#include <cmath>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <sstream>

#include "engine/core/characters.hpp"
#include "record_members.hpp"

namespace engine {

static const char* describe(Json::Kinds kind) {
    static constexpr const char* names[] = {"null", "true or false", "a number", "a text", "a list", "an object"};
    return names[kind];
}

static bool areAlike(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return ToLower(x) == ToLower(y); });
}

bool JsonReader::Skip(std::string_view name, const Json& part) {
    _reason = std::string(name) + '/' + _reason;
    if (_form == JsonForm::Plain) return false;
    if (!_skipped++) _firstSkipped = _reason;
    if (_notes) _notes->Unread.insert(&part);
    return true;
}

void JsonReader::SkipVersion(const Json& version) {
    const std::string problem = "the version " + version.Text + " is unknown";
    if (!_notes) throw JsonError(problem);
    Fail(problem);
    Skip("$version", version);
}

const Json* JsonReader::Expect(const Json& json, Json::Kinds kind) {
    // A value that is no object, but is stored with its type, is wrapped into an object.
    const Json* const content = json.Find("$content");
    const Json& value = content ? *content : json;
    if (value.Kind == kind || value.Kind == Json::Null) return &value;
    Fail(std::string(describe(kind)) + " is needed");
    return nullptr;
}

bool JsonReader::IsAnnotation(std::string_view name) const {
    return _form == JsonForm::Annotated && (name == "$type" || name == "$id");
}

// Reads a number. It may stand between quotation marks: as a name in an object, or in the texts of other programs.
template <class T> static bool isRead(const std::string& text, T& target) {
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, target);
    return stop == end && error == std::errc();
}

template <class T> bool JsonReader::Number(const Json& json, T& target) {
    const Json* const content = json.Find("$content");
    const Json& value = content ? *content : json;
    if constexpr (std::same_as<T, bool>) {
        target = value.Text == "true";
        return value.Kind == Json::Boolean || Fail("true or false is needed");
    } else {
        T exact;
        if (isRead(value.Text, exact)) {
            target = exact;
            return true;
        }
        long double wide;  // also accepts 2.0 for a whole number, and 1e-50 for a float
        const bool isWhole = std::integral<T>;
        if (!isRead(value.Text, wide)) return Fail("a number is needed");
        if (isWhole && wide != std::trunc(wide)) return Fail("a whole number is needed");
        if (wide < std::numeric_limits<T>::lowest() || wide > std::numeric_limits<T>::max())
            return Fail("this number is too large");
        target = T(wide);
        return true;
    }
}
template bool JsonReader::Number(const Json&, bool&);
template bool JsonReader::Number(const Json&, char&);
template bool JsonReader::Number(const Json&, signed char&);
template bool JsonReader::Number(const Json&, unsigned char&);
template bool JsonReader::Number(const Json&, short&);
template bool JsonReader::Number(const Json&, unsigned short&);
template bool JsonReader::Number(const Json&, int&);
template bool JsonReader::Number(const Json&, unsigned&);
template bool JsonReader::Number(const Json&, long&);
template bool JsonReader::Number(const Json&, unsigned long&);
template bool JsonReader::Number(const Json&, long long&);
template bool JsonReader::Number(const Json&, unsigned long long&);
template bool JsonReader::Number(const Json&, float&);
template bool JsonReader::Number(const Json&, double&);

bool JsonReader::Enumeration(const Json& json, std::span<const Enumerator> known, long long& target) {
    if (isRead(json.Text, target)) return true;
    const auto isMeant = [&](const Enumerator& each) { return areAlike(each.Name, json.Text); };
    const auto found = std::ranges::find_if(known, isMeant);
    if (found == known.end()) return Fail("there is no value \"" + json.Text + '"');
    target = found->Value;
    return true;
}

bool JsonReader::Flags(const Json& json, std::span<const Enumerator> known, long long& target) {
    if (json.Kind != Json::String) return Enumeration(json, known, target);
    target = 0;
    std::istringstream names(json.Text);
    for (std::string name; std::getline(names >> std::ws, name, ',');) {
        long long flag = 0;
        if (!Enumeration({Json::String, name}, known, flag)) return false;
        target |= flag;
    }
    return true;
}

bool JsonReader::Members(const Json& json, std::span<const RecordMember> members, void* record) {
    for (const RecordMember& member : members) {
        const Json* part = json.Find(member.Name);
        if (!part && _form == JsonForm::Plain)
            for (const auto& [name, other] : json.Parts)
                if (areAlike(name, member.Name)) part = &other;
        if (part && !member.Read(*this, *part, record) && !Skip(member.Name, *part)) return false;
    }
    if (_notes)
        for (const auto& [name, part] : json.Parts)
            if (!name.starts_with('$') && std::ranges::count(members, name, &RecordMember::Name) == 0)
                _notes->Unread.insert(&part);
    return true;
}

void JsonReader::findDefinitions(const Json& json) {
    if (const Json* id = json.Find("$id")) _definitions[id->Text] = &json;
    for (const auto& [name, part] : json.Parts) findDefinitions(part);
}

const Json* JsonReader::Definition(const Json& json) {
    const Json* const reference = json.Find("$ref");
    if (!reference) return &json;
    if (_definitions.empty()) findDefinitions(_root);
    const auto found = _definitions.find(reference->Text);
    if (found == _definitions.end()) {
        Fail("there is no object " + reference->Text);
        return nullptr;
    }
    return found->second;
}

bool JsonReader::Finish(bool isRead) const {
    if (_root.Kind == Json::Null) throw JsonError("there is nothing to read");
    if (!isRead) throw JsonError(_reason);
    if (_skipped) LogWarning(std::to_string(_skipped) + " parts of a record could not be read, first " + _firstSkipped);
    return _skipped == 0;
}

void WriteMembers(JsonWriter& writer, std::span<const RecordMember> members, const void* record,
                  std::string_view version, std::string_view type) {
    writer.Open('{');
    for (const RecordMember& member : members) {
        writer.Name(member.Name);
        member.Write(writer, record);
    }
    if (!version.empty() && writer.Form == JsonForm::Annotated) {
        writer.Name("$version");
        writer.String(version);
    }
    if (!type.empty() && writer.Form == JsonForm::Annotated) {
        writer.Name("$type");
        writer.String(type);
    }
    writer.Close('}');
}

std::string NameOf(std::span<const Enumerator> known, long long value) {
    const auto found = std::ranges::find(known, value, &Enumerator::Value);
    return found == known.end() ? std::to_string(value) : std::string(found->Name);
}

// Bits that have no name are added as one number.
std::string NamesOfFlags(std::span<const Enumerator> known, long long value) {
    std::string names;
    long long rest = value;
    for (const Enumerator& flag : known) {
        if (flag.Value == 0 || (rest & flag.Value) != flag.Value) continue;
        names += ',' + std::string(flag.Name);
        rest &= ~flag.Value;
    }
    if (rest != 0 || names.empty()) names += ',' + NameOf(known, rest);
    return names.substr(1);
}

bool Read(JsonReader& reader, const Json& json, std::string& target) {
    const Json* const value = json.Kind == Json::Number ? &json : reader.Expect(json, Json::String);
    if (value) target = value->Text;
    return value;
}

static constexpr const char* axes[] = {"x", "y", "z"};

template <class Vector> static void writeVector(JsonWriter& writer, const Vector& value) {
    writer.Open('{');
    for (int axis = 0; axis < Vector::length(); ++axis) {
        writer.Name(axes[axis]);
        writer.Number(value[axis]);
    }
    writer.Close('}');
}
template <class Vector> static bool readVector(JsonReader& reader, const Json& json, Vector& target) {
    for (int axis = 0; axis < Vector::length(); ++axis)
        if (const Json* part = json.Find(axes[axis]); part && !reader.Number(*part, target[axis])) return false;
    return reader.Expect(json, Json::Object);
}
void Write(JsonWriter& writer, const glm::vec2& value) { writeVector(writer, value); }
void Write(JsonWriter& writer, const glm::vec3& value) { writeVector(writer, value); }
bool Read(JsonReader& reader, const Json& json, glm::vec2& target) { return readVector(reader, json, target); }
bool Read(JsonReader& reader, const Json& json, glm::vec3& target) { return readVector(reader, json, target); }

std::string StringSerializationAPI::withType(std::string text, const std::string& type) {
    JsonWriter name(JsonForm::Annotated);
    name.String(type);
    if (!text.starts_with('{')) text = "{\"$content\":" + text + '}';
    text.insert(text.size() - 1, (text == "{}" ? "\"$type\":" : ",\"$type\":") + name.Finish());
    return text;
}

Json StringSerializationAPI::parse(std::string_view text) {
    try {
        return Json::Parse(text);
    } catch (const JsonError&) {
        LogError("Could not parse serializedState!");
        return {};
    }
}

// Types that are stored or sent by themselves, without a record around them.
template struct RecordText<bool>;
template struct RecordText<int>;
template struct RecordText<long>;
template struct RecordText<double>;
template struct RecordText<std::string>;
template struct RecordText<Json>;

}
