#pragma once
#include <bitset>
#include <deque>
#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "container.hpp"
#include "describe.hpp"

namespace engine {

class Screen;

enum class MouseButton { Left, Right, Middle };
enum class Key {
    // clang-format off
    Escape, Enter, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, Shift, Control, Plus, Minus,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12
    // clang-format on
};
BOOST_DESCRIBE_ENUM(MouseButton, Left, Right, Middle)

struct Touch {
    enum class Stage { Began, Moved, Rested, Ended, Cancelled };
    int Finger = 0;
    Stage Now = Stage::Began;
    glm::vec2 Position{0};
    glm::vec2 Movement{0};  // since the last frame
};

// What fingers, mouse and keys do, as it stands in this frame. Places are pixels from the lower left corner.
class Input : public Hooks {
public:
    explicit Input(const Screen& screen) : _screen(screen) {}

    // Reported by the window, the driver and tests. A button or key changes at most once a frame; a second change waits
    // for the next frame.
    void MoveMouse(glm::vec2 position);
    void SetButton(MouseButton button, bool isDown);
    void SetKey(Key key, bool isDown);
    void TurnWheel(float notches);  // up is positive
    void MoveFinger(int finger, Touch::Stage stage, glm::vec2 position);
    void Type(const std::string& text);

    glm::vec2 Mouse() const { return _mouse; }
    bool IsHeld(MouseButton button) const { return _held[switchOf(button)]; }
    bool WasPressed(MouseButton button) const { return IsHeld(button) && _changed[switchOf(button)]; }  // in this frame
    bool WasReleased(MouseButton button) const { return !IsHeld(button) && _changed[switchOf(button)]; }
    bool IsHeld(Key key) const { return _held[switchOf(key)]; }
    bool WasPressed(Key key) const { return IsHeld(key) && _changed[switchOf(key)]; }
    bool WasReleased(Key key) const { return !IsHeld(key) && _changed[switchOf(key)]; }
    float Wheel() const { return _wheel; }                          // notches in this frame
    const std::vector<Touch>& Touches() const { return _touches; }  // the oldest first
    const std::string& Typed() const { return _typed; }             // in this frame, after its keys
    // When the window gets another height, all places move by the difference in that frame, though no pointer has
    // moved. Whoever remembers a place adds this to it.
    glm::vec2 Shift() const { return _shift; }

private:
    static constexpr std::size_t Buttons = 3, Switches = Buttons + std::size_t(Key::F12) + 1;
    static std::size_t switchOf(MouseButton button) { return std::size_t(button); }
    static std::size_t switchOf(Key key) { return Buttons + std::size_t(key); }

    void EarlyTick(float seconds) override;
    int Order() const override { return -1000; }  // before every reader of the input
    void followHeight();
    bool flip(std::size_t which, bool isDown);
    bool moveFinger(int finger, Touch::Stage stage, glm::vec2 position);

    // Changes that have not taken effect yet, the oldest first. Each returns false if it has to wait for the next
    // frame.
    std::deque<std::function<bool()>> _reports;
    const Screen& _screen;
    std::optional<int> _height;  // the screen's height in the last frame
    glm::vec2 _shift{0};
    glm::vec2 _mouse{0};
    std::bitset<Switches> _held, _changed;
    // A button of the mouse has changed in this frame, so the mouse stays in that place until the next one.
    bool _hasClicked = false;
    float _wheel = 0;
    std::vector<Touch> _touches;
    std::string _typed;
};

std::optional<Key> KeyNamed(const std::string& name);  // "Escape", "A", "7", "F1"

}
