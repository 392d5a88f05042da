#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// Writes a number with as few digits as identify it: 36, 1.5, 0.25.
std::string ToText(double number);
std::string FloatToText(float number);  // 1.2f gives 1.2, without the digits that converting it to double would add
std::string ToText(std::same_as<float> auto number) { return FloatToText(number); }
inline std::string ToText(std::string_view text) { return std::string(text); }

// Format("{0} of {1}", 3, "five"). Braces without a matching argument are copied.
std::string FormatWith(std::string_view pattern, const std::vector<std::string>& arguments);
template <class... Args> std::string Format(std::string_view pattern, const Args&... arguments) {
    return FormatWith(pattern, {ToText(arguments)...});
}

struct MD5Hash {
    static std::string GenerateString(std::string_view text);
    static int GenerateInt(std::string_view text);  // not negative, except for the lowest int
};

struct MD5Helper {
    static std::string CalculateHash(std::string_view text);  // the hash of AsAscii(text), in hexadecimal digits
};

std::string AsAscii(std::string_view utf8);  // replaces every other character by "?"
