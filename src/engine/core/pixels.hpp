#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

// A picture in memory: four bytes a pixel (red, green, blue, opacity), the upper row first.
struct Pixels {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Bytes = {};
};

Pixels Resized(const Pixels& picture, glm::ivec2 size);

// Turns files into pictures. The device has a decoder that does so; this one stands in for it, and all its pictures are
// transparent.
class PictureDecoder {
public:
    virtual ~PictureDecoder() = default;
    virtual Pixels DrawSvg(const std::string& text, glm::ivec2 size);
    // PNG or JPEG. Throws when it is neither, broken or too large. May be called on any thread.
    virtual Pixels Decode(const std::string& bytes);
};

}
