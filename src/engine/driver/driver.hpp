#pragma once
#include <iosfwd>

#include "onlooker.hpp"

namespace engine {

class Application;
class Input;

// Plays the game by written commands, and uses mouse, fingers and keys as a player does.
class Driver {
public:
    // Runs the game for the driver.
    class Host {
    public:
        virtual ~Host() = default;
        virtual void Frame() = 0;
        virtual void Shot(const std::string& file) = 0;
        virtual void StartFilm(const std::string& folder, int framesInFile) = 0;
        virtual void EndFilm() = 0;
        virtual void Resize(glm::ivec2 size) = 0;
        virtual void MoveClock(double seconds) = 0;
    };

    Driver(World& world, Host& host);
    static std::string Help();

    // Answers each command with one line, until the script ends or closes the game. False if a command has failed, or
    // if the game has ended earlier.
    bool Run(std::istream& script, std::ostream& answers);

private:
    class Words;
    struct Command;
    static const std::vector<Command>& commands();

    std::string obey(const std::string& line);
    void tap(Words& words);
    void drag(Words& words);
    void wheel(Words& words);
    void scroll(const std::string& target);
    void pinch(Words& words);
    void touch(const std::string& target, bool isDown);
    void film(Words& words);
    void resize(Words& words);
    void clock(Words& words);
    void close();
    void key(Words& words);
    void hold(const std::string& what, bool isDown);
    void until(Words& words);

    glm::vec2 middleOf(const std::string& target) const;
    glm::vec2 reach(const std::string& target);
    void pass(double seconds);
    void insist(double seconds, const std::function<void()>& attempt);

    Host& _host;
    Application& _application;
    Input& _input;
    const Screen& _screen;
    Node& _root;
    Onlooker _onlooker;
    std::string _tapped;    // the name of the last target
    double _tappedAt = -1;  // on the real clock
    bool _hasClosed = false;
    bool _isTouching = false;
};

}
