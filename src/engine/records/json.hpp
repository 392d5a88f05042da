#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Any JSON value, as it was written: numbers keep their digits, objects the order of their members.
struct Json {
    enum Kinds : char { Null, Boolean, Number, String, List, Object };

    Kinds Kind = Null;
    std::string Text = {};                                 // of a string; the digits of a number; "true" or "false"
    std::vector<std::pair<std::string, Json>> Parts = {};  // those of a list have no names

    static Json Parse(std::string_view text);
    const Json* Find(std::string_view name) const;  // the last one, if a name is repeated
    bool operator==(const Json&) const = default;
};

enum class JsonForm {
    Plain,      // for settings and other programs
    Annotated,  // for what is kept for years and for the game's server: with the versions and types of records
};

// Writes a text without blanks. The commas come by themselves.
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
    void Token(std::string_view token) { next() += token; }  // true, null, or a text that is JSON already
    void Value(const Json& value);

    // An object that several others know is written once. Later ones name it, which this does if it returns true.
    bool WriteReference(const void* object);
    void EndShared(const void* object);

    std::string Finish();

private:
    struct Shared {
        const void* Object;
        std::size_t End = 0;  // where its closing bracket is
        int Id = 0;           // once somebody names it
    };

    std::string& next();
    void quote(std::string_view utf8);
    template <class T> void real(T value);

    std::string _text;
    std::vector<Shared> _shared;
};

}
