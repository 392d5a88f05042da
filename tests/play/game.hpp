#pragma once
#include <gmock/gmock.h>

#include <filesystem>

#include "program.hpp"
#include "scratch.hpp"

// The real program, without a display. It stores everything in the folder `machine`. The test fails if a command fails,
// or if the engine catches an error that the game has not handled.
class Game {
public:
    enum class Player { Seasoned, New };  // only a new player gets the tutorials
    explicit Game(const Scratch& machine, const std::vector<std::string>& options = {},
                  Player player = Player::Seasoned, const std::string& locale = "C");  // C: the game is in English
    ~Game();

    void Play(const std::string& script);         // one command per line
    std::string Ask(const std::string& command);  // returns the answer, even if the command has failed
    struct Target {
        std::string At, Path, Text;  // At: the pixel "X,Y"
    };
    std::vector<Target> Targets();           // everything that a tap reaches now
    void TapTwice(const std::string& node);  // waits until the node does not move, and taps twice on the same pixel
    // Sends a command without reading its answer, so the next Ask would get the wrong one. For use before Kill.
    void Send(const std::string& command) { _program.WriteLine(command); }

    int End() { return _program.End(); }  // closes the window; returns the exit status
    void Kill() { _program.Kill(); }      // ends the program at once, as if the battery were empty
    void Signal(int signal) { kill(_program.Id(), signal); }
    std::string Log() const { return engine::ReadFile(_log); }

    bool MayCatchErrors = false;

private:
    std::filesystem::path _log;
    Program _program;
};
