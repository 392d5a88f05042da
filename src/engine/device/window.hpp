#pragma once
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/core/application.hpp"
#include "engine/core/pixels.hpp"

namespace engine {

class Clipboard;
class Input;

// Any call of a visible window may throw this. After it, the window must not even be closed.
struct DisplayLost : std::runtime_error {
    DisplayLost() : std::runtime_error("the connection to the display is lost") {}
    // Throws again if it was thrown before. For callers that catch all errors and would go on drawing.
    static void ThrowAgain();
};

// The window of the game with its OpenGL ES 3.0 context; without a display it only lives in memory.
class Window {
public:
    enum class Kind { Visible, InMemory };
    // A visible one is no larger than the desktop.
    Window(const std::string& title, glm::ivec2 size, Kind kind);
    ~Window();

    static constexpr glm::ivec2 ChoosesSize{0, 0};  // a size that suits the desktop

    glm::ivec2 Size() const;
    float Dpi() const;  // pixels of an inch; 0 if the desktop tells nothing credible
    void Resize(glm::ivec2 size);
    // Reports what has happened since the last call. False if nothing has.
    bool Report(Input& input, Application& application, Screen& screen);
    void Show();          // puts the drawn frame on the screen
    Pixels Shot() const;  // a picture of the drawn frame
    void AllowSleep(bool isAllowed);
    void ShareWithDesktop(Clipboard& clipboard);
    static constexpr glm::ivec2 IconSize{128, 128};  // large enough for any taskbar, which makes it smaller
    void SetIcon(const Pixels& icon);

private:
    struct Handles;
    std::unique_ptr<Handles> _handles;
};

void SavePng(const Pixels& picture, const std::string& file);

}
