#pragma once
#include <memory>

#include "engine/core/routine.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/reward_config.hpp"

namespace SFL::Clashes {

// What a fight has earned the player.
struct FightReward {
    bool Won = false;
    double Experience = 0;
    double BonusExperience = 0;  // paid only if HasBonusExperience
    bool HasBonusExperience = false;
    std::optional<RewardConfig> BonusReward = {};  // of a win; granted already
    double Score = 0;                              // league points
    std::string RewardId = {};                     // the chest; empty after a loss
    bool HasScore = false;                         // it was no scripted fight
};

// Pays for a fight and reports its result.
class IFightRewardService {
public:
    virtual ~IFightRewardService() = default;

    // Ends when the report was accepted. After an error the player is shown what was filled in until then.
    virtual engine::Routine CreateRewards(bool won, bool conceded, std::shared_ptr<FightReward> reward) = 0;
};

}
