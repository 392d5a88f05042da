#include "runner.hpp"

#include <cmath>
#include <ctime>
#include <thread>

#include "display.hpp"
#include "engine/device_info.hpp"
#include "engine/input.hpp"
#include "engine/net/http.hpp"
#include "engine/world.hpp"

namespace engine {

static constexpr double MostLag = 0.25;  // seconds; what is lost beyond that is not played any more
static constexpr double MostLead = 0.5;

// Goes on while the machine sleeps, and nobody can set it.
static double deviceSeconds() {
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return now.tv_sec + now.tv_nsec / 1e9;
}

static void sleep(double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); }

Runner::Runner(World& world, std::string title, Window::Kind kind)
    : _world(world),
      _services(world.Root().Context()),
      _application(_services.Get<Application>()),
      _title(std::move(title)),
      _kind(kind) {
    if (kind == Window::Kind::Visible) display();
    _start = deviceSeconds();
}

Runner::~Runner() = default;

void Runner::Run() {
    while (!_application.IsQuitting()) Frame();
}

void Runner::Frame() {
    if (_kind == Window::Kind::Visible) keepTime();
    else hurry();

    if (_application.IsPaused()) _world.Clock().Real += World::FrameSeconds;
    else _world.Step(World::FrameSeconds);
}

// Draws when the frames have caught up with the clock; a machine that never gets there still shows something.
void Runner::keepTime() {
    Window& window = _display->GetWindow();
    const DeviceInfo& device = _services.Get<DeviceInfo>();
    const bool isTimeToDraw = lead() > -World::FrameSeconds || deviceSeconds() - _drawnAt > MostLag;
    _picturesDue = device.TargetFrameRate > 0 ? _picturesDue + device.TargetFrameRate * World::FrameSeconds : 1;
    if (isTimeToDraw && _picturesDue >= 1 && !_application.IsPaused()) {
        _picturesDue = std::fmod(_picturesDue, 1);
        _display->Draw();
        window.Show();
        _drawnAt = deviceSeconds();
    }
    sleep(lead());
    if (const double lag = -lead(); lag > MostLag) _world.Clock().Real += lag;
    window.AllowSleep(device.MaySleep);
    window.Report(_services.Get<Input>(), _application, _services.Get<Screen>());
}

// An answer is given the time that it would have in a window.
void Runner::hurry() {
    if (_services.Get<HttpClient>().IsBusy()) sleep(World::FrameSeconds);
    if (const double seconds = lead(); seconds > MostLead) {
        _start -= seconds;
        OnAhead(seconds);
    }
}

double Runner::lead() const { return _world.Clock().Real - (deviceSeconds() - _start); }

void Runner::MoveClock(double seconds) {
    _world.Clock().Real += seconds;
    _start -= seconds;
    OnAhead(seconds);
}

void Runner::Shot(const std::string& file) {
    display().Draw();
    SavePng(_display->GetWindow().Shot(), file);
}

Display& Runner::display() {
    if (!_display) _display = std::make_unique<Display>(_title, _kind, _services);
    return *_display;
}

}
