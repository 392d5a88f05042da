#include "text_tools.hpp"

#include <charconv>
#include <cstdint>

#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/utf8.hpp"

std::string ToText(double number) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), number, std::chars_format::general, 15).ptr};
}

std::string FloatToText(float number) {
    char text[32];
    double widened = 0;
    std::from_chars(text, std::to_chars(text, std::end(text), number).ptr, widened);
    return ToText(widened);
}

std::string FormatWith(std::string_view pattern, const std::vector<std::string>& arguments) {
    std::string text;
    while (!pattern.empty()) {
        const bool hasBraces = pattern.size() >= 3 && pattern[0] == '{' && pattern[2] == '}';
        const bool isPlace = hasBraces && std::size_t(pattern[1] - '0') < arguments.size();
        if (isPlace) text += arguments[pattern[1] - '0'];
        else text += pattern[0];
        pattern.remove_prefix(isPlace ? 3 : 1);
    }
    return text;
}

std::string MD5Hash::GenerateString(std::string_view text) {
    return engine::ToHex(engine::HashOf(text, engine::Hash::Md5));
}

int MD5Hash::GenerateInt(std::string_view text) {
    const std::string digest = engine::HashOf(text, engine::Hash::Md5);
    std::uint32_t bits = 0;
    for (int i = 3; i >= 0; --i) bits = bits << 8 | std::uint8_t(digest[i]);
    return int(int(bits) < 0 ? -bits : bits);
}

std::string MD5Helper::CalculateHash(std::string_view text) { return MD5Hash::GenerateString(AsAscii(text)); }

std::string AsAscii(std::string_view utf8) {
    std::string text;
    while (!utf8.empty()) {
        const char32_t character = engine::TakeCharacter(utf8);
        text += character < 0x80 ? char(character) : '?';
    }
    return text;
}
