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

    std::vector<Unit*> AllUnits() const;  // ordered by lane; on each lane the attackers come first
    Lane* FindLane(int id);

    AttackerViewModel& Attacker;
    DefenderViewModel& Defender;
    std::deque<Lane> Lanes;
    Clashes::Blows Blows;
    engine::Event<Unit> OnUnitSpawned;  // raised for every lane
};

// Plays a card for either side: pays its mana and spawns its unit. The caller removes the card from the hand.
struct PlayCardsService {
    static bool CanPlayCard(const ManaPoolViewModel& pool, const UnitTemplate& card);
    // Logs an error and returns null if there is too little mana.
    static Unit* PlayACard(ManaPoolViewModel& pool, const Card& card, Lane& lane, UnitAllegiance side);
};

}
