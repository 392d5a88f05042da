// Plays fights that are written by hand: one JSON scenario a line in, one JSON answer a line out (see ../replay.hpp).
// From the project's folder:
//     ninja -C build/development battle_replay && build/development/battle_replay < scenarios.txt
#include <iostream>

#include "battle/replay.hpp"

int main() {
    const Replay replay(Balance::Shipped);
    for (std::string line; std::getline(std::cin, line);)
        if (line.find_first_not_of(" \t\r") != line.npos) std::cout << replay.Answer(line) << std::endl;
}
