#pragma once
#include "cheat_list.hpp"

namespace engine {
class World;
}

// The keys that decide the running battle, or else the next one as soon as it begins: W wins it, L loses it.
class FightCheatService : public engine::Hooks {
public:
    FightCheatService(CheatList& list, engine::World& world);

private:
    enum class Wish { None, Win, Lose };
    void Tick(float) override;

    engine::World& _world;
    Wish _wish = Wish::None;
};
