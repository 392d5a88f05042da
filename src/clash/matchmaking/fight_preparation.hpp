#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "match_data.hpp"

class MilitaryService;
namespace SFL {
class RiggedFightService;
}

namespace SFL::Clashes::Matchmaking {

// Writes the settings of the next fight. If the player's deck has no card that can be played, no fight may begin, and
// the functions return false or no match.
class FightPreparation {
public:
    FightPreparation(const RiggedFightService& riggedFights, Communication::GlobalFightParameters& parameters,
                     RiggedAISettings& riggedAI, const MilitaryService& military, const ConfigService& config)
        : _riggedFights(riggedFights),
          _parameters(parameters),
          _riggedAI(riggedAI),
          _military(military),
          _config(config) {}

    bool PrepareDefaultFight();  // against another player
    std::optional<MatchData> PrepareRiggedFight(RiggedFightType kind);

private:
    bool hasKnownCard(const MilitaryDeckData& deck) const;

    const RiggedFightService& _riggedFights;
    Communication::GlobalFightParameters& _parameters;
    RiggedAISettings& _riggedAI;
    const MilitaryService& _military;
    const ConfigService& _config;
};

}
