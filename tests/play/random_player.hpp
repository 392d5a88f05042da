#pragma once
#include <random>

#include "game.hpp"

// A player who taps at random. The seed decides about all taps. SEED=3 takes other random numbers, and PICTURES=DIR
// saves a picture of a dead end.
class RandomPlayer : public testing::Test {
protected:
    static int fromEnvironment(const char* name, int otherwise) {
        const char* value = std::getenv(name);
        return value ? std::atoi(value) : otherwise;
    }

    explicit RandomPlayer(int seed) : _seed(std::to_string(seed)), _random(unsigned(seed)) {}

    // Also ends the game that runs, and goes on with its kingdom.
    void start(std::vector<std::string> options, Game::Player player) {
        options.insert(options.end(), {"--data", _machine / "data"});
        _script += "# starts the game\n";
        _game.emplace(_machine, options, player);
        play("until LoadingScreen/Cover shown 60\nuntil LoadingScreen/Cover gone 60");
        std::tie(_width, _height) = std::pair(540, 960);
    }
    void play(const std::string& script) {
        _script += script + '\n';
        _game->Play(script);
    }

    int below(int limit) { return int(_random() % limit); }
    template <class List> const auto& anyOf(const List& list) { return list[below(int(std::size(list)))]; }
    std::string anywhere() { return std::to_string(below(_width)) + ',' + std::to_string(below(_height)); }

    void resize() {
        static constexpr std::pair<int, int> sizes[] = {{540, 960}, {432, 960}, {720, 960}, {1280, 720}};
        std::tie(_width, _height) = anyOf(sizes);
        play("resize " + std::to_string(_width) + 'x' + std::to_string(_height));
    }

    void failAtDeadEnd(const std::string& script) {
        if (const char* folder = std::getenv("PICTURES"))
            play("shot " + std::string(folder) + "/dead_end_" + _seed + ".png");
        ADD_FAILURE() << "no way back from " << _game->Ask("targets") << "\nafter\n" << script << _game->Log();
    }

    const Scratch _machine;
    std::optional<Game> _game;
    const std::string _seed;
    std::mt19937 _random;
    std::string _script;  // the commands so far
    int _width = 540;
    int _height = 960;
};
