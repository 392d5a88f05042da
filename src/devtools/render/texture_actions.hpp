#pragma once
#include "engine/core/pixels.hpp"

// For the makers of pictures. Rows and offsets count from the lower edge here.

struct TextureCombine {
    // Writes the overlay into the background, its lower left corner at the offset, and throws if it does not fit in.
    // Where it is not opaque it is blended over what was there, or else punches a hole.
    static engine::Pixels& Combine(engine::Pixels& background, const engine::Pixels& overlay, glm::vec2 offset,
                                   bool mergeAlphaPixel);
};

struct TextureScale {
    static engine::Pixels ScaleBilinear(const engine::Pixels& source, int targetWidth, int targetHeight);
    static engine::Pixels ScalePoint(const engine::Pixels& source, int targetWidth, int targetHeight);
};
