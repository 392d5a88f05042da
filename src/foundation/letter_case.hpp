#pragma once
#include <string>

// For comparing ids: only the letters A to Z are changed.
inline std::string ToLower(std::string text) {
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return text;
}
