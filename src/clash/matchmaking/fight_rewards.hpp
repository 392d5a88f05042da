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

// The chest that a roll from 0 to 1 hits. Each lowest chest of the streak makes another one less likely.
std::string ChestForRoll(double roll, int lowestChestStreak, const ConfigService& config);

// Rolls the chest, pays experience and Money, and has the match handler report the result.
class FightRewardService : public engine::Object, public engine::Hooks, public IFightRewardService {
public:
    FightRewardService(const ConfigService& config, Matchmaking::IMatchHandler& matches,
                       IBattleExperienceService& experience, const ExperienceBonus::IExperienceBonusService& bonus,
                       MilitaryData& profile, RewardService& rewards, Inventory::IClashInventoryService& chests);

    // A payment that fails is logged and left out; the result is still reported.
    engine::Routine CreateRewards(bool won, bool conceded, std::shared_ptr<FightReward> reward) override;
    std::string RollChest();

private:
    void Initialize() override;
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
