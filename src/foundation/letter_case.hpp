#pragma once
#include <string>

// For comparing ids: changes only the letters A to Z.
inline std::string ToLower(std::string text) {
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return text;
}
