#include "game.hpp"

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <sstream>
#include <utility>

namespace fs = std::filesystem;

Game::Game(const Scratch& machine, const std::vector<std::string>& options, Player player) {
    std::vector<std::string> words{fs::canonical("/proc/self/exe").replace_filename("kingdom"), "--headless",
                                   "--script", "-"};
    words.insert(words.end(), options.begin(), options.end());
    if (player == Player::Seasoned) words.push_back("--no-tutorial");
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    std::string logName = machine / "log-XXXXXX";
    const int log = mkostemp(logName.data(), O_CLOEXEC);
    _log = logName;
    int commands[2], answers[2];
    if (pipe2(commands, O_CLOEXEC) || pipe2(answers, O_CLOEXEC)) throw std::runtime_error("no pipes");
    signal(SIGPIPE, SIG_IGN);

    _process = fork();
    if (_process == 0) {
        dup2(commands[0], STDIN_FILENO), dup2(answers[1], STDOUT_FILENO), dup2(log, STDERR_FILENO);
        setenv("XDG_DATA_HOME", (machine / "data").c_str(), true);
        setenv("XDG_CONFIG_HOME", (machine / "settings").c_str(), true);
        setenv("LC_ALL", "C", true);  // the stories are told in English
        execv(arguments[0], arguments.data());
        _exit(127);
    }
    for (const int theirs : {commands[0], answers[1], log}) close(theirs);
    _commands = fdopen(commands[1], "w");
    _answers = fdopen(answers[0], "r");
}

Game::~Game() {
    if (_process) {
        EXPECT_LE(End(), 1) << Log();
    }
    std::fclose(_answers);
    const std::string log = Log();
    EXPECT_TRUE(MayCatchErrors || log.find("error: caught in") == log.npos) << log;
}

void Game::Play(const std::string& script) {
    std::istringstream lines(script);
    for (std::string line; std::getline(lines >> std::ws, line);) {
        if (line.starts_with('#')) continue;
        if (const std::string answer = Ask(line); answer.starts_with("failed: "))
            throw std::runtime_error(answer + "\n" + Log());
    }
}

void Game::Tell(const std::string& command) {
    std::fputs((command + "\n").c_str(), _commands);
    std::fflush(_commands);
}

std::string Game::Ask(const std::string& command) {
    Tell(command);
    std::string answer;
    for (int letter; (letter = std::fgetc(_answers)) != '\n'; answer += char(letter))
        if (letter == EOF) return "failed: " + command + ": the game has ended";
    return answer;
}

int Game::End() {
    std::fclose(_commands);
    int status = 0;
    waitpid(std::exchange(_process, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

void Game::Kill() {
    kill(_process, SIGKILL);
    End();
}

std::string Game::Log() const {
    std::ifstream stream(_log);
    return {std::istreambuf_iterator(stream), {}};
}
