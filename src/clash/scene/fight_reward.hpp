#pragma once
#include <memory>

#include "engine/core/routine.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/reward_config.hpp"

namespace SFL::Clashes {

// What the player gets for a fight.
struct FightReward {
    bool Won = false;
    double Experience = 0;
    double BonusExperience = 0;  // only paid if HasBonusExperience is true
    bool HasBonusExperience = false;
    std::optional<RewardConfig> BonusReward = {};  // only after a win; already granted
    std::optional<double> Score = 0;               // change of the league score; empty if the server has not answered
    std::string RewardId = {};                     // id of the chest; empty after a defeat
    bool HasScore = false;                         // false after a scripted fight
};

// Pays the rewards of a fight, and reports its result.
class IFightRewardService {
public:
    virtual ~IFightRewardService() = default;

    // Fills in `reward` step by step, and ends when the server has accepted the report, or has not answered for some
    // seconds. After an error, the player sees what was filled in until then.
    virtual engine::Routine CreateRewards(bool won, bool conceded, std::shared_ptr<FightReward> reward) = 0;
};

}
