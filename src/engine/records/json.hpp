#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "shared_objects.hpp"

namespace engine {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Any JSON value, as it was written: numbers keep their digits, and objects keep the order of their members.
struct Json {
    enum Kinds : char { Null, Boolean, Number, String, List, Object };

    Kinds Kind = Null;
    std::string Text = {};  // the text of a string, the digits of a number, "true" or "false"
    std::vector<std::pair<std::string, Json>> Parts = {};  // in a list, the names are empty

    static Json Parse(std::string_view text);
    const Json* Find(std::string_view name) const;  // the last part of that name; null if there is none
    bool operator==(const Json&) const = default;
};

enum class JsonForm {
    Plain,      // for settings and other programs
    Annotated,  // for saves and for the game's server; has the versions and types of records
};

// Writes JSON without blanks. Commas are added automatically.
class JsonWriter {
public:
    explicit JsonWriter(JsonForm form) : Form(form) {}
    const JsonForm Form;

    void Open(char bracket) { next() += bracket; }
    void Close(char bracket) { _text += bracket; }
    void Name(std::string_view name);
    void String(std::string_view utf8);
    void Number(double value);
    void Number(float value);
    void Number(std::int64_t value);
    void Number(std::uint64_t value);
    void Token(std::string_view token) { next() += token; }  // the token is true, null, or a text that is JSON already
    void Value(const Json& value);

    // An object to which several others refer is written out once. If it was written before, this writes a reference to
    // it and returns true.
    bool WriteReference(const void* object);
    void EndShared(const void* object) { _shared.EndAt(object, _text.size() - 1); }

    std::string Finish();

private:
    std::string& next();
    void quote(std::string_view utf8);
    template <class T> void real(T value);

    std::string _text;
    SharedObjects _shared;
};

}
