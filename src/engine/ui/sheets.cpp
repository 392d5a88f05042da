#include "sheets.hpp"

#include <algorithm>

namespace engine {

static constexpr glm::ivec2 SharedSize{2048, 1024};  // pixels; every device supports this size
static constexpr int Large = 512 * 512;              // pixels; a larger picture gets a sheet of its own
// The sheets are emptied when they have more pixels than this, and more than so many screens. With a limit below what
// one screen shows at once, they would be emptied in every frame, and most pictures of models would never be seen.
static constexpr long Enough = 6l * SharedSize.x * SharedSize.y, EnoughScreens = 8;
static constexpr int Border = 1;  // transparent pixels around each picture, so that its neighbours never show

// A copy with a border around it, and with colours that are multiplied by the opacity.
static Pixels prepared(const Pixels& picture) {
    const int width = picture.Width + 2 * Border, height = picture.Height + 2 * Border;
    Pixels copy{width, height, std::vector<std::uint8_t>(std::size_t(width) * height * 4)};
    const std::uint8_t* from = picture.Bytes.data();
    for (int y = 0; y < picture.Height; ++y) {
        std::uint8_t* to = &copy.Bytes[(std::size_t(y + Border) * width + Border) * 4];
        for (int x = 0; x < picture.Width; ++x, from += 4, to += 4) {
            for (int i = 0; i < 3; ++i) to[i] = (from[i] * from[3] + 127) / 255;
            to[3] = from[3];
        }
    }
    return copy;
}

static bool isOpaque(const Pixels& picture) {
    for (std::size_t i = 3; i < picture.Bytes.size(); i += 4)
        if (picture.Bytes[i] < 255) return false;
    return true;
}

Sheets::Sheets() { begin(); }

// Begins a sheet with white pixels, which plain areas use.
void Sheets::begin() {
    _sizes = {SharedSize};
    _rows = {{0, 0, 4, 4}};
    _changes = {{0, {0, 0}, {4, 4, std::vector<std::uint8_t>(4 * 4 * 4, 255)}}};
}

SheetPlace Sheets::Add(const Pixels& picture) {
    Pixels copy = prepared(picture);
    const glm::ivec2 size(copy.Width, copy.Height);
    SheetPlace place{0, {picture.Width, picture.Height}};
    glm::ivec2 at(0);
    if (size.x * size.y > Large || std::max(size.x, size.y) > SharedSize.y) {
        place.Sheet = _sizes.size();
        _sizes.push_back(size);
    } else {
        Row& row = rowFor(size);
        place.Sheet = row.sheet;
        at = {row.end, row.top};
        row.end += size.x;
    }
    const glm::vec2 sheetSize = _sizes[place.Sheet];
    place.LowerLeft = glm::vec2(at.x + Border, at.y + size.y - Border) / sheetSize;
    place.UpperRight = glm::vec2(at.x + size.x - Border, at.y + Border) / sheetSize;
    place.IsOpaque = isOpaque(picture);
    _changes.push_back({place.Sheet, at, std::move(copy)});
    return place;
}

Sheets::Row& Sheets::rowFor(glm::ivec2 size) {
    const auto fits = [&](const Row& row) {
        return row.height >= size.y && row.height * 3 <= size.y * 4 + 12 && row.end + size.x <= SharedSize.x;
    };
    if (const auto row = std::ranges::find_if(_rows, fits); row != _rows.end()) return *row;
    const int height = (size.y + 7) / 8 * 8;  // letters of nearly the same height share a row
    const Row last = _rows.back();
    const int top = last.top + last.height;
    if (top + height <= SharedSize.y) return _rows.emplace_back(last.sheet, top, height, 0);
    _sizes.push_back(SharedSize);
    return _rows.emplace_back(int(_sizes.size()) - 1, 0, height, 0);
}

void Sheets::Tidy(glm::ivec2 screenSize) {
    long pixels = 0;
    for (const glm::ivec2 size : _sizes) pixels += long(size.x) * size.y;
    if (pixels <= std::max(Enough, EnoughScreens * screenSize.x * screenSize.y)) return;
    begin();
    OnEmptied();
}

}
