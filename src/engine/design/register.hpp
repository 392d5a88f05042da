#pragma once
// How described classes are filled and constructed. Only sources include this. A new kind of field needs one more
// function  void Read(Reader&, const Value&, Kind& target)  beside its type.
#include <charconv>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "asset_name.hpp"
#include "engine/core/colour.hpp"
#include "engine/core/described.hpp"
#include "engine/core/world.hpp"
#include "reader.hpp"

namespace engine {

template <class T> bool Fits(Object* object) { return dynamic_cast<T*>(object); }

template <Number T> void Read(Reader& reader, const Value& given, T& target) {
    const Value* value = reader.Resolve(given);
    if (!value) return;
    const char* end = value->Text.data() + value->Text.size();
    const auto [stop, error] = std::from_chars(value->Text.data(), end, target);
    if (stop != end || error != std::errc())
        reader.Mistake(*value, std::is_integral_v<T> ? "a whole number is needed" : "a number is needed");
}

inline void Read(Reader& reader, const Value& value, bool& target) {
    target = value.Text == "true";
    reader.Expect(value, "value", value.Text, {"true", "false"});
}

inline void ReadText(Reader& reader, const Value& value, std::string& target) {
    target = value.Text;
    if (!value.IsQuoted) reader.Mistake(value, "a text is needed");
}

inline void Read(Reader& reader, const Value& value, std::string& target) {
    ReadText(reader, value, target);
    reader.NoteUse(typeid(std::string), target);
}

template <Enumeration T> void Read(Reader& reader, const Value& value, T& target) {
    Names known;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto each) {
        known.push_back(each.name);
        if (value.Text == each.name) target = each.value;
    });
    reader.Expect(value, "value", value.Text, known);
}

// Design data write [x, y, z], or one number for all.
template <int Size, Number T> void Read(Reader& reader, const Value& given, glm::vec<Size, T>& target) {
    const Value* value = reader.Resolve(given);
    if (!value) return;
    if (value->IsList && value->Parts.size() != Size)
        return reader.Mistake(*value, "one number is needed for each axis");
    for (int axis = 0; axis < Size; ++axis)
        Read(reader, value->IsList ? value->Parts[axis].second : *value, target[axis]);
}
void Read(Reader& reader, const Value& value, Colour& target);

template <class T> void Read(Reader& reader, const Value& value, std::vector<T>& target) {
    target.clear();
    for (const Value* item : value.Items()) Read(reader, *item, target.emplace_back());
}

template <class T> void Read(Reader& reader, const Value& value, InOrder<T>& target) {
    target.clear();
    for (const auto& [name, part] : value.Parts) Read(reader, part, target.emplace_back(name, T{}).second);
}

template <class T, std::size_t Size> void Read(Reader& reader, const Value& value, std::array<T, Size>& target) {
    const auto items = value.Items();
    if (items.size() != Size) return reader.Mistake(value, std::to_string(Size) + " entries are needed");
    for (std::size_t i = 0; i < Size; ++i) Read(reader, *items[i], target[i]);
}

template <class T> void Read(Reader& reader, const Value& value, std::optional<T>& target) {
    if (!value.IsQuoted && value.Text == "null") target.reset();
    else Read(reader, value, target ? *target : target.emplace());
}

// Design data write { "key": value }.
template <class Key, class T> void Read(Reader& reader, const Value& value, std::map<Key, T>& target) {
    if (!reader.ExpectRecord(value)) return;
    for (const auto& [name, part] : value.Parts) {
        Key key{};
        Read(reader, Value{part.Place, name, std::same_as<Key, std::string>}, key);
        Read(reader, part, target[key]);
    }
}

template <class T> void Read(Reader& reader, const Value& value, Template<T>& target) {
    if (reader.ExpectTree(value, typeid(T), &Fits<T>)) target.Name = value.Text;
}

template <class T> void Read(Reader& reader, const Value& value, AssetName<T>& target) {
    ReadText(reader, value, target.Name);
    reader.ExpectKnown(value, typeid(T));
}

// Design data write { "#Node": "Operation" }, or a list of operations.
template <class... Args> void Read(Reader& reader, const Value& value, Event<Args...>& target) {
    if (!reader.ExpectRecord(value)) return;
    for (const auto& [node, operations] : value.Parts)
        for (const Value* name : operations.Items()) {
            const std::any operation = reader.Operation(node, *name);
            const auto* callback = std::any_cast<Callback<Args...>>(&operation);
            const auto* plain = std::any_cast<Callback<>>(&operation);
            if (callback) target.Add(*callback);
            else if (plain) target.Add([call = *plain](const Args&...) { call(); });
            else if (operation.has_value()) reader.Mistake(*name, "it takes other arguments than this event has");
        }
}

template <class T> void Read(Reader& reader, const Value& value, Ref<T>& target) {
    constexpr bool isDefined = requires { sizeof(T); };
    static_assert(isDefined, "include the header of this Ref's class where its user is registered");
    target = dynamic_cast<T*>(reader.Link(value, typeid(T), &Fits<T>));
}

// A reference that the data leave out refers to a fitting component on the same node.
template <class T> void Complete(Reader& reader, Ref<T>& target) {
    if (!target) target = dynamic_cast<T*>(reader.FindOwn(&Fits<T>));
}
template <class T> void Complete(Reader&, T&) {}

template <class T, class C>
void ExpectLink(Reader& reader, const Value& user, const char* name, Ref<T> C::*, const Ref<T>& link) {
    const Value* given = user.Find(name);  // what names something else has been reported already
    if (!link && (!given || given->Text == "null")) reader.MissLink(user, typeid(C), name, typeid(T));
}
template <class T, class C> void ExpectLink(Reader&, const Value&, const char*, T C::*, const T&) {}

// Calls  use(name, field)  for every described field, those of the base class first.
template <class T, class Use> void ForEachField(const Use& use) {
    if constexpr (HasBase<T>) ForEachField<BaseOf<T>>(use);
    boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_any_access>>(
        [&](auto field) { use(field.name, field.pointer); });
}

template <Described T> void Read(Reader& reader, const Value& given, T& record) {
    const Value* value = reader.Resolve(given);
    if (!value || !reader.ExpectRecord(*value)) return;
    std::size_t count = 0;
    ForEachField<T>([&](const char* name, auto field) {
        const Value* part = value->Find(name);
        if (part) {
            Read(reader, *part, record.*field);
            ++count;
        } else Complete(reader, record.*field);
        ExpectLink(reader, *value, name, field, record.*field);
    });
    if (count == value->Parts.size()) return;
    Names known;
    ForEachField<T>([&](const char* name, auto) { known.push_back(name); });
    for (const auto& [key, part] : value->Parts) reader.Expect(part, "field", key, known);
}

template <class T> void Design::construct(T& object, Container& context) {
    if constexpr (HasBase<T>) construct<BaseOf<T>>(object, context);
    if constexpr (requires { &T::Construct; }) constructOwn(object, context, &T::Construct);
}

template <class T, class C, class... Args>
void Design::constructOwn(T& object, Container& context, void (C::*method)(Args...)) {
    // A Construct that T inherits has been called for the base class.
    if constexpr (std::same_as<C, T>) context.Call(object, method);
}

template <class T> void Design::addOperations(Type& type) {
    using namespace boost::describe;
    if constexpr (HasBase<T>) addOperations<BaseOf<T>>(type);
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_function>>([&](auto operation) {
        type.operations[operation.name] = [](Object& object) -> std::any {
            return Callback(&dynamic_cast<T&>(object), decltype(operation)::pointer);
        };
    });
}

template <class T> void Design::add() {
    static_assert(Described<T>, "this class lacks its DESCRIBE(...)");
    Type& type = newType(typeid(T));
    if constexpr (std::derived_from<T, Asset>) type.makeAsset = &make<T, Asset>;
    else type.makeComponent = &make<T, Component>;
    type.fill = [](Reader& reader, const Value& value, Object& object) {
        Read(reader, value, dynamic_cast<T&>(object));
    };
    type.construct = [](Object& object, Container& context) { construct(dynamic_cast<T&>(object), context); };
    type.sample = make<T, Object>();
    type.fits = &Fits<T>;
    addOperations<T>(type);
}

}
