#pragma once
#include "battle/units/unit_data.hpp"

namespace SFL::Clashes {

// The name, level and cards of one side. It must be complete before the battle is created.
struct PlayerData {
    std::string Name = {};
    int Level = 0;
    float MaxHealth = 0;        // health of the castle; that of the siege camp is set in the configuration
    std::string Portrait = {};  // key of a picture; empty: no portrait
    Cards AttackingDeck = {};
    Cards DefendingDeck = {};
};

// Holds the data of one side. Each side has a derived type of its own, so that a class can ask for the data of the
// right side.
struct PlayerDataHandler {
    explicit PlayerDataHandler(const ConfigService& config) : Data{.MaxHealth = config.CastleHealth()} {}

    PlayerData Data;
};

struct AttackerDataHandler : PlayerDataHandler {
    using PlayerDataHandler::PlayerDataHandler;
};

struct DefenderDataHandler : PlayerDataHandler {
    using PlayerDataHandler::PlayerDataHandler;
};

}
