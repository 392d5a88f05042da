#pragma once
#include "battle/battle.hpp"

namespace engine {
class Preferences;
}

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

// Adds the rules of turns that no ordinary fight uses, if the player has chosen them for test fights. The castle's
// units then hold the defence line, which slows the player's mana. As none of them gets past it, this also places the
// one that drains the player. It has no reach, because a unit that can attack never drains.
class RareTurnRules : public engine::Component {
public:
    static constexpr auto PreferenceKey = "FIGHTBASE_RARERULES";

    void Construct(Clashes::Battle& battle, const Clashes::UnitSettings& kinds, const ConfigService& config,
                   const engine::Preferences& preferences);

private:
    void OnStart() override;
    engine::Routine sendDrainers();

    std::string _drainer;
    int _drainersLane = 0;
    Clashes::Battle* _battle = nullptr;
    const Clashes::UnitSettings* _kinds = nullptr;
    const ConfigService* _config = nullptr;
    const engine::Preferences* _preferences = nullptr;
    DESCRIBE(RareTurnRules, (_drainer, _drainersLane))
};

}
