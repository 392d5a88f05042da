#pragma once
#include "clash/scene/fight_reward.hpp"
#include "engine/core/container.hpp"
#include "engine/core/random.hpp"

class IBattleExperienceService;
class RewardService;
struct MilitaryData;
namespace SFL::ExperienceBonus {
class IExperienceBonusService;
}
namespace SFL::Inventory {
class IClashInventoryService;
}
namespace SFL::Clashes::Matchmaking {
class IMatchHandler;
}

namespace SFL::Clashes {

// Returns the id of the chest for a random number from 0 to 1. The more lowest chests the player got in a row, the less
// likely is another one.
std::string ChestForRoll(double roll, int lowestChestStreak, const ConfigService& config);

// Draws the chest, pays experience and Money, and reports the result of the fight.
class FightRewardService : public engine::Object, public IFightRewardService {
public:
    FightRewardService(const ConfigService& config, Matchmaking::IMatchHandler& matches,
                       IBattleExperienceService& experience, const ExperienceBonus::IExperienceBonusService& bonus,
                       MilitaryData& profile, RewardService& rewards, Inventory::IClashInventoryService& chests);

    // If a payment fails, it is logged and left out. The result is reported nevertheless.
    engine::Routine CreateRewards(bool won, bool conceded, std::shared_ptr<FightReward> reward) override;
    std::string RollChest();

private:
    void payExperience(FightReward& reward, bool conceded);
    void payWinReward(FightReward& reward);

    const ConfigService& _config;
    Matchmaking::IMatchHandler& _matches;
    IBattleExperienceService& _experience;
    const ExperienceBonus::IExperienceBonusService& _bonus;
    MilitaryData& _profile;
    RewardService& _rewards;
    Inventory::IClashInventoryService& _chests;
    engine::RandomGenerator _random;
};

}
