#pragma once
#include "arena.hpp"

// How a scripted player plays. RandomLane and Simple take the first card that they can pay; Simple drags it onto the
// lane with the most enemies. Patient takes the same lane, but lets the castle begin, and so meets its first troops
// near the own camp, where help arrives soon. It takes the dearest card, and saves mana for a bought one while no lane
// is outnumbered.
enum class Tactic { RandomLane, Simple, Patient, DoNothing };

// Prepares a fight against another player.
void PrepareMatch(Arena& arena, Cards attack, Cards defence);

// Prepares a scripted fight, such as a lesson or an enemy town, as the configuration describes it. As the script says,
// the player gets the start deck or the script's own cards, at the given level.
void PrepareScriptedFight(Arena& arena, const BattleData& data, RiggedFightType kind, int playerLevel);

struct FightOutcome {
    bool IsWon;
    bool IsOver;
    float Seconds;
    float SecondsWithoutCards;  // how long the player's hand was empty
    bool operator==(const FightOutcome&) const = default;
};

// Plays a fight to its end, or until `maxSeconds` have passed. The game itself has no such limit.
FightOutcome PlayFight(Arena& arena, Tactic tactic, std::uint64_t seed, float maxSeconds = 400);
