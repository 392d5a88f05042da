#pragma once
#include "engine/core/pixels.hpp"

// Functions for picture tools. Rows and offsets start at the lower edge.

struct TextureCombine {
    // Copies `overlay` into `background`, with its lower left corner at `offset`. It throws if there is not enough
    // room. If `mergeAlphaPixel` is true, transparent pixels are blended with the background. Otherwise they replace
    // it.
    static engine::Pixels& Combine(engine::Pixels& background, const engine::Pixels& overlay, glm::vec2 offset,
                                   bool mergeAlphaPixel);
};

struct TextureScale {
    static engine::Pixels ScaleBilinear(const engine::Pixels& source, int targetWidth, int targetHeight);
    static engine::Pixels ScalePoint(const engine::Pixels& source, int targetWidth, int targetHeight);
};
