#pragma once
#include "engine/drawing/portrait.hpp"
#include "engine/driver/driver.hpp"
#include "film.hpp"
#include "window.hpp"

namespace engine {

class Display;
class HttpClient;

// Gives the world its frames. In a window they follow the clock; slow drawing skips pictures, and a game that nobody
// touches shows fewer. Without a window, frames come as fast as they can, and a picture is drawn only on request. A
// paused game gets no frames, but its real time goes on. Ctrl-C, the system's request to end, and the loss of the
// terminal or of the display are like closing the window. A minute without frames, as when the machine sleeps, counts
// as a pause.
class Runner : public Driver::Host, public Photographer {
public:
    Runner(World& world, std::string title, Window::Kind kind);
    ~Runner() override;

    // Raised when the game's real time jumps ahead of the device's clock. Passes the seconds of this jump.
    Event<double> OnAhead;

    void Run();  // until the game quits

    void Frame() override;
    void Shot(const std::string& file) override;
    void StartFilm(const std::string& folder, int framesInFile) override;
    void EndFilm() override;
    void Resize(glm::ivec2 size) override;
    void MoveClock(double seconds) override;
    Pixels Take(const Portrait& portrait, glm::ivec2 size) override;

private:
    void keepTime();
    void skip(double seconds);
    double picturesASecond() const;
    void hurry();
    double lead() const;  // seconds by which the game's real time is ahead of the device's clock
    Display& display();

    World& _world;
    Container& _services;
    Application& _application;
    const std::string _title;
    const Window::Kind _kind;
    std::unique_ptr<Display> _display;
    std::optional<Film> _film;
    double _start;  // by the device's clock
    double _drawnAt = 0;
    double _lastActivityAt = 0;  // when the player touched something or the camera moved last
    double _picturesDue = 0;     // grows with the frame rate that the game asks for; at 1 a picture is drawn
};

}
