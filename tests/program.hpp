/*
 * Starts a child process with pipes at its standard input and output, and talks to it line by
 * line. Output that has been read but not yet asked for stays in a buffer between calls. End or
 * Kill finishes the process and collects its status. Reading is still possible afterwards, as the
 * output pipe stays open until the destructor.
 */
#pragma once
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

// Runs another program. A test can write to its input and read its output. The program is killed when this object is
// destroyed.
class Program {
public:
    static constexpr auto Python = "/usr/bin/python3";  // the system's Python, which can use the system's packages

    // Takes the words by value because the argument list points into them. Without an error file,
    // the child writes its errors to where this program does.
    explicit Program(std::vector<std::string> command, const std::string& errorFile = "") {
        std::vector<char*> arguments;
        for (std::string& word : command) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        int input[2], output[2];
        // The child keeps just the copies made by dup2. If other children inherited the writing
        // end, closing it in End would not end this child's input.
        if (pipe2(input, O_CLOEXEC) || pipe2(output, O_CLOEXEC)) throw std::runtime_error("there are no pipes");
        // Writing to a program that has ended then makes WriteLine return false instead of killing
        // the tests.
        signal(SIGPIPE, SIG_IGN);

        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
        if (!errorFile.empty())
            posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, errorFile.c_str(), O_WRONLY | O_CREAT, 0600);
        const int error = posix_spawnp(&_process, arguments[0], &actions, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        // The child's ends must be closed here, or reading would never meet the end of the output.
        close(input[0]);
        close(output[1]);
        _input = input[1];
        _output = output[0];
        if (error) throw std::runtime_error(command[0] + " cannot be started");
    }
    Program(const Program&) = delete;
    ~Program() {
        Kill();
        close(_output);
    }

    pid_t Id() const { return _process; }  // 0 after End or Kill
    bool WriteLine(const std::string& line) { return write(_input, (line + '\n').data(), line.size() + 1) > 0; }
    std::string ReadLine() { return readUntil('\n'); }
    std::string ReadAll() { return readUntil('\0'); }  // waits until the program has ended
    bool HasSaidAll() const { return _hasSaidAll; }

    // A death by signal gives 128 plus its number, as in a shell: 137 after SIGKILL.
    int End() {  // closes the program's input, waits for its end, and returns its exit status
        if (!_process) throw std::logic_error("the program has been ended already");
        close(std::exchange(_input, -1));
        int status = 0;
        waitpid(std::exchange(_process, 0), &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    }
    void Kill() {
        if (!_process) return;
        kill(_process, SIGKILL);
        End();
    }

private:
    // Returns the text before the end character and keeps the rest. From "a\nb", ReadLine gives
    // "a", then "b" once the output ends. ReadAll looks for a zero character, which plain text
    // does not contain, and so reads to the end.
    std::string readUntil(char end) {
        std::size_t length = 0;
        while ((length = _unread.find(end)) == std::string::npos) {
            char part[4096];
            const ssize_t count = read(_output, part, sizeof part);
            if (count <= 0) {
                _hasSaidAll = true;
                return std::exchange(_unread, "");
            }
            _unread.append(part, count);
        }
        const std::string text = _unread.substr(0, length);
        _unread.erase(0, length + 1);
        return text;
    }

    pid_t _process = 0;
    int _input = -1, _output = -1;
    std::string _unread;
    bool _hasSaidAll = false;
};
