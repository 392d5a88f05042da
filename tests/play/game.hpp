#pragma once
#include <gmock/gmock.h>

#include <filesystem>

#include "program.hpp"
#include "scratch.hpp"

// The real program, without a display, on a machine of its own: all that it keeps lies in that folder. The test fails
// if a command does, or if an error reaches the engine's boundary.
class Game {
public:
    enum class Player { Seasoned, New };  // only a new one meets the tutorials
    explicit Game(const Scratch& machine, const std::vector<std::string>& options = {},
                  Player player = Player::Seasoned, const std::string& locale = "C");  // C: in English
    ~Game();

    void Play(const std::string& script);         // a command a line
    std::string Ask(const std::string& command);  // whatever the answer is
    void TapTwice(const std::string& node);       // in the same place, once it has come to rest
    void Send(const std::string& command) {
        _program.WriteLine(command);
    }  // and does not wait for it: the last before a Kill

    int End() { return _program.End(); }  // as a closed window does; gives the exit status
    void Kill() { _program.Kill(); }      // as a dead battery does
    void Signal(int signal) { kill(_program.Id(), signal); }
    std::string Log() const { return engine::ReadFile(_log); }

    bool MayCatchErrors = false;

private:
    std::filesystem::path _log;
    Program _program;
};
