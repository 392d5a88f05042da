#pragma once
#include <chrono>
#include <glm/vec2.hpp>

#include "event.hpp"

namespace engine {

// The program as its device sees it: shown, hidden, left. Every world has one as a service. An error of a listener ends
// only that one.
class Application {
public:
    Event<bool> OnPaused;   // hidden or minimised, and back; always in turns, and once more before the end
    Event<bool> OnFocused;  // the keyboard speaks to this window, or to another one
    Event<> OnQuitting;     // once, while everything is still there

    void Pause(bool paused);
    // The machine has slept with the game open: a pause that began at the last frame, and its end. Between the two
    // notifications the caller moves the clock on.
    void WakeUp(const Callback<>& moveClock);
    bool IsWakingUp() const { return _isWakingUp; }  // that pause is long past: another device may have saved since
    void Focus(bool focused);
    void Quit() { _isQuitting = true; }  // the frame is finished first
    bool IsPaused() const { return _isPaused; }
    bool IsFocused() const { return _isFocused; }
    bool IsQuitting() const { return _isQuitting; }

    void Close();  // the world does so before it ends
    // For how many seconds a call may still block. All that hold up the closing game share four of them.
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
    float Dpi = 200;     // a phone's, also for the window on a desktop
    float InsetTop = 0;  // covered by a camera or rounded corners
    float InsetBottom = 0;
    bool IsFull = false;  // the game sets it and the window follows, and so the other way round
    Event<> OnResized;
};

}
