#include "input_handler.hpp"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/ui/interface.hpp"
#include "engine/ui/tremble.hpp"
#include "layout/screen_positions.hpp"

using engine::MouseButton;
using Stage = engine::Touch::Stage;

void InputHandler::Tick(float seconds) {
    // A tap lasts at least one frame; a very slow frame must not make it too long for a tap.
    constexpr float longestFrame = 0.1f;
    _mouse += _input.Shift();
    _pointer += _input.Shift();
    if (_press) _press->Start += _input.Shift();
    if (_pinch) _pinch->Middle += _input.Shift();
    const bool isMouseDown = _press && _press->Button;
    if (isMouseDown &&
        (_press->Seconds += std::min(seconds, longestFrame)) >= _settings.SinglePointerMaximalSelectionTime)
        _press->Tapped = {};
    _now += seconds;
    const std::vector<engine::Touch> fingers = playingFingers();
    if (fingers.size() != 2 || fingers.back().Now == Stage::Began) _pinch.reset();
    // What the mouse has pressed does not go on with a finger, nor the other way round.
    if (_press && _press->Button.has_value() != fingers.empty()) {
        _press.reset();
        Dragging = false;
    }
    if (fingers.empty()) followMouse();
    else followFingers(fingers);
    followWheel(seconds);
    if (!_pinch && _scrollingCountdown <= 0) Zooming = false;
}

// The hand that holds the device may rest on the screen, and some desktops take fingers for a gesture of their own
// without telling that they are gone. So a finger that has stayed in its place for long counts no more once another one
// or the mouse presses. It counts again when it moves.
std::vector<engine::Touch> InputHandler::playingFingers() {
    if (pressedButton()) _pressedAt = _now;
    std::vector<engine::Touch> fingers = _input.Touches();
    for (const engine::Touch& finger : fingers) {
        Stay& stay = _stays.try_emplace(finger.Finger, finger.Position, -engine::LongStay).first->second;
        stay.Place += _input.Shift();
        if (finger.Now == Stage::Began) _pressedAt = _now;
        if (finger.Now == Stage::Began || glm::distance(stay.Place, finger.Position) > engine::MaxTremble(_screen))
            stay = {finger.Position, _now};
    }
    std::erase_if(fingers, [&](const engine::Touch& finger) {
        return _pressedAt - _stays.at(finger.Finger).Since >= engine::LongStay;
    });
    return fingers;
}

std::optional<MouseButton> InputHandler::pressedButton() const {
    for (const MouseButton button : {_settings.SelectionMouseButton, _settings.CameraDragMouseButton})
        if (_input.WasPressed(button)) return button;
    return {};
}

void InputHandler::followMouse() {
    if (std::exchange(_mouse, _input.Mouse()) != _mouse) move(_mouse);
    if (const auto button = pressedButton()) return press(_mouse, button);
    if (_press && !(_press->Button && _input.IsHeld(*_press->Button))) release();
}

void InputHandler::followFingers(const std::vector<engine::Touch>& touches) {
    const engine::Touch& first = touches.front();
    if (touches.size() > 1) {
        _press.reset();
        Dragging = false;
        if (touches.size() == 2) pinch(first.Position, touches[1].Position);
    } else if (first.Now == Stage::Began) {
        press(first.Position);
    } else if (!_press) {  // the second finger of a pinch was lifted, and the first one may begin to drag
        point(first.Position);
        _press = Press{first.Position, !isOverUI(first.Position), {}};
    } else {
        move(first.Position);
        if (first.Now == Stage::Cancelled) _press->Tapped = {};
        if (first.Now == Stage::Cancelled || first.Now == Stage::Ended) release();
    }
}

void InputHandler::followWheel(float seconds) {
    _scrollingCountdown -= seconds;
    const float notches = _input.Wheel() != 0 && !isOverUI(_input.Mouse()) ? _input.Wheel() : 0;
    const float wheel = notches / 10 + std::exchange(_buttonZoom, 0) + _steadyZoom;
    if (wheel == 0) return;
    _scrollingCountdown = _settings.ScollingCancelTime;
    Zooming = true;
    // The zoom is split into small steps, as the camera refuses a large one that leads far beyond its borders.
    const int steps = std::ceil(std::abs(wheel) * 10);
    for (int step = 0; step < steps; ++step) WheelTurned(wheel / steps);
}

void InputHandler::point(glm::vec2 place) {
    _pointer = place;
    _positions.AddPosition(KeyOf(ScreenPositionKey::SinglePointerPosition), place);
}

void InputHandler::press(glm::vec2 place, std::optional<MouseButton> button) {
    const bool selects = !button || button == _settings.SelectionMouseButton;
    const bool drags = !button || button == _settings.CameraDragMouseButton;
    point(place);
    Dragging = false;
    _press = Press{place, drags && !isOverUI(place), selects ? tappableAt(place) : nullptr};
    _press->Button = button;
    if (selects) SelectionPointerDown(place);
}

void InputHandler::move(glm::vec2 place) {
    const glm::vec2 former = _pointer;
    point(place);
    if (!_press || place == former) return;
    _press->Distance += glm::distance(former, place);
    const bool hasLeftItsPlace = _press->Button ? _press->Distance > _settings.SinglePointerMaximalSelectionDistance
                                                : glm::distance(_press->Start, place) > engine::MaxTremble(_screen);
    if (hasLeftItsPlace) _press->Tapped = {};
    if (!Dragging) checkDrag(place);
    if (Dragging) Dragged(former, place);
}

// A finger that may still tap drags nothing, so that the ground does not tremble with it.
void InputHandler::checkDrag(glm::vec2 place) {
    if (!_press->MayDrag || (!_press->Button && _press->Tapped)) return;
    const bool isOnStrip = isOverSwipeStrip(_press->Start);
    const float threshold = _press->Button ? _settings.DragThreshold : _settings.OneFingerTouchToSwipeThreshold;
    const glm::vec2 way = glm::abs(place - _press->Start);
    if (glm::length(way) < (isOnStrip ? _settings.SwipeThreshold : threshold)) return;
    _press->MayDrag = !isOnStrip || way.y > way.x;
    Dragging = _press->MayDrag;
}

void InputHandler::release() {
    if (!_press) return;
    engine::Node* const tapped = std::exchange(_press, {})->Tapped.Get();
    Dragging = false;
    if (tapped && tapped == tappableAt(_pointer)) ObjectSelected(tapped);
}

void InputHandler::pinch(glm::vec2 first, glm::vec2 second) {
    const float distance = glm::distance(first, second);
    const glm::vec2 middle = (first + second) / 2.f;
    if (!_pinch) _pinch = Pinch{distance, middle, !isOverUI(second)};
    const float closed = _pinch->Distance - distance;
    if (!_pinch->IsOnWorld || (!Zooming && std::abs(closed) < _settings.TwoFingersTouchToPinchThreshold)) return;
    _pinch->Distance = distance;
    Zooming = true;
    Pinched(closed, std::exchange(_pinch->Middle, middle), middle);
}

bool InputHandler::isOverUI(glm::vec2 place) const {
    return std::ranges::any_of(_interface.Under(place),
                               [&](const engine::Hit& hit) { return _settings.UILayerMask >> hit.Layer & 1; });
}

bool InputHandler::isOverSwipeStrip(glm::vec2 place) const {
    return std::ranges::any_of(_interface.Under(place),
                               [&](const engine::Hit& hit) { return hit.Layer == _settings.SwipeLayer; });
}

engine::Node* InputHandler::tappableAt(glm::vec2 place) const {
    std::vector<engine::Hit> hits = _interface.Under(place);
    std::erase_if(hits, [&](const engine::Hit& hit) { return hit.Layer == _settings.SwipeLayer; });
    return hits.empty() || isOverUI(place) ? nullptr : hits.front().Where;
}
