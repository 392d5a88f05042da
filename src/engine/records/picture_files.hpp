#pragma once
#include "engine/core/pixels.hpp"

namespace engine {

// The bytes of a picture's file. Both throw for a picture that is empty or whose bytes do not fit its size.
std::string EncodePng(const Pixels& picture);
std::string EncodeJpeg(const Pixels& picture, int quality = 75);  // without opacity, which JPEG does not have

}
