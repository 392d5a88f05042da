#pragma once
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>
#include <string>
#include <vector>

// Another program, whose output the test reads. It is killed when this ends.
class Program {
public:
    static constexpr auto Python = "/usr/bin/python3";  // the one that sees the system's packages

    explicit Program(std::vector<std::string> command) {
        std::vector<char*> arguments;
        for (std::string& word : command) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        int ends[2];
        if (pipe2(ends, O_CLOEXEC)) throw std::runtime_error("there is no pipe");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const int error = posix_spawnp(&_process, arguments[0], &actions, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        _output = ends[0];
        if (error) throw std::runtime_error(command[0] + " cannot be started");
    }
    Program(const Program&) = delete;
    ~Program() {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        close(_output);
    }

    pid_t Id() const { return _process; }
    std::string ReadLine() { return readUntil('\n'); }
    std::string ReadAll() { return readUntil('\0'); }  // and so waits for its end

private:
    std::string readUntil(char end) {
        std::string text;
        for (char letter; read(_output, &letter, 1) == 1 && letter != end;) text += letter;
        return text;
    }

    pid_t _process = 0;
    int _output = -1;
};
