#include "image.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "painter.hpp"

namespace engine {

struct Image::Area {
    glm::vec2 Min, Max;
};

// An upright part of the picture: its rectangle on the canvas, and the one on its sheet.
struct Image::Piece {
    int Sheet = 0;
    glm::vec2 Min{0}, Max{0};
    glm::vec2 SheetLeast{0}, SheetGreatest{0};

    glm::vec2 ToSheet(glm::vec2 place) const {
        return SheetLeast + (SheetGreatest - SheetLeast) * (place - Min) / (Max - Min);
    }
};

const Sprite* Image::shown() const { return _sprites->Find(Instead.Name.empty() ? Sprite.Name : Instead.Name); }
bool Image::isGrey(const Painter& painter) const { return (IsGrey || painter.IsGrey) && Instead.Name.empty(); }

SpriteName Image::Variant(const std::string& ending) const {
    return {_sprites->IsFrame(Sprite.Name + ending) ? Sprite.Name + ending : ""};
}

glm::vec2 Image::PreferredSize(float) {
    const engine::Sprite* sprite = shown();
    return sprite ? sprite->Size : glm::vec2(0);
}

void Image::Paint(Painter& painter, glm::vec2 size) {
    const Area all{painter.Snap({0, 0}), painter.Snap(size)};
    const engine::Sprite* sprite = shown();
    if (!sprite) add(painter, all, {0, all.Min, all.Max});
    else if (sprite->Borders != glm::vec4(0)) paintFrame(painter, all, *sprite);
    else if (TextureOffset != glm::vec2(0) || TextureScale != glm::vec2(1)) paintWindow(painter, all, *sprite);
    else paintPicture(painter, all, *sprite);
}

static glm::ivec2 wholePixels(glm::vec2 size) { return glm::max(glm::ivec2(glm::round(size)), 1); }

void Image::paintFrame(Painter& painter, const Area& all, const engine::Sprite& frame) const {
    const glm::vec2 size = all.Max - all.Min;
    const glm::vec2 minBorders{frame.Borders.x + frame.Borders.z, frame.Borders.y + frame.Borders.w};
    float scale = 1;
    if (MadeFor.x > 0) scale = size.x / MadeFor.x;
    if (MadeFor.y > 0) scale = size.y / MadeFor.y;
    for (int axis = 0; axis < 2; ++axis)
        if (minBorders[axis] > 0) scale = std::min(scale, size[axis] / minBorders[axis]);

    const float sharpness = painter.Sharpness;
    const SheetPlace& place = _sprites->Draw(frame, wholePixels(frame.Size * scale * sharpness), isGrey(painter));
    const glm::vec4 borders = glm::round(frame.Borders * scale * sharpness);  // pixels

    const glm::vec2 texel = (place.UpperRight - place.LowerLeft) / glm::vec2(place.Size);
    const glm::vec2 first = glm::vec2(borders.x, borders.w) / sharpness,
                    last = glm::vec2(borders.z, borders.y) / sharpness;
    glm::vec2 end = all.Max;
    if (FillFrom == FillSide::Left && Fill < 1) end.x = all.Min.x + std::max(size.x * Fill, first.x + last.x);
    const glm::vec2 edges[4] = {all.Min, all.Min + first, end - last, end};
    const glm::vec2 onSheet[4] = {place.LowerLeft, place.LowerLeft + glm::vec2(borders.x, borders.w) * texel,
                                  place.UpperRight - glm::vec2(borders.z, borders.y) * texel, place.UpperRight};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            add(painter, all,
                {place.Sheet,
                 {edges[x].x, edges[y].y},
                 {edges[x + 1].x, edges[y + 1].y},
                 {onSheet[x].x, onSheet[y].y},
                 {onSheet[x + 1].x, onSheet[y + 1].y}});
    if (place.IsOpaque && Fill == 1) painter.Cover(all.Min, all.Max, Tint);
}

void Image::paintPicture(Painter& painter, const Area& all, const engine::Sprite& picture) const {
    const glm::vec2 size = all.Max - all.Min;
    glm::vec2 shown = size;
    if (Fit == PictureFit::Kept) shown = picture.Size * std::min(size.x / picture.Size.x, size.y / picture.Size.y);
    if (Fit == PictureFit::Tiled) shown = MadeFor.x > 0 ? MadeFor : picture.Size;
    const SheetPlace& place = _sprites->Draw(picture, wholePixels(shown * painter.Sharpness), isGrey(painter));
    shown = glm::vec2(place.Size) / painter.Sharpness;
    const auto pieceAt = [&](glm::vec2 lowerLeft) -> Piece {
        return {place.Sheet, lowerLeft, lowerLeft + shown, place.LowerLeft, place.UpperRight};
    };
    if (Fit == PictureFit::Tiled) {
        for (float top = all.Max.y; top > all.Min.y; top -= shown.y)
            for (float left = all.Min.x; left < all.Max.x; left += shown.x)
                add(painter, all, pieceAt({left, top - shown.y}));
    } else {
        const Piece whole = pieceAt(painter.Snap(all.Min + (size - shown) / 2.f));
        add(painter, {whole.Min, whole.Max}, whole);
    }
}

void Image::paintWindow(Painter& painter, const Area& all, const engine::Sprite& picture) const {
    const glm::vec2 size = all.Max - all.Min;
    if (size.x <= 0 || size.y <= 0 || TextureScale.x <= 0 || TextureScale.y <= 0) return;
    const glm::vec2 whole = size / TextureScale;
    const SheetPlace& place = _sprites->Draw(picture, wholePixels(whole * painter.Sharpness), isGrey(painter));
    const glm::vec2 first = all.Min - glm::fract(TextureOffset) * whole;
    for (float bottom = first.y; bottom < all.Max.y; bottom += whole.y)
        for (float left = first.x; left < all.Max.x; left += whole.x) {
            const glm::vec2 corner{left, bottom};
            add(painter, all, {place.Sheet, corner, corner + whole, place.LowerLeft, place.UpperRight});
        }
}

// Adds the part of the piece that is within the filled share of the area.
void Image::add(Painter& painter, const Area& all, const Piece& piece) const {
    if (FillFrom == FillSide::Round && Fill < 1) return addRound(painter, piece);
    auto [min, max] = all;
    const glm::vec2 hidden = (max - min) * (1 - Fill);
    if (FillFrom == FillSide::Left) max.x -= hidden.x;
    if (FillFrom == FillSide::Right) min.x += hidden.x;
    if (FillFrom == FillSide::Bottom) max.y -= hidden.y;
    if (FillFrom == FillSide::Top) min.y += hidden.y;
    min = glm::max(min, piece.Min);
    max = glm::min(max, piece.Max);
    if (min.x >= max.x || min.y >= max.y) return;

    PaintedQuad quad{{min, {max.x, min.y}, max, {min.x, max.y}}, {}, Tint, LowerTint};
    for (int i = 0; i < 4; ++i) quad.Sheet[i] = piece.ToSheet(quad.Corners[i]);
    painter.Add(piece.Sheet, quad);
}

// Adds triangles around the middle, one for each eighth of the circle.
void Image::addRound(Painter& painter, const Piece& piece) const {
    const glm::vec2 middle = (piece.Min + piece.Max) / 2.f, reach = piece.Max - middle;
    const auto onEdge = [&](float share) {
        const float angle = share * 2 * std::numbers::pi_v<float>;
        const glm::vec2 direction{std::sin(angle), std::cos(angle)};
        return middle + reach * direction / std::max(std::abs(direction.x), std::abs(direction.y));
    };
    for (float from = 0; from < Fill; from += 1 / 8.f) {
        PaintedQuad quad{{middle, onEdge(from), onEdge(std::min(from + 1 / 8.f, Fill)), middle}, {}, Tint};
        for (int i = 0; i < 4; ++i) quad.Sheet[i] = piece.ToSheet(quad.Corners[i]);
        painter.Add(piece.Sheet, quad);
    }
}

}
