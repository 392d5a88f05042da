#include "application.hpp"

#include <limits>

#include "assign.hpp"

namespace engine {

void Application::Pause(bool paused) {
    if (Assign(_isPaused, paused)) OnPaused(paused);
}

void Application::WakeUp(const Callback<>& moveClock) {
    if (_isPaused) return moveClock();
    _isWakingUp = true;
    Pause(true);
    moveClock();
    Pause(false);
    _isWakingUp = false;
}

void Application::Focus(bool focused) {
    if (Assign(_isFocused, focused)) OnFocused(focused);
}

void Application::Close() {
    _isQuitting = true;
    _closedAt = Clock::now();
    Pause(true);
    OnQuitting();
}

double Application::SecondsLeftToQuit() const {
    if (!_closedAt) return std::numeric_limits<double>::infinity();
    const std::chrono::duration<double> passed = Clock::now() - *_closedAt;
    return std::max(0.0, 4 - passed.count());
}

}
