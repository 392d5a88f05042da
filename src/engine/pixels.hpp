#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A picture in memory: four bytes a pixel (red, green, blue, opacity), the upper row first.
struct Pixels {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Bytes = {};
};

}
