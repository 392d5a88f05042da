#include "painter.hpp"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "sheets.hpp"

namespace engine {

static constexpr float LeastVisible = 1 / 256.f;  // share of a pixel below which nothing is visible

static glm::vec2 minOf(const glm::vec4& area) { return {area.x, area.y}; }
static glm::vec2 greatestOf(const glm::vec4& area) { return {area.z, area.w}; }

static glm::vec4 common(const glm::vec4& a, const glm::vec4& b) {
    return {glm::max(minOf(a), minOf(b)), glm::min(greatestOf(a), greatestOf(b))};
}

static bool contains(const glm::vec4& outer, const glm::vec4& inner) { return common(outer, inner) == inner; }

static glm::ivec4 wholePixelsIn(const glm::vec4& area) {
    constexpr float Inexact = 0.01f;
    return {glm::ceil(minOf(area) - Inexact), glm::floor(greatestOf(area) + Inexact)};
}

static bool isUpright(const glm::mat3& matrix) {
    return std::abs(matrix[0][1]) < LeastVisible / 1000 && std::abs(matrix[1][0]) < LeastVisible / 1000;
}

static std::uint32_t pack(Colour colour, float opacity) {
    colour = glm::clamp(colour, 0.f, 1.f);
    const float alpha = colour.a * opacity;
    const glm::vec4 bytes = glm::vec4(glm::vec3(colour) * alpha, alpha) * 255.f + 0.5f;
    return std::uint32_t(bytes.r) | std::uint32_t(bytes.g) << 8 | std::uint32_t(bytes.b) << 16 |
           std::uint32_t(bytes.a) << 24;
}

static std::uint32_t blend(std::uint32_t from, std::uint32_t to, float share) {
    if (from == to) return from;
    std::uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8)
        mixed |= std::uint32_t(glm::mix(float(from >> shift & 255), float(to >> shift & 255), share) + 0.5f) << shift;
    return mixed;
}

// Moves an edge of the quad inwards to the limit.
static void cut(Painter::Corner& outer, const Painter::Corner& inner, int axis, float limit) {
    const float share = (limit - outer.Place[axis]) / (inner.Place[axis] - outer.Place[axis]);
    outer = {glm::mix(outer.Place, inner.Place, share), glm::mix(outer.Sheet, inner.Sheet, share),
             blend(outer.Tint, inner.Tint, share)};
    outer.Place[axis] = limit;
}

// Pairs of corners that are opposite along each axis.
static constexpr int Pairs[2][2][2] = {{{0, 1}, {3, 2}}, {{0, 3}, {1, 2}}};

static void clip(Painter::Corner* corners, const glm::vec4& area) {
    for (int axis = 0; axis < 2; ++axis)
        for (const auto& [one, other] : Pairs[axis]) {
            Painter::Corner& low = corners[corners[one].Place[axis] < corners[other].Place[axis] ? one : other];
            Painter::Corner& high = corners[&low == &corners[one] ? other : one];
            if (low.Place[axis] < area[axis]) cut(low, high, axis, area[axis]);
            if (high.Place[axis] > area[axis + 2]) cut(high, low, axis, area[axis + 2]);
        }
}

void Painter::Begin(glm::vec2 screen) {
    _levels = {{glm::mat3(1), 1, {0, 0, screen}}};
    _corners.clear();
    _batches.clear();
    _seenWorld = glm::round(_levels.front().clip);
}

void Painter::Enter(const glm::mat3& toPixels, float opacity) {
    const Level& outer = _levels.back();
    _levels.push_back({toPixels, outer.opacity * opacity, outer.clip});
}

void Painter::EnterClipped(const glm::mat3& toPixels, float opacity, const glm::vec4& area) {
    Enter(toPixels, opacity);
    _levels.back().clip = common(_levels.back().clip, area);
}

void Painter::Leave() { _levels.pop_back(); }

// Whether things are neither turned nor growing.
bool Painter::isAtRest() const {
    const glm::mat3& toPixels = _levels.back().toPixels;
    const glm::vec2 scale(toPixels[0][0], toPixels[1][1]);
    return isUpright(toPixels) && glm::all(glm::lessThan(glm::abs(scale - Sharpness), glm::vec2(1e-4f)));
}

glm::vec2 Painter::Snap(glm::vec2 place) const {
    if (!isAtRest()) return place;
    const glm::mat3& toPixels = _levels.back().toPixels;
    const glm::vec2 scale(toPixels[0][0], toPixels[1][1]);
    const glm::vec2 origin = toPixels[2];
    return (glm::round(place * scale + origin) - origin) / scale;
}

void Painter::Add(int sheet, const PaintedQuad& quad) {
    const Level& level = _levels.back();
    Corner corners[4];
    glm::vec4 area{glm::vec2(1e9f), glm::vec2(-1e9f)};
    const std::uint32_t tint = pack(quad.Tint, level.opacity);
    const std::uint32_t lowerTint = quad.LowerTint ? pack(*quad.LowerTint, level.opacity) : tint;
    for (int i = 0; i < 4; ++i) {
        const glm::vec2 place = level.toPixels * glm::vec3(quad.Corners[i], 1);
        corners[i] = {place, quad.Sheet[i], i < 2 ? lowerTint : tint};
        area = {glm::min(minOf(area), place), glm::max(greatestOf(area), place)};
    }
    const glm::vec4 seen = common(area, level.clip);
    if (seen.z - seen.x < LeastVisible || seen.w - seen.y < LeastVisible || !(tint | lowerTint)) return;

    const bool isOpaque = sheet == 0 && quad.Sheet[0] == quad.Sheet[2] && (tint & lowerTint) >> 24 == 255;
    const bool isSquare =
        isUpright(level.toPixels) && quad.Corners[0].y == quad.Corners[1].y && quad.Corners[0].x == quad.Corners[3].x;
    if (isOpaque && isSquare) {
        const glm::ivec4 covered = wholePixelsIn(seen);
        cover(covered);
        // This hides everything that was painted before, so that is dropped.
        if (glm::vec4(covered) == _levels.front().clip) {
            _corners.clear();
            _batches.clear();
        }
    }
    if (contains(level.clip, area)) {
        batch(sheet, area);
    } else if (isSquare) {
        clip(corners, level.clip);
        batch(sheet, seen);
    } else {
        _batches.push_back({sheet, level.clip, _corners.size() / 4});
    }
    _corners.insert(_corners.end(), corners, corners + 4);
    ++_batches.back().Count;
}

void Painter::Cover(glm::vec2 lowerLeft, glm::vec2 upperRight, const Colour& tint) {
    const Level& level = _levels.back();
    // The smooth edge of a picture that is not at rest may lie between two pixels.
    if (!isAtRest() || pack(tint, level.opacity) >> 24 < 255) return;
    const glm::vec2 from = level.toPixels * glm::vec3(lowerLeft, 1), to = level.toPixels * glm::vec3(upperRight, 1);
    cover(wholePixelsIn(common({from, to}, level.clip)));
}

// Moves an edge of the seen world inwards if the area reaches it, and fills the whole width or height.
void Painter::cover(const glm::ivec4& area) {
    glm::ivec4& seen = _seenWorld;
    for (int axis = 0; axis < 2; ++axis) {
        const int across = 1 - axis;
        if (area[across] > seen[across] || area[across + 2] < seen[across + 2]) continue;
        if (area[axis] <= seen[axis]) seen[axis] = std::max(seen[axis], area[axis + 2]);
        else if (area[axis + 2] >= seen[axis + 2]) seen[axis + 2] = std::min(seen[axis + 2], area[axis]);
    }
}

void Painter::Add(const SheetPlace& picture, glm::vec2 lowerLeft, const Colour& tint) {
    const glm::vec2 upperRight = lowerLeft + glm::vec2(picture.Size) / Sharpness;
    const auto& [sheet, size, from, to, _] = picture;
    Add(sheet, {{lowerLeft, {upperRight.x, lowerLeft.y}, upperRight, {lowerLeft.x, upperRight.y}},
                {from, {to.x, from.y}, to, {from.x, to.y}},
                tint});
}

// Continues the last batch if its clipping leaves the whole visible area of the quad. Otherwise begins a new one.
void Painter::batch(int sheet, const glm::vec4& seen) {
    if (!_batches.empty() && _batches.back().Sheet == sheet && contains(_batches.back().Clip, seen)) return;
    _batches.push_back({sheet, _levels.front().clip, _corners.size() / 4});
}

}
