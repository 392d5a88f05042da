#include "canvas.hpp"

#include <algorithm>
#include <cmath>

#include "engine/core/application.hpp"
#include "interface.hpp"
#include "orientation.hpp"

namespace engine {

static constexpr float MinBlockScale = 0.8f;

// On a large screen the sizes of a phone would look coarse. A small window on it keeps them, because small print needs
// its pixels.
static bool isLarge(const Screen& screen, const OrientationStateChecker& checker) {
    constexpr int MinPixels = 860;
    return checker.IsTabletSize() && std::min(screen.Size.x, screen.Size.y) >= MinPixels;
}

void Canvas::Construct(Interface& interface, Screen& screen, const OrientationStateChecker& checker) {
    _interface = &interface;
    _screen = &screen;
    _orientationChecker = &checker;
    std::erase(interface._canvases, nullptr);
    interface._canvases.push_back(this);
    Rect::In(Owner()).Has.Canvas = this;
    Keep(screen.OnResized.Subscribe({this, &Canvas::fit}));
    fit();
}

void Canvas::SetReference(glm::vec2 size, float match) {
    _ownMeasure = {size, match};
    fit();
}

Canvas::Measure Canvas::measure() const {
    if (_ownMeasure) return *_ownMeasure;
    const bool isUpright = _orientationChecker->CurrentOrientation() == Orientation::Portrait;
    if (isUpright) return {{1080, 1920}, 1};
    return isLarge(*_screen, *_orientationChecker) ? Measure{{2540, 1429}, 0} : Measure{{1920, 1080}, 0.66f};
}

float Canvas::ScaleFactor() const { return glm::length(glm::vec2(ToPixels()[0])); }

// The node of a canvas that covers the screen stands in its middle and is scaled by the factor. So the world
// coordinates of everything beneath it are pixels.
void Canvas::fit() {
    Rect& rect = Rect::In(Owner());
    if (Place == Places::World || rect.Above()) return;
    const auto [size, match] = measure();
    const glm::vec2 pixels(_screen->Size), shares = pixels / size;
    const float matched = std::pow(shares.x, 1 - match) * std::pow(shares.y, match);
    const float scale = std::min(matched, shares.x / MinBlockScale);  // a block fits even on the narrowest screen
    rect.SetSizeDelta(pixels / scale);
    Owner().Place({{pixels / 2.f, 0}, {}, {scale, scale, 1}});
}

glm::mat3 Canvas::ToPixels() const {
    const glm::mat4 place = Owner().ToWorld();
    if (Place == Places::Screen)
        return {place[0].x, place[0].y, 0, place[1].x, place[1].y, 0, place[3].x, place[3].y, 1};
    const auto seen = _interface->World ? _interface->World->ToScreen(place[3]) : std::nullopt;
    if (!seen) return glm::mat3(0);
    const float scale = seen->z * glm::length(glm::vec3(place[0]));
    return {scale, 0, 0, 0, scale, 0, seen->x, seen->y, 1};
}

CanvasGroup& CanvasGroup::In(Node& node) {
    CanvasGroup* group = node.Get<CanvasGroup>();
    return group ? *group : node.Add<CanvasGroup>();
}

void Block::Keep(Rect& rect, int axis) {
    const Rect* canvas = rect.Above();
    if (!canvas) return;
    const glm::vec2 room = canvas->Size();
    const bool isUpright = room.x <= room.y;
    const glm::vec2 page = isUpright ? glm::vec2(1080, 1920) : glm::vec2(2160, 1215);
    const float fitting = std::min(room.x / page.x, room.y / page.y);
    const float scale = std::clamp(fitting, isUpright ? MinBlockScale : 0, 1.f);
    const float unit = glm::length(glm::vec2(canvas->ToPixels()[1]));
    const float top = _screen->InsetTop / unit, bottom = _screen->InsetBottom / unit;
    if (axis == 0) rect.Resize(0, IsWide ? room.x / scale : page.x);
    else rect.Resize(1, (room.y - top - bottom) / scale);
    rect.SetAnchoredPosition({0, (bottom - top) / 2});
    Placement place = Owner().Local();
    place.Scale = {scale, scale, 1};
    Owner().Place(place);
}

}
