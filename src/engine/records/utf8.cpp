#include "utf8.hpp"

namespace engine {

static constexpr char32_t unreadable = 0xFFFD;

static bool isCharacter(char32_t value) { return value <= 0x10FFFF && (value < 0xD800 || value > 0xDFFF); }

char32_t TakeCharacter(std::string_view& utf8) {
    const auto first = static_cast<unsigned char>(utf8.front());
    utf8.remove_prefix(1);
    if (first < 0x80) return first;

    const int following = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    static constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    if (first < 0xC2 || first > 0xF4) return unreadable;
    char32_t character = first & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        if (utf8.empty() || (utf8.front() & 0xC0) != 0x80) return unreadable;
        character = character << 6 | (utf8.front() & 0x3F);
        utf8.remove_prefix(1);
    }
    return character >= smallest[following] && isCharacter(character) ? character : unreadable;
}

void Append(std::string& utf8, char32_t character) {
    if (!isCharacter(character)) character = unreadable;
    if (character < 0x80) {
        utf8 += char(character);
    } else if (character < 0x800) {
        utf8 += char(0xC0 | character >> 6);
        utf8 += char(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        utf8 += char(0xE0 | character >> 12);
        utf8 += char(0x80 | (character >> 6 & 0x3F));
        utf8 += char(0x80 | (character & 0x3F));
    } else {
        utf8 += char(0xF0 | character >> 18);
        utf8 += char(0x80 | (character >> 12 & 0x3F));
        utf8 += char(0x80 | (character >> 6 & 0x3F));
        utf8 += char(0x80 | (character & 0x3F));
    }
}

}
