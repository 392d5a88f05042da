#pragma once
#include "battle/battle.hpp"
#include "foundation/balance.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

constexpr float StepSeconds = 1 / 60.f;

// The configuration and the units' attack times, without what the units look like. A test may change both.
struct BattleData {
    explicit BattleData(Balance balance = Balance::Frozen);

    void MakeBlowsInstant();  // gives every unit a single effect, which hits in the step after its attack begins

    Card CardOf(const std::string& id, int level = 0) const;
    Cards DeckOf(const std::vector<std::string>& ids, int level = 0) const;
    Cards StartDeck(int level = 0) const;

    TestConfig Config;
    UnitSettings Units;
};

// Everything that a battle needs. Change its members first, then call Open.
struct Arena {
    explicit Arena(const ConfigService& config);

    Battle& Open(std::uint64_t seed = 1);
    void PlayTurn();  // starts the next turn, and plays it to its end; only the round timer runs meanwhile

    const ConfigService& Config;
    GlobalFightParameters Parameters;
    RiggedAISettings RiggedAI;
    GlobalFightObserver Observer;
    PauseFightSignal Pause;
    PlayerData Attacker{.MaxHealth = Config.CastleHealth()};
    PlayerData Defender{.MaxHealth = Config.CastleHealth()};
    std::optional<Battle> Fight;
};
