#pragma once
#include <glm/vec2.hpp>

#include "event.hpp"

namespace engine {

// The program as its device sees it: shown, hidden, left.
class Application {
public:
    Event<bool> OnPaused;   // hidden or minimised, and back; always in turns
    Event<bool> OnFocused;  // the keyboard speaks to this window, or to another one
    Event<> OnQuitting;     // once, while everything is still there

    bool IsPaused() const { return _isPaused; }
    bool IsQuitting() const { return _isQuitting; }
    void Pause(bool paused);
    void Quit();  // the frame is finished first

private:
    bool _isPaused = false;
    bool _isQuitting = false;
};

// The area on which the game is shown, in pixels.
class Screen {
public:
    glm::ivec2 Size{540, 960};
    float Dpi = 200;     // a phone's, also for the window on a desktop
    float InsetTop = 0;  // covered by a camera or rounded corners
    float InsetBottom = 0;
    Event<> OnResized;
};

}
