#include "game.hpp"

#include <regex>
#include <sstream>

#include "engine/records/ciphers.hpp"

namespace fs = std::filesystem;
using Words = std::vector<std::string>;

static Words commandFor(const Scratch& machine, const Words& options, Game::Player player, const std::string& locale) {
    Words words{"env", "XDG_DATA_HOME=" + (machine / "data").string(),
                "XDG_CONFIG_HOME=" + (machine / "settings").string(), "LC_ALL=" + locale};
    words.insert(words.end(),
                 {fs::canonical("/proc/self/exe").replace_filename("kingdom"), "--headless", "--script", "-"});
    words.insert(words.end(), options.begin(), options.end());
    if (player == Game::Player::Seasoned) words.push_back("--no-tutorial");
    return words;
}

Game::Game(const Scratch& machine, const Words& options, Player player, const std::string& locale)
    : _log(machine / ("log-" + engine::RandomText(8))), _program(commandFor(machine, options, player, locale), _log) {}

Game::~Game() {
    if (_program.Id()) {
        EXPECT_LE(End(), 1) << Log();
    }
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

std::string Game::Ask(const std::string& command) {
    Send(command);
    const std::string answer = _program.ReadLine();
    return _program.HasSaidAll() ? "failed: " + command + ": the game has ended" : answer;
}

std::vector<Game::Target> Game::Targets() {
    static const std::regex target(R"-(\[(\d+,\d+) (\S+) "([^"]*)"\])-");
    const std::string all = Ask("targets");
    std::vector<Target> targets;
    for (std::sregex_iterator found(all.begin(), all.end(), target), end; found != end; ++found)
        targets.push_back({(*found)[1], (*found)[2], (*found)[3]});
    return targets;
}

void Game::TapTwice(const std::string& node) {
    Play("until " + node + " shown\nwait 1");
    const std::string tap = "tap " + Ask("where " + node) + '\n';
    Play(tap + tap);
}
