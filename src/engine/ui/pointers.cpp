#include "pointers.hpp"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/core/application.hpp"
#include "engine/core/assign.hpp"
#include "engine/core/input.hpp"
#include "engine/core/world.hpp"
#include "interface.hpp"
#include "tremble.hpp"

namespace engine {

static constexpr double TrailSeconds = 0.09;
static constexpr float DoubleTapInches = 0.1f;
static constexpr double DoubleTapSeconds = 0.4;

using Handlers = std::vector<Ref<Component>>;

// Looks for handlers that accept, on this node and then upwards. Returns those of the first node that has any.
template <class Handler> static Handlers nearest(const Ref<Node>& from, const auto& isWilling) {
    Handlers found;
    for (const Node* node = from.Get(); node && found.empty(); node = node->Parent())
        for (const auto& component : node->Components())
            if (auto* handler = dynamic_cast<Handler*>(component.get()); handler && component->IsOn())
                Guard(typeid(*component), [&] {
                    if (std::invoke(isWilling, *handler)) found.push_back(component.get());
                });
    return found;
}
template <class Handler> static Handlers nearest(const Ref<Node>& from) {
    return nearest<Handler>(from, [](const Handler&) { return true; });
}

static bool isGone(const Ref<Component>& handler) { return !handler || !handler->IsOn(); }

template <class Handler, class Parameter>
static void notify(const Handlers& handlers, void (Handler::*what)(Parameter),
                   std::type_identity_t<Parameter> argument) {
    for (const Ref<Component>& each : handlers)
        if (!isGone(each)) Guard(typeid(*each), [&] { (dynamic_cast<Handler&>(*each).*what)(argument); });
}

static bool isAmong(const Handlers& some, const Handlers& others) {
    return std::ranges::find_first_of(some, others) != some.end();
}

Pointers::Pointers(const Input& input, const Interface& interface, const Screen& screen, World& world)
    : _input(input), _interface(interface), _screen(screen), _time(world.Clock()) {}

void Pointers::EarlyTick(float) {
    followHeight();
    followMouse();
    followFingers();
}

void Pointers::followHeight() {
    const glm::vec2 shift = _input.Shift();
    if (shift == glm::vec2(0)) return;
    for (auto& [id, track] : _tracks) {
        for (glm::vec2* place : {&track.Position, &track.Start, &track.DraggedTo}) *place += shift;
        for (auto& [time, place] : track.Trail) place += shift;
    }
}

void Pointers::followMouse() {
    Track& mouse = _tracks[Pointer::Mouse];
    move(mouse, _input.Mouse());
    if (_input.WasPressed(MouseButton::Left)) press(mouse);
    else if (mouse.Stage != Track::Hovering) hold(mouse);
    if (_input.WasReleased(MouseButton::Left)) release(mouse, Ending::Lifted);
    if (_input.Wheel() != 0)
        notify(nearest<WheelHandler>(mouse.Over, &WheelHandler::TakesWheel), &WheelHandler::OnScroll, _input.Wheel());
}

void Pointers::followFingers() {
    for (const Touch& touch : _input.Touches()) {
        Track& finger = _tracks[touch.Finger];
        finger.Id = touch.Finger;
        move(finger, touch.Position);
        if (touch.Now == Touch::Stage::Began) press(finger);
        else if (finger.Stage != Track::Hovering) hold(finger);
        if (touch.Now != Touch::Stage::Ended && touch.Now != Touch::Stage::Cancelled) continue;
        release(finger, touch.Now == Touch::Stage::Ended ? Ending::Lifted : Ending::Cancelled);
        notify(finger.Hovered, &HoverHandler::OnPointerExit, finger);
        _tracks.erase(touch.Finger);
    }
}

void Pointers::move(Track& track, glm::vec2 position) {
    track.Position = position;
    track.Trail.emplace_back(_time.Real, position);
    while (track.Trail.size() > 2 && track.Trail.front().first < _time.Real - TrailSeconds) track.Trail.pop_front();
    const auto [then, there] = track.Trail.front();
    track.Velocity = then < _time.Real ? (position - there) / float(_time.Real - then) : glm::vec2(0);
    for (Handlers* handlers : {&track.Hovered, &track.Pressed, &track.Dragged}) std::erase_if(*handlers, isGone);
    hover(track);
}

// This is needed even while the pointer rests, because things may move beneath it.
void Pointers::hover(Track& track) {
    const std::vector<Hit> hits = _interface.Under(track.Position);
    track.Over = hits.empty() ? nullptr : hits.front().Where;
    const Handlers hovered = nearest<HoverHandler>(track.Over);
    if (hovered == track.Hovered) return;
    notify(std::exchange(track.Hovered, hovered), &HoverHandler::OnPointerExit, track);
    notify(hovered, &HoverHandler::OnPointerEnter, track);
}

void Pointers::press(Track& track) {
    track.Stage = Track::Pressing;
    track.Start = track.DraggedTo = track.Position;
    track.PressedAt = _time.Real;
    track.Trail = {{_time.Real, track.Position}};
    track.Movement = track.Velocity = {0, 0};
    track.Under = {track.Over};
    for (const Hit& hit : _interface.Under(track.Position)) track.Under.push_back(hit.Where);
    const Handlers pressed = nearest<PressHandler>(track.Over);
    const bool isIgnored = isSecondTapOnSomethingNew(track, pressed);
    _lastPress = {_time.Real, track.Position, track.Under};
    if (isIgnored) return;
    OnAnyPress(track.Over);

    if (!nearest<DragHandler>(track.Over, &DragHandler::Catch).empty()) return;
    track.Pressed = unlessPressed(pressed);
    track.IsOverPressed = true;
    notify(track.Pressed, &PressHandler::OnPointerDown, track);
}

void Pointers::hold(Track& track) {
    if (track.Stage == Track::Sliding || (track.Stage == Track::Pressing && hasLeftItsPlace(track))) beginDrag(track);
    if (track.Stage == Track::Dragging && track.Position != track.DraggedTo) {
        track.Movement = track.Position - std::exchange(track.DraggedTo, track.Position);
        notify(track.Dragged, &DragHandler::OnDrag, track);
    }
    // A button that shrinks away under a finger at its edge counts as pressed; one that is covered by something does
    // not.
    const bool isUncovered = !track.Over || std::ranges::count(track.Under, track.Over) > 0;
    const bool isOver =
        (isUncovered && !hasLeftItsPlace(track)) || isAmong(track.Pressed, nearest<PressHandler>(track.Over));
    if (Assign(track.IsOverPressed, isOver)) notify(track.Pressed, &PressHandler::OnPointerSlid, isOver);
}

// If there is nothing to drag, the press goes on, however far the pointer moves.
void Pointers::beginDrag(Track& track) {
    const Ref<Node> origin = track.Under.front();
    if (nearest<DragHandler>(origin).empty()) return;
    const auto takesIt = [&](const DragHandler& handler) { return handler.TakesDrag(track.Position - track.Start); };
    const Handlers dragged = nearest<DragHandler>(origin, takesIt);
    if (!takeOver(track, dragged)) return release(track, Ending::Cancelled);
    track.Dragged = dragged;
    track.Stage = track.Dragged.empty() ? Track::Sliding : Track::Dragging;

    const auto nodeOf = [](const Handlers& all) { return all.empty() || !all[0] ? nullptr : &all[0]->Owner(); };
    if (nodeOf(track.Pressed) != nodeOf(track.Dragged))
        notify(std::exchange(track.Pressed, {}), &PressHandler::OnPointerUp, track);
    notify(track.Dragged, &DragHandler::OnBeginDrag, track);
}

// The hand that holds the device may rest on a list and slip a little. So the finger that was pressed last drags, and
// the other one only when that is gone. Returns false if this is the other one.
bool Pointers::takeOver(Track& track, const Handlers& dragged) {
    for (auto& [id, other] : _tracks) {
        if (!isAmong(dragged, other.Dragged)) continue;
        if (std::pair(other.PressedAt, id) > std::pair(track.PressedAt, track.Id)) return false;
        const Handlers pressed = other.Pressed;
        other.Velocity = {0, 0};
        release(other, Ending::Cancelled);
        if (pressed.empty() || !track.Pressed.empty()) continue;
        track.Pressed = pressed;
        notify(pressed, &PressHandler::OnPointerDown, track);
    }
    return true;
}

void Pointers::release(Track& track, Ending ending) {
    const bool isClick = track.Stage == Track::Pressing && track.IsOverPressed && ending == Ending::Lifted;
    track.Stage = Track::Hovering;
    const Handlers pressed = std::exchange(track.Pressed, {});
    notify(pressed, &PressHandler::OnPointerUp, track);
    if (isClick) notify(pressed, &PressHandler::OnPointerClick, track);
    notify(std::exchange(track.Dragged, {}), &DragHandler::OnEndDrag, track);
    if (ending == Ending::Lifted) return;
    // If another finger has taken its drag, it is still down. It clicks nothing any more, but may drag on from here.
    track.Stage = Track::Pressing;
    track.Start = track.DraggedTo = track.Position;
}

bool Pointers::hasLeftItsPlace(const Track& track) const {
    return glm::distance(track.Position, track.Start) > MaxTremble(_screen);
}

bool Pointers::isSecondTapOnSomethingNew(const Track& track, const Handlers& pressed) const {
    if (pressed.empty() || !_lastPress || _time.Real - _lastPress->Time > DoubleTapSeconds) return false;
    if (glm::distance(track.Position, _lastPress->Position) > DoubleTapInches * _screen.DpiOrThatOfAPhone())
        return false;
    const Node& node = pressed.front()->Owner();
    return std::ranges::none_of(_lastPress->Under, [&](const Ref<Node>& each) { return each && each->IsWithin(node); });
}

Handlers Pointers::unlessPressed(Handlers handlers) const {
    const auto holdsThem = [&](const auto& other) { return isAmong(handlers, other.second.Pressed); };
    return std::ranges::any_of(_tracks, holdsThem) ? Handlers() : handlers;
}

}
