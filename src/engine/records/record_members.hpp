#pragma once
// How described records are turned into JSON and back. Only sources and registration files include this. A type with
// its own JSON form needs two functions beside it:
//     void Write(JsonWriter& writer, const Kind& value);
//     bool Read(JsonReader& reader, const Json& json, Kind& target);
#include <algorithm>
#include <array>
#include <glm/fwd.hpp>
#include <map>
#include <memory>
#include <span>
#include <typeindex>

#include "engine/core/described.hpp"
#include "engine/core/log.hpp"
#include "records.hpp"

namespace engine {

class JsonReader;

struct RecordMember {
    std::string_view Name;
    void (*Write)(JsonWriter& writer, const void* record);
    bool (*Read)(JsonReader& reader, const Json& json, void* record);
};
struct Enumerator {
    std::string_view Name;
    long long Value;
};

// Fills values from a text. A Read that fails gives a reason and returns false. In an annotated text, only this part is
// then left out; a plain text is refused.
class JsonReader {
public:
    JsonReader(const Json& root, JsonForm form) : _root(root), _form(form) {}
    // For a record that will be saved again. One with an unknown version is read like one of the latest version.
    JsonReader(const Json& root, JsonNotes& notes) : _root(root), _form(JsonForm::Annotated), _notes(&notes) {}

    bool Fail(std::string reason) {
        _reason = std::move(reason);
        return false;
    }
    bool Skip(std::string_view name, const Json& part);  // whether reading may go on without that part
    void SkipVersion(const Json& version);               // for an unknown version; throws if that is an error
    void Identify(const Json& record, std::string_view member) {
        if (_notes) _notes->Identities[&record] = member;
    }

    const Json* Expect(const Json& json, Json::Kinds kind);  // null in the text counts as an empty value of this kind
    bool IsAnnotation(std::string_view name) const;
    template <class T> bool Number(const Json& json, T& target);
    bool Enumeration(const Json& json, std::span<const Enumerator> known, long long& target);
    bool Flags(const Json& json, std::span<const Enumerator> known, long long& target);
    bool Members(const Json& json, std::span<const RecordMember> members, void* record);

    // Several parts of a text can refer to one object. This returns the part that has its members.
    const Json* Definition(const Json& json);
    std::shared_ptr<void>& Shared(const Json& definition, std::type_index type) { return _shared[{&definition, type}]; }

    // Throws if reading has failed. Logs what was left out, and returns true if that is nothing.
    bool Finish(bool isRead) const;

private:
    void findDefinitions(const Json& json);

    const Json& _root;
    const JsonForm _form;
    JsonNotes* const _notes = nullptr;
    std::string _reason, _firstSkipped;
    int _skipped = 0;
    std::map<std::string_view, const Json*> _definitions;
    std::map<std::pair<const Json*, std::type_index>, std::shared_ptr<void>> _shared;
};

void WriteMembers(JsonWriter& writer, std::span<const RecordMember> members, const void* record,
                  std::string_view version, std::string_view type = {});
std::string NameOf(std::span<const Enumerator> known, long long value);  // its number if it has no name
std::string NamesOfFlags(std::span<const Enumerator> known, long long value);

template <class T>
concept TextLike = std::convertible_to<const T&, std::string_view>;
template <class T>
concept MapLike = requires { typename T::mapped_type; };
template <class T>
concept ListLike = !TextLike<T> && !MapLike<T> && requires(T& list) { list.insert(list.end(), *list.begin()); };

// Simple values.

template <Number T> void Write(JsonWriter& writer, T value) {
    if constexpr (std::same_as<T, bool>) writer.Token(value ? "true" : "false");
    else if constexpr (std::floating_point<T>) writer.Number(value);
    else if constexpr (std::is_signed_v<T>) writer.Number(std::int64_t(value));
    else writer.Number(std::uint64_t(value));
}
template <Number T> bool Read(JsonReader& reader, const Json& json, T& target) { return reader.Number(json, target); }

template <TextLike T> void Write(JsonWriter& writer, const T& value) { writer.String(value); }
bool Read(JsonReader& reader, const Json& json, std::string& target);

inline void Write(JsonWriter& writer, const Json& value) { writer.Value(value); }
inline bool Read(JsonReader&, const Json& json, Json& target) {
    target = json;
    return true;
}

void Write(JsonWriter& writer, const glm::vec2& value);
void Write(JsonWriter& writer, const glm::vec3& value);
bool Read(JsonReader& reader, const Json& json, glm::vec2& target);
bool Read(JsonReader& reader, const Json& json, glm::vec3& target);

template <template <class...> class List, class... Each> constexpr auto EnumeratorsOf(List<Each...>) {
    return std::array<Enumerator, sizeof...(Each)>{Enumerator{Each::name, static_cast<long long>(Each::value)}...};
}
template <Enumeration T> constexpr auto Enumerators = EnumeratorsOf(boost::describe::describe_enumerators<T>());

// An enumeration whose values can be combined is written as "Left,Top". Such a type has this beside it:
//     void DeclareFlags(Sides);
template <class T>
concept FlagsLike = requires(T value) { DeclareFlags(value); };
template <Enumeration T> std::string EnumerationText(T value) {
    if constexpr (FlagsLike<T>) return NamesOfFlags(Enumerators<T>, static_cast<long long>(value));
    else return NameOf(Enumerators<T>, static_cast<long long>(value));
}

template <Enumeration T> void Write(JsonWriter& writer, T value) {
    if (writer.Form == JsonForm::Annotated) writer.String(EnumerationText(value));
    else writer.Number(std::int64_t(value));
}
template <Enumeration T> bool Read(JsonReader& reader, const Json& json, T& target) {
    long long value = 0;
    const auto read = FlagsLike<T> ? &JsonReader::Flags : &JsonReader::Enumeration;
    if (!(reader.*read)(json, Enumerators<T>, value)) return false;
    target = static_cast<T>(value);
    return true;
}

// Optional values, and pointers to objects that several others may share. A base with virtual methods names the
// described records that a pointer to it may hold; an annotated text tells them apart by "$type":
//     using DerivedTypes = std::tuple<Circle, Square>;

template <class T> void WriteDerived(JsonWriter& writer, const T& record);

// Calls visit with a null pointer of each type that T lists in DerivedTypes.
template <class T, class Visit> void ForEachDerived(const Visit& visit) {
    if constexpr (requires { typename T::DerivedTypes; })
        boost::mp11::mp_for_each<boost::mp11::mp_transform<std::add_pointer_t, typename T::DerivedTypes>>(
            [&]<class Derived>(Derived* type) {
                if constexpr (std::derived_from<Derived, T> && !std::same_as<Derived, T>) visit(type);
            });
}

// Makes the record whose type the text names, or else a T, and fills it.
template <class T, class Pointer> bool ReadNew(JsonReader& reader, const Json& json, Pointer& target) {
    std::optional<bool> isRead;
    const auto readAs = [&]<class Made>(Made*) {
        Made* const made = new Made();
        target = std::unique_ptr<T>(made);
        isRead = Read(reader, json, *made);
    };
    ForEachDerived<T>([&]<class Derived>(Derived* type) {
        const Json* const name = json.Find("$type");
        if (name && name->Text == RecordText<Derived>::TypeName()) readAs(type);
    });
    if constexpr (!std::is_abstract_v<T>)
        if (!isRead) readAs(static_cast<T*>(nullptr));
    if (!isRead) throw JsonError("the text names no kind of " + NameOf(typeid(T)));
    return *isRead;
}

template <class T> void WriteOptional(JsonWriter& writer, const T& value) {
    using Held = std::remove_cvref_t<decltype(*value)>;
    if (!value) return writer.Token("null");
    const Held& held = *value;
    if constexpr (std::is_polymorphic_v<Held>)
        if (typeid(held) != typeid(Held)) return WriteDerived(writer, held);
    Write(writer, held);
}
template <class T> void Write(JsonWriter& writer, const std::optional<T>& value) { WriteOptional(writer, value); }
template <class T> void Write(JsonWriter& writer, const std::unique_ptr<T>& value) { WriteOptional(writer, value); }

template <class T> bool Read(JsonReader& reader, const Json& json, std::unique_ptr<T>& target) {
    std::unique_ptr<T> value;
    if (json.Kind != Json::Null && !ReadNew<T>(reader, json, value)) return false;
    target = std::move(value);
    return true;
}
template <class T> bool Read(JsonReader& reader, const Json& json, std::optional<T>& target) {
    std::unique_ptr<T> value;
    if (!Read(reader, json, value)) return false;
    if (value) target.emplace(std::move(*value));
    else target.reset();
    return true;
}

template <class T> void Write(JsonWriter& writer, const std::shared_ptr<T>& value) {
    if (value && writer.WriteReference(value.get())) return;
    WriteOptional(writer, value);
    if (value) writer.EndShared(value.get());
}
template <class T> bool Read(JsonReader& reader, const Json& json, std::shared_ptr<T>& target) {
    if (json.Kind == Json::Null) {
        target.reset();
        return true;
    }
    const Json* definition = reader.Definition(json);
    if (!definition) return false;
    if constexpr (!requires { T::Identity; }) reader.Identify(*definition, "");
    std::shared_ptr<void>& shared = reader.Shared(*definition, typeid(T));
    if (!shared && !ReadNew<T>(reader, *definition, shared)) {
        shared.reset();
        return false;
    }
    target = std::static_pointer_cast<T>(shared);
    return true;
}

// Lists and maps. In an annotated text, a map whose keys are numbers is a list of { "Key": 3, "Value": ... }.

template <ListLike T> void Write(JsonWriter& writer, const T& list) {
    writer.Open('[');
    for (const auto& item : list) Write(writer, item);
    writer.Close(']');
}
template <ListLike T> bool Read(JsonReader& reader, const Json& json, T& target) {
    const Json* const list = reader.Expect(json, Json::List);
    if (!list) return false;
    T items;
    for (std::size_t i = 0; i < list->Parts.size(); ++i) {
        typename T::value_type item{};
        if (Read(reader, list->Parts[i].second, item)) items.insert(items.end(), std::move(item));
        else if (!reader.Skip(std::to_string(i), list->Parts[i].second)) return false;
    }
    target = std::move(items);
    return true;
}

template <class T> std::string KeyText(const T& key) {
    if constexpr (Enumeration<T>) return EnumerationText(key);
    else if constexpr (Number<T>) return std::to_string(key);
    else return key;
}
template <MapLike T> void Write(JsonWriter& writer, const T& map) {
    const bool isObject = !Number<typename T::key_type> || writer.Form == JsonForm::Plain;
    writer.Open(isObject ? '{' : '[');
    for (const auto& [key, value] : map) {
        if (isObject) {
            writer.Name(KeyText(key));
        } else {
            writer.Open('{');
            writer.Name("Key");
            Write(writer, key);
            writer.Name("Value");
        }
        Write(writer, value);
        if (!isObject) writer.Close('}');
    }
    writer.Close(isObject ? '}' : ']');
}
template <MapLike T> bool Read(JsonReader& reader, const Json& json, T& target) {
    const bool isList = json.Kind == Json::List;
    const Json* const map = isList ? &json : reader.Expect(json, Json::Object);
    if (!map) return false;
    T entries;
    for (const auto& [name, part] : map->Parts) {
        if (reader.IsAnnotation(name)) continue;
        const Json named{Json::String, name};
        const Json* const key = isList ? part.Find("Key") : &named;
        const Json* const value = isList ? part.Find("Value") : &part;
        if (isList) reader.Identify(part, "Key");
        typename T::key_type place{};
        const bool hasKey = key && value ? Read(reader, *key, place) : reader.Fail("it needs a Key and a Value");
        if (hasKey && Read(reader, *value, entries[place])) continue;
        if (hasKey) entries.erase(place);
        if (!reader.Skip(name, part)) return false;
    }
    target = std::move(entries);
    return true;
}

// Records.

template <class T>
concept Versioned = std::same_as<decltype(T::Version), const char* const>;
template <class T>
concept Named = std::same_as<decltype(T::TypeName), const char* const>;

template <class T> constexpr std::string_view VersionOf() {
    if constexpr (Versioned<T>) return T::Version;
    else return {};
}

// A member whose stored name is reserved in C++, or used otherwise in the record, has an underscore at its end. It is
// not written.
constexpr std::string_view StoredName(std::string_view name) { return name.substr(0, name.find_last_not_of('_') + 1); }

template <class T, template <class...> class List, class... Each> constexpr auto MembersOf(List<Each...>) {
    return std::array<RecordMember, sizeof...(Each)>{RecordMember{
        StoredName(Each::name),
        [](JsonWriter& writer, const void* record) { Write(writer, static_cast<const T*>(record)->*Each::pointer); },
        [](JsonReader& reader, const Json& json, void* record) {
            return Read(reader, json, static_cast<T*>(record)->*Each::pointer);
        }}...};
}
template <Described T>
constexpr auto Members = MembersOf<T>(
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>());

template <Described T> void Write(JsonWriter& writer, const T& record) {
    WriteMembers(writer, Members<T>, &record, VersionOf<T>());
}

template <class T> void WriteDerived(JsonWriter& writer, const T& record) {
    bool isWritten = false;
    ForEachDerived<T>([&]<class Derived>(Derived*) {
        if (typeid(record) != typeid(Derived)) return;
        WriteMembers(writer, Members<Derived>, static_cast<const Derived*>(&record), VersionOf<Derived>(),
                     RecordText<Derived>::TypeName());
        isWritten = true;
    });
    if (!isWritten) throw JsonError(NameOf(typeid(record)) + " is not among the DerivedTypes of " + NameOf(typeid(T)));
}

template <class T> bool IsVersionOf(std::string_view version) {
    if (version == VersionOf<T>()) return true;
    if constexpr (requires { typename T::Previous; }) return IsVersionOf<typename T::Previous>(version);
    return false;
}

// Reads the members of the current version, unless the record has one of the previous versions.
template <class T> bool ReadVersion(JsonReader& reader, const Json& json, T& record, std::string_view version) {
    if constexpr (requires { typename T::Previous; }) {
        if (IsVersionOf<typename T::Previous>(version)) {
            typename T::Previous older;
            if (!ReadVersion(reader, json, older, version)) return false;
            record = T(std::move(older));
            return true;
        }
    }
    return reader.Members(json, Members<T>, &record);
}
template <Described T> bool Read(JsonReader& reader, const Json& json, T& record) {
    const Json* const object = reader.Expect(json, Json::Object);
    if (!object) return false;
    if constexpr (std::is_move_assignable_v<T>) record = T();
    if constexpr (requires { T::Identity; }) {
        static_assert(std::ranges::count(Members<T>, T::Identity, &RecordMember::Name) == 1);
        reader.Identify(json, T::Identity);
    }
    const Json* const version = Versioned<T> ? object->Find("$version") : nullptr;
    if (version && !IsVersionOf<T>(version->Text)) reader.SkipVersion(*version);
    return ReadVersion(reader, *object, record, version ? version->Text : VersionOf<T>());
}

template <class T> void RecordText<T>::Put(JsonWriter& writer, const T& value) { Write(writer, value); }

template <class T> bool RecordText<T>::Take(const Json& json, JsonForm form, T& target) {
    JsonReader reader(json, form);
    return reader.Finish(Read(reader, json, target));
}

template <class T> JsonNotes RecordText<T>::TakeWhatFits(const Json& json, T& target) {
    JsonNotes notes;
    JsonReader reader(json, notes);
    if (!Read(reader, json, target)) reader.Skip("", json);
    reader.Finish(true);
    return notes;
}

template <class T> std::string RecordText<T>::TypeName() {
    if constexpr (Named<T>) return T::TypeName;
    else return NameOf(typeid(T));
}

}
