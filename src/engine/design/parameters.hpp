#pragma once
#include "reader.hpp"

namespace engine {

// The parameters of a template, with their defaults:
//     { "name": "Sign", "takes": { "height": 100, "colour": "red", "icon": null }, "Rect": { "height": "$height" },
//       "Image": { "Sprite": "frames/sign_$colour" },
//       "children": [ { "name": "Icon", "if": "$icon", "Rect": { "width": "$height * 0.8 - 4" } } ] }
//     { "name": "Exit", "use": "Sign", "colour": "green" }
// What is made of a null is left out, and so is everything whose "if" is null or false. "!$icon" is the opposite.
class Parameters {
public:
    explicit Parameters(Reader& reader) : _reader(reader) {}

    void Take(const Value& user);  // the innermost template first, then each one that uses it
    Names Known() const { return KeysOf(_values); }
    std::optional<Value> FillIn(const Value& value);

private:
    std::optional<Value> fillInText(const Value& text);
    std::optional<Value> valueOf(const std::string& name, const Value& user);

    Reader& _reader;
    std::map<std::string, const Value*> _values;
    Names _open;  // parameters whose values are being worked out, to notice circles
};

}
