#include "json_tables.hpp"

#include <charconv>
#include <cmath>

#include "engine/core/characters.hpp"
#include "engine/records/records.hpp"

namespace JsonWorkaround {

template <class T> static std::optional<T> numberIn(const std::string& text) {
    T number;
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && stop == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

template <class T> static T converted(const std::optional<T>& value) {
    if (!value) throw ConversionError("the value cannot be converted");
    return *value;
}

// Returns false for null, and throws for any other kind than the expected one.
static bool isGivenAs(const Value& value, Value::Kinds kind) {
    if (value.Kind != kind && value.Kind != Value::Null) throw ConversionError("the value is of another kind");
    return value.Kind == kind;
}

static bool hasDecimalPoint(const Value& number) { return number.Text.find_first_of(".eE") != number.Text.npos; }

static JsonArray arrayOf(const Value& list) {
    std::vector<Value> items;
    for (const auto& [name, item] : list.Parts) items.push_back(item);
    return JsonArray(items);
}

static const Value* partOf(const Value& object, std::string_view field) { return object.Find(field); }
static const Value* partOf(const Value& list, int index) {
    return index >= 0 && index < std::ssize(list.Parts) ? &list.Parts[index].second : nullptr;
}

template <class Key> int JsonGetters<Key>::GetInt(Key key) const { return numberIn<int>(GetString(key)).value_or(0); }

template <class Key> double JsonGetters<Key>::GetDouble(Key key) const {
    return numberIn<double>(GetString(key)).value_or(0);
}

template <class Key> bool JsonGetters<Key>::GetBool(Key key) const {
    return GetString(key) == "true" || GetString(key) == "1";
}

template <class Key> std::string JsonGetters<Key>::GetString(Key key) const {
    const Value* const part = partOf(_value, key);
    return part ? part->Text : "";
}

template <class Key> Value JsonGetters<Key>::parsed(Key key) const {
    if (_value.Kind == Value::List && !partOf(_value, key)) throw std::out_of_range("the array has no such index");
    return Json::decode(GetString(key));
}

template <class Key> std::optional<JsonObject> JsonGetters<Key>::GetObject(Key key) const {
    const Value value = parsed(key);
    return value.Kind == Value::Object ? std::optional(JsonObject(value.Parts)) : std::nullopt;
}

template <class Key> std::optional<JsonArray> JsonGetters<Key>::GetArray(Key key) const {
    const Value value = parsed(key);
    return value.Kind == Value::List ? std::optional(arrayOf(value)) : std::nullopt;
}

template class JsonGetters<std::string_view>;
template class JsonGetters<int>;

void JsonObject::SetValue(Value value, const std::string& key) {
    if (Contains(key)) throw std::invalid_argument("the key " + key + " is there already");
    _value.Parts.emplace_back(key, std::move(value));
}

JsonArray::JsonArray(const std::vector<Value>& items) : JsonGetters({Value::List}) {
    for (const Value& item : items) _value.Parts.emplace_back("", item);
}

const Value& JsonTable::at(std::string_view identifier) const {
    if (const Value* value = _entries.AsValue().Find(identifier)) return *value;
    throw std::out_of_range("the table has no key " + std::string(identifier));
}

std::optional<JsonTable> JsonTable::GetSubtable(std::string_view identifier) const {
    if (!isGivenAs(at(identifier), Value::Object)) return {};
    return JsonTable(JsonObject(at(identifier).Parts));
}

std::optional<JsonArray> JsonTable::ToArray(std::string_view identifier) const {
    if (!isGivenAs(at(identifier), Value::List)) return {};
    return arrayOf(at(identifier));
}

int JsonTable::ToInt(std::string_view identifier) const {
    if (at(identifier).Kind == Value::String) return converted(numberIn<int>(at(identifier).Text));
    const double rounded = std::nearbyint(ToDouble(identifier));
    const bool fits = rounded >= std::numeric_limits<int>::min() && rounded <= std::numeric_limits<int>::max();
    if (!fits) throw ConversionError("the number is too large");
    return int(rounded);
}

double JsonTable::ToDouble(std::string_view identifier) const {
    const Value& value = at(identifier);
    if (value.Kind == Value::Null || value.Kind == Value::Boolean) return value.Text == "true";
    return converted(numberIn<double>(value.Text));
}

bool JsonTable::ToBoolean(std::string_view identifier) const {
    if (at(identifier).Kind != Value::String) return ToDouble(identifier) != 0;
    const std::string text = engine::ToLower(at(identifier).Text);
    if (text != "true" && text != "false") throw ConversionError("the text is neither true nor false");
    return text == "true";
}

std::string JsonTable::ToJson(std::string_view identifier) const {
    const Value& value = at(identifier);
    const bool isFraction = value.Kind == Value::Number && hasDecimalPoint(value);
    return value.Kind == Value::Null || value.Kind == Value::List || isFraction ? "" : Json::encode(value);
}

std::string JsonTable::ToJson() const { return Json::Encode(_entries); }

std::string Json::encode(const Value& value) { return engine::ToJson(value); }
std::string Json::Encode(const JsonObject& value) { return encode(value.AsValue()); }
std::string Json::Encode(const JsonArray& value) { return encode(value.AsValue()); }
std::string Json::Encode(const std::string& value) { return engine::ToJson(value); }
std::string Json::Encode(const char* value) { return Encode(std::string(value)); }
std::string Json::Encode(bool value) { return engine::ToJson(value); }
std::string Json::Encode(double value) { return engine::ToJson(value); }

Value Json::decode(std::string_view json) try { return Value::Parse(json); } catch (const engine::JsonError&) {
    return {};
}

std::unique_ptr<IJsonResult> Json::Decode(std::string_view json) {
    const Value value = decode(json);
    if (value.Kind == Value::Object) return std::make_unique<JsonObject>(value.Parts);
    if (value.Kind == Value::List) return std::make_unique<JsonArray>(arrayOf(value));
    return nullptr;
}

std::optional<std::string> Json::DecodeString(std::string_view json) {
    const Value value = decode(json);
    return value.Kind == Value::String ? std::optional(value.Text) : std::nullopt;
}

std::optional<double> Json::DecodeDouble(std::string_view json) {
    const Value value = decode(json);
    if (!isGivenAs(value, Value::Number)) return {};
    if (!hasDecimalPoint(value)) throw ConversionError("the number has no decimal point");
    return converted(numberIn<double>(value.Text));
}

std::optional<bool> Json::DecodeBool(std::string_view json) {
    const Value value = decode(json);
    if (!isGivenAs(value, Value::Boolean)) return {};
    return value.Text == "true";
}

}
