#pragma once
#include <string>
#include <string_view>

namespace engine {

// Removes the first character from the text and returns it. Invalid UTF-8 reads as U+FFFD.
char32_t TakeCharacter(std::string_view& utf8);
void Append(std::string& utf8, char32_t character);
inline bool IsControl(char32_t character) { return character < 0x20 || (character >= 0x7F && character < 0xA0); }

}
