/*
 * Turns a version into text and back, with the three numbers in the same order both ways.
 */
#include "version.hpp"

#include <charconv>
#include <stdexcept>

#include "foundation/text_tools.hpp"

Version Version::FromString(const std::string& text) {
    Version version;
    const char *next = text.data(), *const end = next + text.size();
    for (int* number : {&version.major, &version.minor, &version.increment}) {
        const auto [stop, error] = std::from_chars(next, end, *number);
        // "1.4" fails, as the third pass starts at the end and finds no digits. "1.4b" fails
        // because its second number stops at neither a dot nor the end.
        if (error != std::errc() || (stop != end && *stop != '.'))
            throw std::invalid_argument('"' + text.substr(0, 40) + "\" is no version");
        next = stop == end ? end : stop + 1;
    }
    return version;
}

std::string Version::ToString() const { return Format("{0}.{1}.{2}", major, minor, increment); }
