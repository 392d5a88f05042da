#include "pictures.hpp"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace engine {

using SdlSurface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

using File = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

static File open(const std::string& bytes) { return {SDL_RWFromConstMem(bytes.data(), bytes.size()), SDL_RWclose}; }

static Pixels pixelsOf(SDL_Surface* given) {
    const SdlSurface original(given, SDL_FreeSurface);
    const SdlSurface surface(original ? SDL_ConvertSurfaceFormat(original.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                             SDL_FreeSurface);
    if (!surface) throw std::runtime_error(std::string("a picture cannot be read: ") + IMG_GetError());
    Pixels pixels{surface->w, surface->h};
    const auto* rows = static_cast<const std::uint8_t*>(surface->pixels);
    for (int y = 0; y < surface->h; ++y, rows += surface->pitch)
        pixels.Bytes.insert(pixels.Bytes.end(), rows, rows + surface->w * 4);
    return pixels;
}

static int numberAt(const std::string& bytes, std::size_t place, int length) {
    unsigned number = 0;
    for (int i = 0; i < length; ++i) number = number << 8 | std::uint8_t(bytes.at(place + i));
    return std::min(number, 1u << 30);
}

static bool isPng(const std::string& bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }
static bool isJpeg(const std::string& bytes) { return bytes.starts_with("\xff\xd8"); }

// The size that the file's header names. It is checked before memory is taken for the picture.
static glm::ivec2 sizeOf(const std::string& bytes) {
    if (isPng(bytes)) return {numberAt(bytes, 16, 4), numberAt(bytes, 20, 4)};
    for (std::size_t segment = 2;;) {  // the frame header of a JPEG lies behind other segments
        const int kind = numberAt(bytes, segment, 2);
        const bool isOther = kind == 0xFFC4 || kind == 0xFFC8 || kind == 0xFFCC;
        if (kind >= 0xFFC0 && kind <= 0xFFCF && !isOther)
            return {numberAt(bytes, segment + 7, 2), numberAt(bytes, segment + 5, 2)};
        segment += kind == 0xFFFF ? 1 : 2 + numberAt(bytes, segment + 2, 2);
    }
}

Pixels DevicePictureDecoder::Decode(const std::string& bytes) {
    if (bytes.size() > LargestFile) throw std::runtime_error("a picture has too many bytes");
    if (!isPng(bytes) && !isJpeg(bytes)) throw std::runtime_error("a picture is neither PNG nor JPEG");
    const glm::ivec2 size = sizeOf(bytes);
    if (std::min(size.x, size.y) < 1 || std::max(size.x, size.y) > LargestSide)
        throw std::runtime_error("a picture is too large: " + std::to_string(size.x) + " x " + std::to_string(size.y));
    const File file = open(bytes);
    return pixelsOf(isPng(bytes) ? IMG_LoadPNG_RW(file.get()) : IMG_LoadJPG_RW(file.get()));
}

// Sets the size by further attributes at the end of the <svg> tag. Of two attributes of one name the last counts.
Pixels DevicePictureDecoder::DrawSvg(const std::string& text, glm::ivec2 size) {
    std::string sized = text;
    sized.insert(sized.find('>', sized.find("<svg")), " width=\"" + std::to_string(size.x) + "\" height=\"" +
                                                          std::to_string(size.y) + "\" preserveAspectRatio=\"none\"");
    const File file = open(sized);
    return pixelsOf(IMG_LoadSVG_RW(file.get()));
}

}
