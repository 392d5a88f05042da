#pragma once
#include "cheat_list.hpp"

namespace engine {
class World;
}

// Keys that end a fight: W wins it, L loses it. If no battle is running, the next one ends as soon as it starts.
class FightCheatService : public engine::Hooks {
public:
    FightCheatService(CheatList& list, engine::World& world);

private:
    enum class Wish { None, Win, Lose };
    void Tick(float) override;

    engine::World& _world;
    Wish _wish = Wish::None;
};
