#include "texture_actions.hpp"

#include <glm/common.hpp>
#include <glm/vec4.hpp>
#include <stdexcept>

using engine::Pixels, glm::ivec2, glm::vec2, glm::vec4;

static std::uint8_t* pixelAt(Pixels& picture, ivec2 place) {
    return &picture.Bytes[((picture.Height - 1 - place.y) * std::size_t(picture.Width) + place.x) * 4];
}

static vec4 colourAt(const Pixels& picture, ivec2 place) {
    const std::uint8_t* bytes = pixelAt(const_cast<Pixels&>(picture), place);
    return {bytes[0], bytes[1], bytes[2], bytes[3]};
}

static void paint(Pixels& picture, ivec2 place, vec4 colour) {
    for (int i = 0; i < 4; ++i) pixelAt(picture, place)[i] = std::uint8_t(std::lround(colour[i]));
}

Pixels& TextureCombine::Combine(Pixels& background, const Pixels& overlay, vec2 offset, bool mergeAlphaPixel) {
    const ivec2 corner(offset);
    if (corner.x < 0 || corner.y < 0 || corner.x + overlay.Width > background.Width ||
        corner.y + overlay.Height > background.Height)
        throw std::out_of_range("the overlay does not lie within the background");
    for (int y = 0; y < overlay.Height; ++y)
        for (int x = 0; x < overlay.Width; ++x) {
            const vec4 over = colourAt(overlay, {x, y});
            const ivec2 place = corner + ivec2(x, y);
            paint(background, place,
                  mergeAlphaPixel ? glm::mix(colourAt(background, place), over, over.a / 255) : over);
        }
    return background;
}

template <class ColourOf> static Pixels scaled(const Pixels& source, ivec2 size, const ColourOf& colourOf) {
    if (size.x <= 0 || size.y <= 0 || source.Bytes.empty()) throw std::invalid_argument("a picture needs a size");
    Pixels result{size.x, size.y, std::vector<std::uint8_t>(std::size_t(size.x) * size.y * 4)};
    const vec2 step = vec2(source.Width, source.Height) / vec2(size);
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) paint(result, {x, y}, colourOf(step * vec2(x, y)));
    return result;
}

Pixels TextureScale::ScaleBilinear(const Pixels& source, int targetWidth, int targetHeight) {
    const ivec2 last(source.Width - 1, source.Height - 1);
    return scaled(source, {targetWidth, targetHeight}, [&](vec2 place) {
        const ivec2 low = glm::min(ivec2(place), last), high = glm::min(low + 1, last);
        const vec2 share = place - vec2(low);
        return glm::mix(glm::mix(colourAt(source, low), colourAt(source, {high.x, low.y}), share.x),
                        glm::mix(colourAt(source, {low.x, high.y}), colourAt(source, high), share.x), share.y);
    });
}

Pixels TextureScale::ScalePoint(const Pixels& source, int targetWidth, int targetHeight) {
    const ivec2 last(source.Width - 1, source.Height - 1);
    return scaled(source, {targetWidth, targetHeight},
                  [&](vec2 place) { return colourAt(source, glm::min(ivec2(place), last)); });
}
