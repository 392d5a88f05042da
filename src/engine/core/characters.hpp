#pragma once
#include <string>

namespace engine {

// For comparing ids: changes only the letters A to Z.
inline char ToLower(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 'a' - 'A') : letter; }
inline std::string ToLower(std::string text) {
    for (char& letter : text) letter = ToLower(letter);
    return text;
}

// Writes 7 as "07", as in 12:07.
inline std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}
