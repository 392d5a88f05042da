#pragma once
#include <charconv>
#include <string>

namespace SFL::Clashes {

// Returns the shortest text that reads back as the same number.
inline std::string NumberText(float number) {
    char digits[32];
    return {digits, std::to_chars(std::begin(digits), std::end(digits), number).ptr};
}

}
