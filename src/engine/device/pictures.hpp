#pragma once
#include "engine/core/pixels.hpp"

namespace engine {

class DevicePictureDecoder : public PictureDecoder {
public:
    static constexpr int LargestSide = 4096;             // pixels
    static constexpr std::size_t LargestFile = 8 << 20;  // bytes

    Pixels DrawSvg(const std::string& text, glm::ivec2 size) override;
    Pixels Decode(const std::string& bytes) override;
};

}
