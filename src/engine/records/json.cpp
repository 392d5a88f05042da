#include "json.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "utf8.hpp"

namespace engine {

namespace {

constexpr int deepest = 100;          // brackets within brackets; a text may come from anybody
constexpr int maxValues = 1'000'000;  // in one text

constexpr std::pair<char, char> escapes[] = {{'"', '"'},  {'\\', '\\'}, {'a', '\a'}, {'b', '\b'}, {'f', '\f'},
                                             {'n', '\n'}, {'r', '\r'},  {'t', '\t'}, {'0', '\0'}, {'/', '/'}};

bool isAscii(char letter) { return static_cast<unsigned char>(letter) < 0x80; }

class Parser {
public:
    explicit Parser(std::string_view text) : _whole(text), _rest(text) {}

    Json Parse() {
        Json json = value(0);
        if (peek()) fail("the text should end here");
        return json;
    }

private:
    Json value(int depth) {
        if (depth > deepest) fail("there are too many brackets within brackets");
        if (++_values > maxValues) fail("there are too many values");
        const char first = peek();
        if (first == '"') return {Json::String, string()};
        if (first == '{') return parts(Json::Object, '}', depth);
        if (first == '[') return parts(Json::List, ']', depth);
        for (const std::string_view word : {"true", "false"})
            if (take(word)) return {Json::Boolean, std::string(word)};
        if (take("null")) return {};
        return {Json::Number, number()};
    }

    Json parts(Json::Kinds kind, char end, int depth) {
        Json json{kind};
        _rest.remove_prefix(1);
        if (peek() == end) {
            _rest.remove_prefix(1);
            return json;
        }
        do {
            std::string name;
            if (kind == Json::Object) {
                if (peek() != '"') fail("a name in quotation marks is needed");
                name = string();
                if (!takeNext(':')) fail("a colon is needed");
            }
            Json part = value(depth + 1);
            json.Parts.emplace_back(std::move(name), std::move(part));
        } while (takeNext(','));
        if (!takeNext(end)) fail(std::string("a comma or ") + end + " is needed");
        return json;
    }

    std::string string() {
        _rest.remove_prefix(1);
        std::string text;
        while (true) {
            const auto isPlain = [](char letter) { return letter != '"' && letter != '\\' && isAscii(letter); };
            const std::size_t plain = std::ranges::find_if_not(_rest, isPlain) - _rest.begin();
            text += _rest.substr(0, plain);
            _rest.remove_prefix(plain);
            if (_rest.empty()) fail("a quotation mark is missing");
            if (take("\"")) return text;
            if (take("\\")) escaped(text);
            else Append(text, TakeCharacter(_rest));
        }
    }

    void escaped(std::string& text) {
        if (take("u")) {
            char32_t character = unit();
            const bool isFirstHalf = character >= 0xD800 && character < 0xDC00;
            if (isFirstHalf && take("\\u")) {
                const char32_t second = unit();
                const bool isSecondHalf = second >= 0xDC00 && second < 0xE000;
                if (!isSecondHalf) Append(text, character);
                character = isSecondHalf ? 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00) : second;
            }
            return Append(text, character);
        }
        const auto found = std::ranges::find(escapes, _rest.empty() ? '?' : _rest[0], &std::pair<char, char>::first);
        if (found == std::end(escapes)) fail("there is no such escape");
        text += found->second;
        _rest.remove_prefix(1);
    }

    char32_t unit() {
        unsigned value = 0;
        const char* const end = _rest.data() + std::min<std::size_t>(4, _rest.size());
        if (std::from_chars(_rest.data(), end, value, 16).ptr != _rest.data() + 4) fail("four digits are needed");
        _rest.remove_prefix(4);
        return value;
    }

    std::string number() {
        const std::string_view start = _rest;
        const bool isNegative = take("-");
        if (!take("Infinity") && (isNegative || !take("NaN"))) {
            if (!take("0") && !digits()) fail("a value is needed");
            if (take(".") && !digits()) fail("a digit is needed");
            if (take("e") || take("E")) {
                if (!take("-")) take("+");
                if (!digits()) fail("a digit is needed");
            }
        }
        return std::string(start.substr(0, start.size() - _rest.size()));
    }

    bool digits() {
        const std::size_t before = _rest.size();
        while (!_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9') _rest.remove_prefix(1);
        return _rest.size() < before;
    }

    // The next character that is not a blank, or 0 at the end.
    char peek() {
        _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t\r\n"), _rest.size()));
        return _rest.empty() ? '\0' : _rest[0];
    }
    bool take(std::string_view word) {
        if (!_rest.starts_with(word)) return false;
        _rest.remove_prefix(word.size());
        return true;
    }
    bool takeNext(char sign) { return peek() == sign && take({&sign, 1}); }

    [[noreturn]] void fail(const std::string& problem) const {
        const std::string_view before = _whole.substr(0, _whole.size() - _rest.size());
        const auto line = 1 + std::ranges::count(before, '\n');
        const auto column = before.size() - (before.rfind('\n') + 1);
        throw JsonError("line " + std::to_string(line) + ", column " + std::to_string(column + 1) + ": " + problem);
    }

    const std::string_view _whole;
    std::string_view _rest;
    int _values = 0;
};

}

Json Json::Parse(std::string_view text) { return Parser(text).Parse(); }

const Json* Json::Find(std::string_view name) const {
    const auto last = std::find_if(Parts.rbegin(), Parts.rend(), [&](const auto& part) { return part.first == name; });
    return Kind == Object && last != Parts.rend() ? &last->second : nullptr;
}

std::string& JsonWriter::next() {
    const bool isFirst = _text.empty() || _text.back() == '{' || _text.back() == '[' || _text.back() == ':';
    if (!isFirst) _text += ',';
    return _text;
}

void JsonWriter::Name(std::string_view name) {
    String(name);
    _text += ':';
}

void JsonWriter::String(std::string_view utf8) {
    next() += '"';
    quote(utf8);
    _text += '"';
}

void JsonWriter::quote(std::string_view utf8) {
    const auto needsNoEscape = [](char letter) {
        return isAscii(letter) && letter >= ' ' && letter != '"' && letter != '\\';
    };
    const auto unit = [&](char32_t value) {
        for (int shift = 12; shift >= 0; shift -= 4) _text += "0123456789abcdef"[value >> shift & 15];
    };
    while (true) {
        const std::size_t plain = std::ranges::find_if_not(utf8, needsNoEscape) - utf8.begin();
        _text += utf8.substr(0, plain);
        utf8.remove_prefix(plain);
        if (utf8.empty()) return;

        const char32_t character = TakeCharacter(utf8);
        const auto found = std::ranges::find(escapes, character, &std::pair<char, char>::second);
        const bool isCommon = character != '\a' && character != '\0';  // plain texts have no short forms for these two
        _text += '\\';
        if (found != std::end(escapes) && (isCommon || Form == JsonForm::Annotated)) {
            _text += found->first;
        } else if (character < 0x10000) {
            _text += 'u';
            unit(character);
        } else {
            _text += 'u';
            unit(0xD800 + ((character - 0x10000) >> 10));
            _text += "\\u";
            unit(0xDC00 + (character & 0x3FF));
        }
    }
}

// Writes the fewest digits that read back as the same number.
template <class T> void JsonWriter::real(T value) {
    if (!std::isfinite(value)) {
        const std::string_view word = std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
        return Form == JsonForm::Annotated ? Token(word) : String(word);
    }
    char digits[32];
    const char* const end = std::to_chars(std::begin(digits), std::end(digits), value).ptr;
    const std::string_view text(digits, end);
    Token(text);
    if (text.find_first_of(".e") == text.npos) _text += ".0";
}
void JsonWriter::Number(double value) { real(value); }
void JsonWriter::Number(float value) { real(value); }
void JsonWriter::Number(std::int64_t value) { Token(std::to_string(value)); }
void JsonWriter::Number(std::uint64_t value) { Token(std::to_string(value)); }

void JsonWriter::Value(const Json& value) {
    switch (value.Kind) {
        case Json::Null:
            return Token("null");
        case Json::Boolean:
        case Json::Number:
            return Token(value.Text);
        case Json::String:
            return String(value.Text);
        default:
            break;
    }
    const bool isObject = value.Kind == Json::Object;
    Open(isObject ? '{' : '[');
    for (const auto& [name, part] : value.Parts) {
        if (isObject) Name(name);
        Value(part);
    }
    Close(isObject ? '}' : ']');
}

bool JsonWriter::WriteReference(const void* object) {
    if (_shared.Add(object)) return false;
    Open('{');
    Name("$ref");
    String(std::to_string(_shared.Refer(object)));
    Close('}');
    return true;
}

std::string JsonWriter::Finish() {
    _shared.AddIds(_text);
    return std::move(_text);
}

}
