/*
 * Paints two overlays for development, which the same key toggles though each keeps its own
 * _isShown. One projects the borders of the move area from the world to the screen. The other
 * draws the camera's path from the side, at positions that the zoom handler computes. Both build
 * their pictures from single straight lines.
 */
#include "outline.hpp"

#include <glm/geometric.hpp>

#include "engine/core/input.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/painter.hpp"
#include "foundation/dev_debug.hpp"
#include "move.hpp"
#include "zoom.hpp"

static bool isOverlayToggled(const engine::Input& input) {
    return IsDevelopmentBuild && input.WasPressed(engine::Key::F2);
}

static void paintLine(engine::Painter& painter, glm::vec2 from, glm::vec2 to, const engine::Colour& colour) {
    constexpr float HalfWidth = 3;
    // A line without length has no direction, and normalize would divide by zero.
    if (from == to) return;
    // At right angles to the line: from (0, 0) to (10, 0) this gives (0, 3), so the line is 6
    // wide.
    const glm::vec2 aside = glm::normalize(glm::vec2(from.y - to.y, to.x - from.x)) * HalfWidth;
    painter.Add(0, {.Corners = {from - aside, to - aside, to + aside, from + aside}, .Tint = colour});
}

void CameraMoveAreaOutline::Construct(const CameraMoveHandler& move, const engine::Camera& camera,
                                      const engine::Input& input) {
    _move = &move;
    _camera = &camera;
    _input = &input;
    CatchesPointer = false;
}

void CameraMoveAreaOutline::OnFrame(float) { _isShown ^= isOverlayToggled(*_input); }

void CameraMoveAreaOutline::Paint(engine::Painter& painter, glm::vec2) {
    // paintBorder relies on this check, as it uses the area without a test of its own.
    if (!_isShown || !_move->MoveArea()) return;
    paintBorder(painter, 0, {0, 0.3f, 1, 1});
    paintBorder(painter, _move->HardBorderOffset(), {1, 0, 0, 1});
}

// Draws each edge in short pieces, as a part of it may lie behind the camera.
void CameraMoveAreaOutline::paintBorder(engine::Painter& painter, float margin, const engine::Colour& colour) const {
    constexpr int Pieces = 32;
    const engine::Rect& rect = *engine::Rect::Of(Owner());
    const auto corners = _move->MoveArea()->Corners(margin);
    for (int edge = 0; edge < 4; ++edge)
        for (float piece = 0; piece < Pieces; ++piece) {
            const auto seenAt = [&](float share) {
                return _camera->ToScreen(glm::mix(corners[edge], corners[(edge + 1) % 4], share));
            };
            const auto start = seenAt(piece / Pieces), end = seenAt((piece + 1) / Pieces);
            // Leaves out a piece if either end has no place on the screen; the other pieces of the
            // edge still show.
            if (!start || !end) continue;
            const glm::vec2 from = rect.FromPixels(*start) - rect.LowerLeft();
            const glm::vec2 to = rect.FromPixels(*end) - rect.LowerLeft();
            paintLine(painter, from, to, colour);
        }
}

void CameraZoomGizmoDrawHandler::Construct(const CameraZoomHandler& zoom, const engine::Input& input) {
    _zoom = &zoom;
    _input = &input;
    CatchesPointer = false;
}

void CameraZoomGizmoDrawHandler::OnFrame(float) { _isShown ^= isOverlayToggled(*_input); }

void CameraZoomGizmoDrawHandler::Paint(engine::Painter& painter, glm::vec2 size) {
    if (!_isShown) return;
    constexpr int Segments = 100;
    const engine::Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, cyan{0, 1, 1, 1}, yellow{1, 1, 0, 1}, white{1};
    const CameraZoomHandler::Settings& settings = _zoom->GetSettings();
    const glm::vec2 target = size * 0.35f;
    // Puts the camera's position at zoom 2 at 0.6 of the shorter side from the target: 480 away if
    // the size is 1000 by 800.
    const float scale = 0.6f * std::min(size.x, size.y) / glm::length(_zoom->CalcualteCameraLocalPosition(2));
    const auto placeAt = [&](float zoom) {
        const glm::vec3 position = _zoom->CalcualteCameraLocalPosition(zoom);
        // The side view has z across and y upward, and drops x.
        return target + glm::vec2(position.z, position.y) * scale;
    };
    const auto paintPath = [&](float from, float to, const engine::Colour& colour, const engine::Colour& marks) {
        const float step = (to - from) / Segments;
        // Every tenth segment takes the colour of the marks. On the path from 0 to 1, that is one
        // mark per 0.1 of zoom.
        for (int segment = 0; segment < Segments; ++segment)
            paintLine(painter, placeAt(from + step * segment), placeAt(from + step * (segment + 1)),
                      segment % 10 == 0 ? marks : colour);
    };
    paintLine(painter, target, placeAt(_zoom->CurrentZoom()), white);
    // The order matters, as the paths overlap: with a top offset of 0.2, the stretch from 1 to 1.2
    // is painted cyan first and then red.
    paintPath(0, -1, cyan, cyan);
    paintPath(1, 2, cyan, cyan);
    paintPath(0, -settings.NormalizedHardBorderBottomOffset, red, red);
    paintPath(1, 1 + settings.NormalizedHardBorderTopOffset, red, red);
    paintPath(0, 1, green, red);
    paintLine(painter, target, target + settings.LookAtPositionOffset * scale, yellow);
}
