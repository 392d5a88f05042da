#include "sprites.hpp"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "engine/records/files.hpp"
#include "sprite_check.hpp"

namespace engine {

static std::string readIfThere(const std::string& file) { return std::filesystem::exists(file) ? ReadFile(file) : ""; }

// Reads the number of an attribute like  width="96".
static float numberIn(const std::string& svg, const std::string& attribute) {
    const std::size_t place = svg.find(attribute);
    return place == std::string::npos ? 0 : std::strtof(&svg[place + attribute.size()], nullptr);
}

static bool exists(const Sprite& sprite) { return !sprite.Svg.empty() || !sprite.Jpeg.empty(); }

static void turnGrey(Pixels& picture) {
    for (std::size_t i = 0; i < picture.Bytes.size(); i += 4) {
        std::uint8_t* pixel = &picture.Bytes[i];
        pixel[0] = pixel[1] = pixel[2] = (pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28) / 256;
    }
}

Sprites::Sprites(Sheets& sheets, PictureDecoder& decoder) : _sheets(sheets), _decoder(decoder) {
    _emptying = sheets.OnEmptied.Subscribe({this, &Sprites::forgetPlaces});
}

std::vector<std::string> Sprites::NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    for (const std::filesystem::path& file : SpriteFilesIn(folder))
        names.push_back(file.lexically_relative(folder).replace_extension());
    std::ranges::sort(names);
    return names;
}

// The list of frames names each with its width, height, and left, top, right and bottom border.
void Sprites::Load(const std::string& folder) {
    _folder = folder;
    _borders.clear();
    _sprites.clear();
    std::istringstream lines(readIfThere(folder + "/frames.txt"));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name;
        glm::vec2 size;
        glm::vec4 borders;
        if (words >> name >> size.x >> size.y >> borders.x >> borders.y >> borders.z >> borders.w)
            _borders[name] = borders;
    }
}

const Sprite* Sprites::Find(const std::string& name) {
    if (name.empty()) return nullptr;
    const auto [known, isNew] = _sprites.try_emplace(name);
    Sprite& sprite = known->second;
    if (isNew) {
        const std::string file = _folder + "/" + name + ".svg";
        sprite.Svg = readIfThere(file);
        if (sprite.Svg.find("<svg") == std::string::npos) sprite.Svg.clear();
        sprite.Size = {numberIn(sprite.Svg, " width=\""), numberIn(sprite.Svg, " height=\"")};
        if (const auto borders = _borders.find(name); borders != _borders.end()) sprite.Borders = borders->second;
        if (sprite.Jpeg = readIfThere(_folder + "/" + name + ".jpg"); !sprite.Jpeg.empty()) {
            const Pixels photo = _decoder.Decode(sprite.Jpeg);
            sprite.Size = {photo.Width, photo.Height};
        }
        if (!exists(sprite))
            LogError(std::filesystem::exists(file) ? file + ": this is no SVG" : "there is no sprite " + name + ".svg");
    }
    return exists(sprite) ? &sprite : nullptr;
}

const SheetPlace& Sprites::Draw(const Sprite& sprite, glm::ivec2 pixels, bool isGrey) {
    Drawn& drawn = _drawn[{&sprite, pixels.x, pixels.y, isGrey}];
    if (drawn.sprite) return drawn.place;
    Pixels picture = !sprite.Svg.empty()    ? _decoder.DrawSvg(sprite.Svg, pixels)
                     : !sprite.Jpeg.empty() ? Resized(_decoder.Decode(sprite.Jpeg), pixels)
                                            : Resized(sprite.Picture, pixels);
    if (isGrey) turnGrey(picture);
    drawn = {&sprite, _sheets.Add(picture)};
    return drawn.place;
}

}
