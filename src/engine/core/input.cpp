#include "input.hpp"

#include <algorithm>
#include <array>

#include "application.hpp"

namespace engine {

using Stage = Touch::Stage;

static bool hasLifted(const Touch& touch) { return touch.Now == Stage::Ended || touch.Now == Stage::Cancelled; }

void Input::MoveMouse(glm::vec2 position) {
    _reports.push_back([=, this] {
        if (!_hasClicked) _mouse = position;
        return _mouse == position;
    });
}

void Input::SetButton(MouseButton button, bool isDown) {
    _reports.push_back([=, this] {
        _hasClicked = true;
        return flip(switchOf(button), isDown);
    });
}

void Input::SetKey(Key key, bool isDown) {
    _reports.push_back([=, this] { return _typed.empty() && flip(switchOf(key), isDown); });
}

void Input::TurnWheel(float notches) {
    _reports.push_back([=, this] {
        _wheel += notches;
        return true;
    });
}

void Input::MoveFinger(int finger, Stage stage, glm::vec2 position) {
    _reports.push_back([=, this] { return moveFinger(finger, stage, position); });
}

void Input::Type(const std::string& text) {
    _reports.push_back([=, this] {
        _typed += text;
        return true;
    });
}

void Input::EarlyTick(float) {
    _changed.reset();
    _hasClicked = false;
    _wheel = 0;
    _typed.clear();
    std::erase_if(_touches, hasLifted);
    for (Touch& touch : _touches) touch = {touch.Finger, Stage::Rested, touch.Position};
    followHeight();

    while (!_reports.empty() && _reports.front()()) _reports.pop_front();
}

void Input::followHeight() {
    const int height = _screen.Size.y;
    _shift = {0, height - _height.value_or(height)};
    _height = height;
    _mouse += _shift;
    for (Touch& touch : _touches) touch.Position += _shift;
}

bool Input::flip(std::size_t which, bool isDown) {
    if (_held[which] == isDown) return true;
    if (_changed[which]) return false;
    _held[which] = isDown;
    _changed[which] = true;
    return true;
}

bool Input::moveFinger(int finger, Stage stage, glm::vec2 position) {
    const auto touch = std::ranges::find(_touches, finger, &Touch::Finger);
    if (touch == _touches.end()) {
        if (stage == Stage::Began) _touches.push_back({finger, stage, position});
        return true;
    }
    if (touch->Now == Stage::Began || hasLifted(*touch)) return false;
    *touch = {finger, stage == Stage::Began ? Stage::Moved : stage, position,
              touch->Movement + position - touch->Position};
    return true;
}

std::optional<Key> KeyNamed(const std::string& name) {
    static constexpr std::array Words{"Escape", "Enter", "Backspace", "Delete", "Tab",   "Space",   "Left", "Right",
                                      "Up",     "Down",  "Home",      "End",    "Shift", "Control", "Plus", "Minus"};
    static_assert(Words.size() == std::size_t(Key::A));
    for (int key = 0; key <= int(Key::F12); ++key) {
        const std::string own = key < int(Key::A)        ? Words[key]
                                : key < int(Key::Digit0) ? std::string(1, 'A' + key - int(Key::A))
                                : key < int(Key::F1)     ? std::to_string(key - int(Key::Digit0))
                                                         : "F" + std::to_string(key - int(Key::F1) + 1);
        if (own == name) return Key(key);
    }
    return {};
}

}
