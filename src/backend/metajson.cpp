/*
 * Swaps the mark before certain names between $ in local text and # on the wire.
 */
#include "metajson.hpp"

static std::string withMark(std::string text, char old, char mark) {
    for (std::size_t at = text.find(old); at != text.npos; at = text.find(old, at + 1)) {
        const std::string_view rest = std::string_view(text).substr(at + 1);
        // Compares only the beginning, so $typeId becomes #typeId while $name stays as it is.
        if (rest.starts_with("version") || rest.starts_with("type") || rest.starts_with("content")) text[at] = mark;
    }
    return text;
}

std::string MetajsonImplementation::ToWire(std::string text) { return withMark(std::move(text), '$', '#'); }
std::string MetajsonImplementation::FromWire(std::string text) { return withMark(std::move(text), '#', '$'); }
