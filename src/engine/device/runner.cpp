#include "runner.hpp"

#include <fcntl.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <ctime>
#include <thread>

#include "display.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/core/input.hpp"
#include "engine/core/world.hpp"
#include "engine/net/http.hpp"
#include "engine/net/socket_io.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/ui/picture.hpp"

namespace engine {

static constexpr double MaxLag = 0.25;  // seconds that the game may lag behind the clock; a longer lag is skipped whole
static constexpr double MaxLead = 0.5;  // seconds that the game may be ahead of the clock before OnAhead is raised
static constexpr double ShortestSleep = 60;  // seconds without a frame that count as a pause of the game

static volatile std::sig_atomic_t isAskedToEnd = false;

static int emptyFile = -1;

// Signals end the game after the current frame. They also end a script that is read from the standard input: a wait for
// its next line is interrupted, and one that begins just after the signal finds an empty file. A second signal ends the
// program at once.
static void listenForTheEnd() {
    if (emptyFile < 0) emptyFile = ::open("/dev/null", O_RDONLY | O_CLOEXEC);
    struct sigaction action{};
    action.sa_handler = [](int) {
        isAskedToEnd = true;
        dup2(emptyFile, STDIN_FILENO);
    };
    action.sa_flags = SA_RESETHAND;
    for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);

    // A closing terminal may send SIGHUP twice, and writing to a closed pipe would end the program. nohup is respected.
    action.sa_flags = 0;
    if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN) sigaction(SIGHUP, &action, nullptr);
    std::signal(SIGPIPE, SIG_IGN);
}

// Seconds on a clock that goes on while the machine sleeps and that nobody can set.
static double deviceSeconds() {
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return now.tv_sec + now.tv_nsec / 1e9;
}

static void sleep(double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); }

Runner::Runner(World& world, std::string title, const std::string& icon, Window::Kind kind)
    : _world(world),
      _services(world.Root().Context()),
      _application(_services.Get<Application>()),
      _title(std::move(title)),
      _kind(kind) {
    if (kind == Window::Kind::Visible) {
        Window& window = display().GetWindow();
        window.ShareWithDesktop(_services.Get<Clipboard>());
        if (const Sprite* drawing = _services.Get<Sprites>().Find(icon))
            window.SetIcon(_services.Get<PictureDecoder>().DrawSvg(drawing->Svg, Window::IconSize));
        Screen& screen = _services.Get<Screen>();
        if (screen.Dpi == 0) screen.Dpi = window.Dpi();
        screen.Size = window.Size();
        screen.OnResized();
    }
    listenForTheEnd();
    _start = _lastActivityAt = deviceSeconds();
}

Runner::~Runner() = default;

void Runner::Run() {
    while (!_application.IsQuitting()) Frame();
}

void Runner::Frame() {
    try {
        if (_kind != Window::Kind::Visible) hurry();
        else if (_display) keepTime();
    } catch (const DisplayLost& error) {
        LogError(error.what());
        _display.release();  // never deleted: closing its window would need the lost display
        _application.Quit();
    }
    if (isAskedToEnd) _application.Quit();

    if (_application.IsPaused()) _world.Clock().Real += World::FrameSeconds;
    else _world.Step(World::FrameSeconds);
}

double Runner::picturesASecond() const {
    constexpr double RestAfter = 2, AtRest = 30;
    const DeviceInfo& device = _services.Get<DeviceInfo>();
    const bool isAtRest = device.SlowsDownWhenIdle && deviceSeconds() - _lastActivityAt > RestAfter;
    const double max = isAtRest ? AtRest : 1 / World::FrameSeconds;
    const double wanted = device.TargetFrameRate;
    return wanted > 0 ? std::min(wanted, max) : max;
}

// Draws when the frames have caught up with the clock. A machine that is too slow for that still draws every MaxLag
// seconds.
void Runner::keepTime() {
    Window& window = _display->GetWindow();
    const bool isTimeToDraw = lead() > -World::FrameSeconds || deviceSeconds() - _drawnAt > MaxLag;
    _picturesDue += picturesASecond() * World::FrameSeconds;
    if (isTimeToDraw && _picturesDue >= 1 && !_application.IsPaused()) {
        _picturesDue = std::fmod(_picturesDue, 1);
        _display->Draw();
        if (_film) _film->Add(window.Shot());
        window.Show();
        _drawnAt = deviceSeconds();
        if (_display->HasCameraMoved()) _lastActivityAt = _drawnAt;
    }
    sleep(lead());
    if (const double lag = -lead(); lag > MaxLag) skip(lag);
    window.AllowSleep(_services.Get<DeviceInfo>().MaySleep);
    if (window.Report(_services.Get<Input>(), _application, _services.Get<Screen>())) _lastActivityAt = deviceSeconds();
}

void Runner::skip(double seconds) {
    const auto moveClock = [&] { _world.Clock().Real += seconds; };
    if (seconds < ShortestSleep) moveClock();
    else _application.WakeUp(moveClock);
}

// Plays as fast as possible, but at real speed while an answer is awaited, so that timeouts fit.
void Runner::hurry() {
    const bool isWaiting = _services.Get<HttpClient>().IsBusy() || _services.Get<SocketIo>().IsBusy() ||
                           _services.Get<Pictures>().IsBusy();
    if (isWaiting) sleep(World::FrameSeconds);
    if (const double seconds = lead(); seconds > MaxLead) {
        _start -= seconds;
        OnAhead(seconds);
    }
    if (_film && !_application.IsPaused()) {
        display().Draw();
        _film->Add(_display->GetWindow().Shot());
    }
}

double Runner::lead() const { return _world.Clock().Real - (deviceSeconds() - _start); }

void Runner::MoveClock(double seconds) {
    _start -= seconds;
    OnAhead(seconds);  // before skip(), because a game that wakes up asks its server for the time
    skip(seconds);
}

void Runner::Shot(const std::string& file) {
    display().Draw();
    SavePng(_display->GetWindow().Shot(), file);
}

// Until its end, the world is drawn as in a window, with all that is kept from one picture to the next.
void Runner::StartFilm(const std::string& folder, int framesInFile) {
    EndFilm();
    _film.emplace(folder, framesInFile);
    if (_kind == Window::Kind::Visible) return;
    display().Use(_services.Get<QualityChooser>().AsInWindow());
    for (std::size_t i = 0; i < QualityChooser::PicturesToJudge; ++i) _display->Draw();  // it gets to know the device
}

void Runner::EndFilm() {
    if (!_film) return;
    std::optional<Film> end = std::exchange(_film, std::nullopt);
    if (_kind != Window::Kind::Visible) display().Use(_services.Get<QualityChooser>());
    end->Finish();
}

Pixels Runner::Take(const Portrait& portrait, glm::ivec2 size) { return display().TakePortrait(portrait, size); }

void Runner::Resize(glm::ivec2 size) {
    if (_display) _display->GetWindow().Resize(size);
    if (_kind == Window::Kind::Visible) return;  // a visible window reports its new size itself
    Screen& screen = _services.Get<Screen>();
    screen.Size = size;
    screen.OnResized();
}

Display& Runner::display() {
    if (!_display) _display = std::make_unique<Display>(_title, _kind, _services);
    return *_display;
}

}
