#pragma once
#include "battle/units/unit_data.hpp"

namespace SFL::Clashes {

// Who fights on one side, and with which cards. It is filled before the battle is made.
struct PlayerData {
    std::string Name = {};
    int Level = 0;
    float MaxHealth = 0;        // of the castle; the camp has its own in the configuration
    std::string Portrait = {};  // a picture key; empty for none
    Cards AttackingDeck = {};
    Cards DefendingDeck = {};
};

// Holds the record of one side. Its two kinds let a class ask for the side that it means.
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
