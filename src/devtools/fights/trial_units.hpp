#pragma once
#include "battle/battle.hpp"

namespace SFL::DebugOnly {

// Sets the decks of both players for the next fight.
class TrialDecks : public engine::Component {
public:
    void Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                   const Clashes::UnitSettings& kinds, const ConfigService& config);

private:
    std::vector<std::string> _attacker, _defender;
    DESCRIBE(TrialDecks, (_attacker, _defender))
};

// Spawns units of both sides when the battle starts. They cost no mana.
class TrialUnits : public engine::Component {
public:
    struct Squad {
        int Lane = 0;
        Clashes::UnitAllegiance Side = Clashes::UnitAllegiance::ATTACKER;
        std::vector<std::string> Units;
        DESCRIBE(Squad, (Lane, Side, Units))
    };

    void Construct(Clashes::Battle& battle, const Clashes::UnitSettings& kinds, const ConfigService& config);

private:
    std::vector<Squad> _squads;
    DESCRIBE(TrialUnits, (_squads))
};

}
