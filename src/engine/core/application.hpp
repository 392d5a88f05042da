#pragma once
#include <chrono>
#include <glm/vec2.hpp>

#include "event.hpp"

namespace engine {

// What the device tells about the program: it is shown, hidden or closed. Every world has one as a service. A listener
// that fails does not keep the others from being called.
class Application {
public:
    // Passes true when the game is hidden or minimised, and before it ends. Passes false when the game is shown again.
    // It never passes the same value twice in a row.
    Event<bool> OnPaused;
    Event<bool> OnFocused;  // whether this window gets the keyboard
    Event<> OnQuitting;     // raised once, while all services still exist

    void Pause(bool paused);
    // After the machine has slept with the game open: reports a pause, calls moveClock, and reports the end of the
    // pause.
    void WakeUp(const Callback<>& moveClock);
    // True during WakeUp. The pause was long then, so another device may have saved since.
    bool IsWakingUp() const { return _isWakingUp; }
    void Focus(bool focused);
    void Quit() { _isQuitting = true; }  // the current frame is finished first
    bool IsPaused() const { return _isPaused; }
    bool IsQuitting() const { return _isQuitting; }

    void Close();  // the world calls this before it ends
    // For how many seconds a call may still block. Everything that delays the closing game shares four seconds.
    double SecondsLeftToQuit() const;

private:
    using Clock = std::chrono::steady_clock;

    bool _isPaused = false;
    bool _isWakingUp = false;
    bool _isFocused = true;
    bool _isQuitting = false;
    std::optional<Clock::time_point> _closedAt;
};

// The area on which the game is shown, in pixels.
class Screen {
public:
    glm::ivec2 Size{540, 960};
    float Dpi = 0;       // pixels of an inch; 0 if the device does not tell
    float InsetTop = 0;  // pixels at the top that a camera or rounded corners cover
    float InsetBottom = 0;
    bool IsFull = false;  // the game sets this to change the window; the window sets it when the player has switched
    Event<> OnResized;

    float DpiOrThatOfAPhone() const { return Dpi > 0 ? Dpi : 200; }
};

}
