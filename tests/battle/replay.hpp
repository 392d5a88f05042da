#pragma once
#include "arena.hpp"

// Plays a fight that is written by hand, with the game's own rules. A scenario and its answer are a line of JSON:
//     {"turns":1,"units":[{"turn":0,"side":0,"lane":1,"id":"SteamAxe","level":0}],
//      "ai":{"hand":[{"id":"SmallAxe","level":0}],"deck":[],"mana":1,"unlocked":2,"drawn":0}}
// The answer has the castle, the camp and all units as [number, field, health] after each turn, and the winning side.
// With "ai" the castle makes one decision after the last turn. The answer then also has its ratings and options, and
// the cards and the mana that are left.
class Replay {
public:
    explicit Replay(Balance balance = Balance::Frozen);

    std::string Answer(const std::string& scenario) const;  // {"error":"..."} for one that cannot be played

    BattleData Data;
};
