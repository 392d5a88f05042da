#include "application.hpp"

namespace engine {

void Application::Pause(bool paused) {
    if (std::exchange(_isPaused, paused) != paused) OnPaused(paused);
}

void Application::Quit() { _isQuitting = true; }

}
