#pragma once
// The publisher's loosely typed JSON, whose getters accept bad data. New code uses described records instead.
#include <memory>
#include <optional>

#include "engine/records/json.hpp"

namespace JsonWorkaround {

using Value = engine::Json;
class JsonObject;
class JsonArray;

// Thrown when a value has another type than the one asked for.
struct ConversionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// An object or an array. The method for the other type returns null.
class IJsonResult {
public:
    virtual ~IJsonResult() = default;
    virtual const JsonObject* ToObject() const { return nullptr; }
    virtual const JsonArray* ToArray() const { return nullptr; }
};

// Getters that convert the text of a member or item. They return 0, false or "" if it is missing or cannot be
// converted.
template <class Key> class JsonGetters : public IJsonResult {
public:
    int GetInt(Key key) const;
    double GetDouble(Key key) const;
    bool GetBool(Key key) const;  // true for "true" and "1"
    std::string GetString(Key key) const;
    // For a text that contains JSON. An index beyond the end throws.
    std::optional<JsonObject> GetObject(Key key) const;
    std::optional<JsonArray> GetArray(Key key) const;

    const Value& AsValue() const { return _value; }

protected:
    explicit JsonGetters(Value value) : _value(std::move(value)) {}
    Value _value;

private:
    Value parsed(Key key) const;
};

class JsonObject : public JsonGetters<std::string_view> {
public:
    explicit JsonObject(decltype(Value::Parts) entries = {}) : JsonGetters({Value::Object, "", std::move(entries)}) {}

    const JsonObject* ToObject() const override { return this; }
    bool Contains(std::string_view field) const { return _value.Find(field); }
    void SetValue(Value value, const std::string& key);  // throws if the key exists already
};

class JsonArray : public JsonGetters<int> {
public:
    explicit JsonArray(const std::vector<Value>& items = {});

    const JsonArray* ToArray() const override { return this; }
    int Count() const { return int(_value.Parts.size()); }
};

// An object with strict getters: they throw for a missing key and for a value that cannot be converted. For null they
// return an empty result, or 0.
class JsonTable {
public:
    explicit JsonTable(JsonObject entries = JsonObject()) : _entries(std::move(entries)) {}

    std::optional<JsonTable> GetSubtable(std::string_view identifier) const;
    std::optional<JsonArray> ToArray(std::string_view identifier) const;
    bool IsArray(std::string_view identifier) const { return at(identifier).Kind == Value::List; }
    bool IsTable(std::string_view identifier) const { return at(identifier).Kind == Value::Object; }
    int ToInt(std::string_view identifier) const;  // rounds the number
    double ToDouble(std::string_view identifier) const;
    bool ToBoolean(std::string_view identifier) const;
    std::string ToString(std::string_view identifier) const { return at(identifier).Text; }
    // For an object, a text, a flag or a whole number; otherwise "".
    std::string ToJson(std::string_view identifier) const;
    std::string ToJson() const;

private:
    const Value& at(std::string_view identifier) const;

    JsonObject _entries;
};

namespace Json {

std::string encode(const Value& value);
std::string Encode(const JsonObject& value);
std::string Encode(const JsonArray& value);
std::string Encode(const std::string& value);
std::string Encode(const char* value);
std::string Encode(bool value);
std::string Encode(double value);

Value decode(std::string_view json);                         // null if the text is no JSON
std::unique_ptr<IJsonResult> Decode(std::string_view json);  // null unless the text is an object or an array
std::optional<std::string> DecodeString(std::string_view json);
// The result is empty for null. Any other type throws, and so does a number without a decimal point.
std::optional<double> DecodeDouble(std::string_view json);
std::optional<bool> DecodeBool(std::string_view json);

}

}
