#pragma once
#include "battle/sides/players.hpp"
#include "battle/units/lane.hpp"
#include "blows.hpp"

namespace SFL::Clashes {

// The battlefield: its lanes with their units, the two buildings, and the blows between them.
class ClashState {
public:
    ClashState(const std::vector<LaneLayout>& layouts, const ConfigService& config, AttackerViewModel& attacker,
               DefenderViewModel& defender);
    ClashState(const ClashState&) = delete;

    std::vector<Unit*> AllUnits() const;  // lane by lane, on each the attackers before the defenders
    Lane* FindLane(int id);

    AttackerViewModel& Attacker;
    DefenderViewModel& Defender;
    std::deque<Lane> Lanes;
    Clashes::Blows Blows;
    engine::Event<Unit> OnUnitSpawned;  // on any lane
};

// Turns a card into a unit, for both sides. The caller takes the card out of the hand.
struct PlayCardsService {
    static bool CanPlayCard(const ManaPoolViewModel& pool, const UnitTemplate& card);
    // Logs an error and returns none if the mana is short.
    static Unit* PlayACard(ManaPoolViewModel& pool, const Card& card, Lane& lane, UnitAllegiance side);
};

}
