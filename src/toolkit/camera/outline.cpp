#include "outline.hpp"

#include <glm/geometric.hpp>

#include "engine/core/input.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/painter.hpp"
#include "move.hpp"

void CameraMoveAreaOutline::Construct(const CameraMoveHandler& move, const engine::Camera& camera,
                                      const engine::Input& input) {
    _move = &move;
    _camera = &camera;
    _input = &input;
    CatchesPointer = false;
}

void CameraMoveAreaOutline::OnFrame(float) {
#ifdef DEVELOPMENT
    _isShown ^= _input->WasPressed(engine::Key::F2);
#endif
}

void CameraMoveAreaOutline::Paint(engine::Painter& painter, glm::vec2) {
    if (!_isShown || !_move->MoveArea()) return;
    paintBorder(painter, 0, {0, 0.3f, 1, 1});
    paintBorder(painter, _move->HardBorderOffset(), {1, 0, 0, 1});
}

// In short pieces, for an edge may run on behind the camera.
void CameraMoveAreaOutline::paintBorder(engine::Painter& painter, float margin, const engine::Colour& colour) const {
    constexpr int Pieces = 32;
    constexpr float HalfWidth = 3;
    const engine::Rect& rect = *engine::Rect::Of(Owner());
    const auto corners = _move->MoveArea()->Corners(margin);
    for (int edge = 0; edge < 4; ++edge)
        for (float piece = 0; piece < Pieces; ++piece) {
            const auto seenAt = [&](float share) {
                return _camera->ToScreen(glm::mix(corners[edge], corners[(edge + 1) % 4], share));
            };
            const auto start = seenAt(piece / Pieces), end = seenAt((piece + 1) / Pieces);
            if (!start || !end) continue;
            const glm::vec2 from = rect.FromPixels(*start) - rect.LowerLeft();
            const glm::vec2 to = rect.FromPixels(*end) - rect.LowerLeft();
            const glm::vec2 aside = glm::normalize(glm::vec2(from.y - to.y, to.x - from.x)) * HalfWidth;
            painter.Add(0, {.Corners = {from - aside, to - aside, to + aside, from + aside}, .Tint = colour});
        }
}
