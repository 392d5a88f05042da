#pragma once
#include "battle/battle.hpp"

class MessagingService;

namespace SFL::DebugOnly {

// Gives both players of the next fight a deck without an editor, and announces it, so that the menu goes.
class TrialDecks : public engine::Component {
public:
    void Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                   const Clashes::UnitSettings& kinds, const ConfigService& config, MessagingService& messages);

private:
    std::vector<std::string> _attacker, _defender;
    DESCRIBE(TrialDecks, (_attacker, _defender))
};

// Sends units of both sides onto the lanes when the battle starts, free of charge.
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
