#include "colour.hpp"

#include <charconv>

namespace engine {

std::optional<Colour> ColourOf(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    std::uint32_t bytes = 0;
    const auto [stop, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bytes, 16);
    if (error != std::errc() || stop != text.data() + text.size()) return {};
    if (text.size() == 7) bytes = bytes << 8 | 0xFF;
    return Colour(bytes >> 24, bytes >> 16 & 0xFF, bytes >> 8 & 0xFF, bytes & 0xFF) / 255.f;
}

}
