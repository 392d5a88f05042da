#pragma once
#include <deque>
#include <glm/vec2.hpp>
#include <set>
#include <string>

#include "container.hpp"
#include "describe.hpp"

namespace engine {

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
    // Reported by the window, by the driver and by tests. A button or key changes at most once a frame; what comes
    // sooner waits for the next one.
    void MoveMouse(glm::vec2 position);
    void SetButton(MouseButton button, bool isDown);
    void SetKey(Key key, bool isDown);
    void TurnWheel(float notches);  // up is positive
    void MoveFinger(int finger, Touch::Stage stage, glm::vec2 position);
    void Type(const std::string& text);

    glm::vec2 Mouse() const;
    bool IsHeld(MouseButton button) const;
    bool WasPressed(MouseButton button) const;  // in this frame
    bool WasReleased(MouseButton button) const;
    bool IsHeld(Key key) const;
    bool WasPressed(Key key) const;
    bool WasReleased(Key key) const;
    float Wheel() const;
    const std::vector<Touch>& Touches() const;
    const std::string& Typed() const;

private:
    void EarlyTick(float seconds) override;
    int Order() const override { return -1000; }  // before everybody who asks
};

}
