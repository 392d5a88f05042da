#include "interface.hpp"

#include <algorithm>
#include <ranges>

#include "control.hpp"
#include "engine/core/application.hpp"
#include "graphic.hpp"
#include "painter.hpp"

namespace engine {

std::vector<Canvas*> Interface::canvases() const {
    std::vector<Canvas*> canvases;
    for (const Ref<Canvas>& canvas : _canvases)
        if (canvas && canvas->IsOn() && !Rect::Of(canvas->Owner())->Above()) canvases.push_back(canvas.Get());
    const auto order = [](const Canvas* canvas) {
        return std::pair(canvas->Place == Canvas::Places::Screen, canvas->SortOrder);
    };
    std::ranges::stable_sort(canvases, {}, order);
    return canvases;
}

void Interface::Paint(Painter& painter) {
    _layouts.Update();
    painter.Begin(_screen.Size);
    for (const Canvas* canvas : canvases()) {
        const glm::mat3 toPixels = canvas->ToPixels();
        painter.Sharpness = canvas->ScaleFactor();
        if (painter.Sharpness > 0) paint(painter, *Rect::Of(canvas->Owner()), toPixels, 1, {0, 0, _screen.Size});
    }
}

// The left, lower, right and upper edge, in pixels.
static glm::vec4 edgesOf(const glm::mat3& toPixels, glm::vec2 lowerLeft, glm::vec2 size) {
    const glm::vec2 middle = toPixels * glm::vec3(lowerLeft + size / 2.f, 1);
    const glm::vec2 reach =
        glm::abs(glm::vec2(toPixels[0]) * size.x / 2.f) + glm::abs(glm::vec2(toPixels[1]) * size.y / 2.f);
    return {middle - reach, middle + reach};
}

static bool touches(const glm::vec4& a, const glm::vec4& b) { return a.x < b.z && b.x < a.z && a.y < b.w && b.y < a.w; }

void Interface::paint(Painter& painter, const Rect& rect, const glm::mat3& toPixels, float opacity, glm::vec4 area) {
    const CanvasGroup* group = rect.Has.Group && rect.Has.Group->IsOn() ? rect.Has.Group.Get() : nullptr;
    if (group) opacity *= group->Alpha;
    if (opacity <= 0) return;
    const bool isMasked = rect.Has.Mask && rect.Has.Mask->IsOn();
    if (isMasked) {
        const glm::vec4 edges = edgesOf(toPixels, rect.LowerLeft(), rect.Size());
        if (!touches(area, edges)) return;
        area = {glm::max(glm::vec2(area), glm::vec2(edges)), std::min(area.z, edges.z), std::min(area.w, edges.w)};
        painter.EnterClipped(toPixels, 1, area);
    }
    const float sharpness = painter.Sharpness;
    if (dynamic_cast<const Block*>(rect.Has.Keeper.Get())) painter.Sharpness *= rect.Owner().Local().Scale.y;
    const bool wasGrey = std::exchange(painter.IsGrey, painter.IsGrey || (group && group->IsGrey));
    // Shadows, outlines and long texts reach beyond their rectangle.
    const glm::vec2 reach = rect.Size() + 100.f;
    if (!rect.Has.Graphics.empty() &&
        touches(area, edgesOf(toPixels, rect.LowerLeft() - reach, rect.Size() + 2.f * reach))) {
        glm::mat3 toCorner = toPixels;
        toCorner[2] = toPixels * glm::vec3(rect.LowerLeft(), 1);
        painter.Enter(toCorner, opacity);
        for (const Ref<Graphic>& graphic : rect.Has.Graphics)
            if (graphic && graphic->IsOn()) Guard(typeid(*graphic), [&] { graphic->Paint(painter, rect.Size()); });
        painter.Leave();
    }
    for (const auto& node : rect.Owner().Children())
        if (const Rect& child = *Rect::Of(*node); child.IsOn())
            paint(painter, child, toPixels * child.ToAbove(), opacity, area);
    if (isMasked) painter.Leave();
    painter.Sharpness = sharpness;
    painter.IsGrey = wasGrey;
}

std::vector<Hit> Interface::Under(glm::vec2 pixel) const {
    std::vector<Hit> hits;
    for (const Canvas* canvas : canvases() | std::views::reverse)
        if (const Rect& rect = *Rect::Of(canvas->Owner()); canvas->ScaleFactor() > 0)
            find(rect, rect.FromPixels(pixel), canvas->Layer, hits);
    if (World) World->Find(pixel, hits);
    return hits;
}

void Interface::find(const Rect& rect, glm::vec2 point, int layer, std::vector<Hit>& hits) {
    if (rect.Has.Group && rect.Has.Group->IsOn() && !rect.Has.Group->CatchesPointer) return;
    const bool isInside = rect.Contains(point);
    if (!isInside && rect.Has.Mask && rect.Has.Mask->IsOn()) return;
    for (const auto& node : rect.Owner().Children() | std::views::reverse)
        if (const Rect& child = *Rect::Of(*node); child.IsOn()) find(child, child.FromAbove(point), layer, hits);
    const auto catches = [](const Ref<Graphic>& graphic) {
        return graphic && graphic->IsOn() && graphic->CatchesPointer;
    };
    const Control* control = rect.Has.Control.Get();
    if (!isInside && !(control && rect.Contains(point, control->Reach))) return;
    if (rect.Has.Graphics.empty() ? control && control->IsOn() : std::ranges::any_of(rect.Has.Graphics, catches))
        hits.push_back({&rect.Owner(), layer});
}

}
