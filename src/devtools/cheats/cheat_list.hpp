#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/input.hpp"

// The cheats that keys and buttons offer. Each cheat service adds its own in its constructor.
struct CheatList {
    using Action = std::function<void()>;

    struct Button {
        std::string Name;  // name of the button's node, for scripts such as "tap Cheats/AddDiamonds"
        std::string Caption;
        Action Run;
    };
    struct Shortcut {
        engine::Key Key;
        Action Run;
        bool Repeats = true;  // true: runs in every frame while the key is held
    };

    std::vector<Button> Buttons;
    std::vector<Shortcut> Keys;
};
