#include "sprites.hpp"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace engine {

static std::string read(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator(stream), {}};
}

// The number of an attribute like  width="96"
static float numberIn(const std::string& svg, const std::string& attribute) {
    const std::size_t place = svg.find(attribute);
    return place == std::string::npos ? 0 : std::strtof(&svg[place + attribute.size()], nullptr);
}

static void turnGrey(Pixels& picture) {
    for (std::size_t i = 0; i < picture.Bytes.size(); i += 4) {
        std::uint8_t* pixel = &picture.Bytes[i];
        pixel[0] = pixel[1] = pixel[2] = (pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28) / 256;
    }
}

Sprites::Sprites(Sheets& sheets, PictureDecoder& decoder) : _sheets(sheets), _decoder(decoder) {
    _emptying = sheets.OnEmptied.Subscribe({this, &Sprites::forgetPlaces});
}

// A text beside the folders of the sprites tells the borders of frames: name, width, height, left, top, right, bottom.
void Sprites::readBorders(const Sprite& sprite) {
    std::istringstream lines(read(std::filesystem::path(sprite.File).parent_path().parent_path() / "frames.txt"));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name;
        glm::vec2 size;
        glm::vec4 borders;
        if (words >> name >> size.x >> size.y >> borders.x >> borders.y >> borders.z >> borders.w)
            _borders[name] = borders;
    }
}

Sprites::Known& Sprites::know(const Sprite& sprite) {
    Known& known = _known[&sprite];
    if (known.sprite) return known;
    known = {&sprite, "", {{sprite.Picture.Width, sprite.Picture.Height}}};
    if (sprite.File.empty()) return known;
    if (_borders.empty()) readBorders(sprite);
    known.svg = read(sprite.File);
    known.measures.Size = {numberIn(known.svg, " width=\""), numberIn(known.svg, " height=\"")};
    if (const auto borders = _borders.find(sprite.Name); borders != _borders.end())
        known.measures.Borders = borders->second;
    return known;
}

const Sprites::Measures& Sprites::MeasuresOf(const Sprite& sprite) { return know(sprite).measures; }

const SheetPlace& Sprites::Draw(const Sprite& sprite, glm::ivec2 pixels, bool isGrey) {
    Drawn& drawn = _drawn[{&sprite, pixels.x, pixels.y, isGrey}];
    if (drawn.sprite) return drawn.place;
    Pixels picture = sprite.File.empty() ? Resized(sprite.Picture, pixels) : _decoder.DrawSvg(know(sprite).svg, pixels);
    if (isGrey) turnGrey(picture);
    drawn = {&sprite, _sheets.Add(picture)};
    return drawn.place;
}

}
