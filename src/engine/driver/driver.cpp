#include "driver.hpp"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <sstream>

#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "engine/core/world.hpp"
#include "engine/design/spelling.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/ui/interface.hpp"

namespace engine {

static constexpr double Frame = World::FrameSeconds;
static constexpr double TapTimeout = 5, UntilTimeout = 10;  // seconds
static constexpr double MaxDepth = 1000;
static constexpr int GestureFrames = 15;

// What follows the first word of a command.
class Driver::Words {
public:
    explicit Words(const std::string& line) : _line(line) {}

    bool IsEmpty() { return (_line >> std::ws).eof(); }
    std::string Word() {
        std::string word;
        if (!(_line >> std::quoted(word))) throw std::runtime_error("a word is missing");
        return word;
    }
    double Number() {
        double number = 0;
        if (!(_line >> number)) throw std::runtime_error("a number is missing");
        return number;
    }
    double NumberOr(double otherwise) { return IsEmpty() ? otherwise : Number(); }
    std::string Rest() {
        std::string rest;
        std::getline(_line >> std::ws, rest);
        return rest;
    }
    bool Skip(const std::string& beginning) {
        if (IsEmpty() || !_line.view().substr(_line.tellg()).starts_with(beginning)) return false;
        _line.ignore(beginning.size());
        return true;
    }

private:
    std::istringstream _line;
};

struct Driver::Command {
    std::string Name, Arguments, Meaning;
    void (*Do)(Driver&, Words&, std::string& answer);
};

const std::vector<Driver::Command>& Driver::commands() {
    using Answer = std::string&;
    static const std::vector<Command> all{
        {"tap", "NAME", "as soon as it can be reached", [](Driver& self, Words& words, Answer) { self.tap(words); }},
        {"drag", "NAME DX DY", "pixels to the right and down",
         [](Driver& self, Words& words, Answer) { self.drag(words); }},
        {"press", "NAME or KEY", "whatever covers it; once more moves the held mouse",
         [](Driver& self, Words& words, Answer) { self.hold(words.Word(), true); }},
        {"release", "NAME or KEY", "there", [](Driver& self, Words& words, Answer) { self.hold(words.Word(), false); }},
        {"touch", "NAME", "with a finger, whatever covers it; once more moves the finger",
         [](Driver& self, Words& words, Answer) { self.touch(words.Word(), true); }},
        {"lift", "NAME", "the finger, there",
         [](Driver& self, Words& words, Answer) { self.touch(words.Word(), false); }},
        {"wheel", "N", "notches upwards, where the mouse is",
         [](Driver& self, Words& words, Answer) { self.wheel(words); }},
        {"scroll", "NAME", "turns the wheel until the list around it shows it",
         [](Driver& self, Words& words, Answer) { self.scroll(words.Word()); }},
        {"pinch", "FACTOR", "above 1 the fingers spread",
         [](Driver& self, Words& words, Answer) { self.pinch(words); }},
        {"type", "TEXT", "",
         [](Driver& self, Words& words, Answer) {
             self._input.Type(words.Rest());
             self.pass(Frame);
         }},
        {"key", "KEY", "Escape, Enter, Left, A, 7, F1 ...",
         [](Driver& self, Words& words, Answer) { self.key(words); }},
        {"wait", "SECONDS", "", [](Driver& self, Words& words, Answer) { self.pass(words.Number()); }},
        {"until", "NAME shown|gone|text=TEXT [SECONDS]", "text~TEXT: a part of it; \"quotes\" around blanks",
         [](Driver& self, Words& words, Answer) { self.until(words); }},
        {"text", "NAME", "what its shown labels say",
         [](Driver& self, Words& words, Answer answer) {
             answer = self._onlooker.TextOf(self._onlooker.Find(words.Word()));
         }},
        {"where", "NAME", "X,Y of its middle",
         [](Driver& self, Words& words, Answer answer) {
             const glm::ivec2 pixel = glm::round(self.middleOf(words.Word()));
             answer = std::to_string(pixel.x) + "," + std::to_string(self._screen.Size.y - pixel.y);
         }},
        {"targets", "", "all that a tap reaches now: [X,Y PATH \"TEXT\"]...",
         [](Driver& self, Words&, Answer answer) { answer = self._onlooker.Targets(); }},
        {"tree", "[NAME [DEPTH]]", "what is switched off stands in brackets",
         [](Driver& self, Words& words, Answer answer) {
             const Node& node = words.IsEmpty() ? self._root : self._onlooker.Find(words.Word());
             answer = self._onlooker.TreeOf(node, int(std::clamp(words.NumberOr(MaxDepth), 0.0, MaxDepth)));
         }},
        {"shot", "FILE.png", "", [](Driver& self, Words& words, Answer) { self._host.Shot(words.Rest()); }},
        {"film", "FOLDER [N]|off", "saves each frame, drawn as in a window; N frames in one picture",
         [](Driver& self, Words& words, Answer) { self.film(words); }},
        {"resize", "WxH", "the window, in pixels", [](Driver& self, Words& words, Answer) { self.resize(words); }},
        {"clock", "SECONDS", "moves the time of the game and of its own server on; from 60 on like a sleep",
         [](Driver& self, Words& words, Answer answer) {
             self.clock(words);
             answer = std::to_string(std::lround(self._root.GetWorld().Clock().Real)) + " s since the start";
         }},
        {"network", "off|on", "as the device reports it",
         [](Driver& self, Words& words, Answer) {
             const bool isOn = words.Word() != "off";
             self._root.Context().Get<DeviceInfo>().HasNetworkTo = [isOn](const std::string& address) {
                 return isOn && HasNetworkTo(address);
             };
         }},
        {"minimise", "", "", [](Driver& self, Words&, Answer) { self._application.Pause(true); }},
        {"restore", "", "",
         [](Driver& self, Words&, Answer) {
             self._application.Pause(false);
             self.pass(Frame);
         }},
        {"close", "", "the window, in the middle of whatever goes on",
         [](Driver& self, Words&, Answer) { self.close(); }},
        {"quit", "", "after one more frame", [](Driver& self, Words&, Answer) {
             self.pass(Frame);
             self.close();
         }}};
    return all;
}

std::string Driver::Help() {
    std::ostringstream help;
    for (const Command& command : commands())
        help << "  " << std::left << std::setw(44) << command.Name + " " + command.Arguments << command.Meaning << '\n';
    help << "NAME is a node's name, a path like Shop/Row[2]/Buy, or a pixel X,Y from the upper left corner.\n";
    return help.str();
}

Driver::Driver(World& world, Host& host)
    : _host(host),
      _application(world.Root().Context().Get<Application>()),
      _input(world.Root().Context().Get<Input>()),
      _screen(world.Root().Context().Get<Screen>()),
      _root(world.Root()),
      _onlooker(world, world.Root().Context().Get<Interface>(), _screen) {}

bool Driver::Run(std::istream& script, std::ostream& answers) {
    bool isFine = true;
    for (std::string line; !_hasClosed && std::getline(script >> std::ws, line);) {
        if (line.starts_with('#')) continue;
        if (_application.IsQuitting()) {
            answers << "failed: " << line << ": the game has ended" << std::endl;
            return false;
        }
        std::string answer;
        try {
            answer = obey(line);
        } catch (const std::exception& error) {
            answer = "failed: " + line + ": " + error.what();
            isFine = false;
        }
        std::ranges::replace(answer, '\n', ' ');
        answers << answer << std::endl;
    }
    return isFine;
}

std::string Driver::obey(const std::string& line) {
    Words words(line);
    const std::string name = words.Word();
    std::vector<std::string> known;
    for (const Command& command : commands()) {
        known.push_back(command.Name);
        if (command.Name != name) continue;
        std::string answer = "ok";
        command.Do(*this, words, answer);
        return answer;
    }
    throw std::runtime_error(DescribeUnknown("command", name, known));
}

static std::optional<glm::vec2> pixelOf(const std::string& target, const Screen& screen) {
    glm::vec2 pixel;
    char comma = 0;
    if (!(std::istringstream(target) >> pixel.x >> comma >> pixel.y) || comma != ',') return {};
    return glm::vec2(pixel.x, screen.Size.y - pixel.y);
}

// The second half of a double tap does not press what has appeared meanwhile, and some buttons ignore early taps. So a
// named target is tapped as late as by a calm person, who waits no longer than a second. A pixel is tapped at once.
void Driver::tap(Words& words) {
    constexpr double doubleTapSeconds = 0.42, calmSeconds = 1;
    const std::string target = words.Word();
    glm::vec2 place = reach(target);
    const double& now = _root.GetWorld().Clock().Real;
    const double early = _tappedAt + doubleTapSeconds - now;
    const bool isNamed = !pixelOf(target, _screen);
    const bool isAnother = isNamed && std::exchange(_tapped, target) != target;
    if (isAnother && early > 0 && glm::distance(place, _input.Mouse()) < _screen.DpiOrThatOfAPhone() / 8) {
        pass(early);
        place = reach(target);
    }
    const double latest = now + calmSeconds;
    if (isNamed && _onlooker.IsTooEarlyAt(place)) {
        while (now < latest && _onlooker.IsTooEarlyAt(place)) pass(Frame);
        place = reach(target);
    }
    _tappedAt = now;
    _input.MoveMouse(place);
    pass(Frame);
    _input.SetButton(MouseButton::Left, true);
    pass(2 * Frame);
    _input.SetButton(MouseButton::Left, false);
    pass(Frame);
}

// Releases the button while the pointer still moves, as a thumb does.
void Driver::drag(Words& words) {
    const std::string target = words.Word();
    const glm::vec2 way{words.Number(), -words.Number()}, start = reach(target);
    _input.MoveMouse(start);
    pass(Frame);
    _input.SetButton(MouseButton::Left, true);
    pass(Frame);
    for (int step = 1; step <= GestureFrames; ++step) {
        _input.MoveMouse(start + way * float(step) / float(GestureFrames));
        pass(Frame);
    }
    _input.SetButton(MouseButton::Left, false);
    pass(Frame);
}

// A mouse that has not been moved yet is put into the middle of the screen first.
void Driver::wheel(Words& words) {
    if (_input.Mouse() == glm::vec2(0)) _input.MoveMouse(glm::vec2(_screen.Size) / 2.f);
    _input.TurnWheel(words.Number());
    pass(Frame);
}

// Each list moves by a different way for a notch. If one has gone too far, the next turns are smaller.
void Driver::scroll(const std::string& target) {
    const auto place = [&] { return _onlooker.MiddleOf(_onlooker.Find(target)); };
    double notches = 1;
    for (int direction = 0;;) {
        const Onlooker::WheelTurn turn = _onlooker.TurnTo(_onlooker.Find(target));
        if (turn.Direction == 0) return;
        if (turn.Direction == -direction) notches /= 2;
        direction = turn.Direction;

        const glm::vec2 start = place();
        _input.MoveMouse(_onlooker.Reach(turn.List));
        _input.TurnWheel(direction * notches);
        pass(2 * Frame);
        glm::vec2 now{-100};
        insist(TapTimeout, [&] {
            const glm::vec2 before = std::exchange(now, place());
            if (glm::distance(before, now) > 0.5f) throw std::runtime_error("it keeps moving");
        });
        if (glm::distance(start, now) < 1) throw std::runtime_error("its list does not scroll that far");
    }
}

void Driver::touch(const std::string& target, bool isDown) {
    const bool wasDown = std::exchange(_isTouching, isDown);
    const Touch::Stage held = wasDown ? Touch::Stage::Moved : Touch::Stage::Began;
    _input.MoveFinger(0, isDown ? held : Touch::Stage::Ended, middleOf(target));
    pass(Frame);
}

void Driver::pinch(Words& words) {
    const float factor = words.Number();
    if (factor <= 0) throw std::runtime_error("the factor must be above 0");
    const glm::vec2 middle = glm::vec2(_screen.Size) / 2.f;
    const float start = _screen.Size.x * 0.4f / std::max(factor, 1.f);
    const auto move = [&](Touch::Stage stage, float share) {
        const glm::vec2 aside{start * std::lerp(1.f, factor, share), 0};
        _input.MoveFinger(0, stage, middle - aside);
        _input.MoveFinger(1, stage, middle + aside);
        pass(Frame);
    };
    move(Touch::Stage::Began, 0);
    for (int step = 1; step <= GestureFrames; ++step) move(Touch::Stage::Moved, float(step) / GestureFrames);
    move(Touch::Stage::Ended, 1);
}

void Driver::film(Words& words) {
    constexpr double MaxFrames = 500;
    const std::string folder = words.Word();
    if (folder == "off") _host.EndFilm();
    else _host.StartFilm(folder, int(std::clamp(words.NumberOr(1), 1.0, MaxFrames)));
}

void Driver::resize(Words& words) {
    glm::ivec2 size;
    char times = 0;
    const bool isRead = bool(std::istringstream(words.Word()) >> size.x >> times >> size.y);
    if (!isRead || times != 'x' || size != glm::clamp(size, 100, 8192))
        throw std::runtime_error("a size like 540x960 is needed");
    _host.Resize(size);
    pass(2 * Frame);
}

// After a sleep, the game asks its server a few things and is covered until it has the answers. This waits for them.
void Driver::clock(Words& words) {
    constexpr int QuietFrames = 3, MaxFrames = 600;
    bool hasSlept = false;
    const Subscription pauses = _application.OnPaused.Subscribe([&](bool) { hasSlept = true; });
    _host.MoveClock(std::max(words.Number(), 0.0));
    pass(Frame);
    for (int frames = 0, quiet = 0; hasSlept && quiet < QuietFrames && frames < MaxFrames; ++frames) {
        quiet = _root.Context().Get<HttpClient>().IsBusy() ? 0 : quiet + 1;
        pass(Frame);
    }
}

void Driver::close() {
    _hasClosed = true;
    _application.Quit();
}

void Driver::key(Words& words) {
    const std::string name = words.Word();
    const auto key = KeyNamed(name);
    if (!key) throw std::runtime_error("there is no key " + name);
    _input.SetKey(*key, true);
    _input.SetKey(*key, false);
    pass(2 * Frame);
}

// If a visible node and a key have the same name, the node is meant.
void Driver::hold(const std::string& what, bool isDown) {
    if (const auto key = KeyNamed(what); key && !_onlooker.Sees(what)) {
        _input.SetKey(*key, isDown);
    } else {
        _input.MoveMouse(middleOf(what));
        pass(Frame);
        _input.SetButton(MouseButton::Left, isDown);
    }
    pass(Frame);
}

void Driver::until(Words& words) {
    const std::string path = words.Word();
    const bool isWhole = words.Skip("text="), isText = isWhole || words.Skip("text~");
    const std::string wanted = words.Word();
    if (!isText && wanted != "shown" && wanted != "gone") throw std::runtime_error("shown, gone or text=... is needed");

    insist(words.NumberOr(UntilTimeout), [&] {
        if (isText) {
            Node& node = _onlooker.Find(path);
            const std::string text = _onlooker.TextOf(node);
            if (text.empty() && !wanted.empty() && !_onlooker.IsShown(node))
                throw std::runtime_error("it is not shown");
            if (isWhole ? text != wanted : text.find(wanted) == text.npos)
                throw std::runtime_error("it says \"" + text + '"');
        } else if (wanted == "gone") {
            if (_onlooker.Sees(path)) throw std::runtime_error("it is still shown");
        } else if (const Node& node = _onlooker.Find(path); !_onlooker.IsShown(node)) {
            throw std::runtime_error(node.IsActive() ? "it is faded out or beside the screen" : "it is switched off");
        }
    });
}

glm::vec2 Driver::middleOf(const std::string& target) const {
    const auto pixel = pixelOf(target, _screen);
    return pixel ? *pixel : _onlooker.MiddleOf(_onlooker.Find(target));
}

// Something that slides in is tapped when it has nearly come to rest.
glm::vec2 Driver::reach(const std::string& target) {
    if (const auto pixel = pixelOf(target, _screen)) {
        if (*pixel != glm::clamp(*pixel, glm::vec2(0), glm::vec2(_screen.Size)))
            throw std::runtime_error("that is outside the window");
        return *pixel;
    }
    glm::vec2 point{-100};
    insist(TapTimeout, [&] {
        const glm::vec2 before = std::exchange(point, _onlooker.Reach(_onlooker.Find(target)));
        if (glm::distance(before, point) > 2) throw std::runtime_error("it does not keep still");
    });
    return point;
}

void Driver::pass(double seconds) {
    for (long frames = std::lround(seconds / Frame); frames > 0 && !_application.IsQuitting(); --frames) _host.Frame();
}

// Tries in every frame until it succeeds. When the time is up, the last error is thrown.
void Driver::insist(double seconds, const std::function<void()>& attempt) {
    for (; seconds > 0 && !_application.IsQuitting(); seconds -= Frame) {
        try {
            return attempt();
        } catch (const std::runtime_error&) {  // it may succeed in the next frame
        }
        _host.Frame();
    }
    attempt();
}

}
