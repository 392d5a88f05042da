#pragma once
#include "chest_data.hpp"
#include "engine/core/random.hpp"

class ConfigService;
class RewardService;

namespace SFL::ExperienceBonus {
class IExperienceBonusService;
}

namespace SFL::Inventory {

// One reward of a chest, as its card shows it.
struct ChestOpeningReward {
    RewardType Kind = RewardType::Unset;
    double Value = 0;    // as it is granted: Gold in seconds of production
    std::string Amount;  // as it is written
    bool IsExciting = false;
};

// The first row whose weight, with those before it, reaches the roll. Rolls run from 0 to the sum of all, inclusive.
const ClashChestRewardConfig& ChooseReward(const std::vector<ClashChestRewardConfig>& table, int roll);

// Draws what a chest holds: its fixed or random rewards, and last its battle experience.
class ChestRewardService {
public:
    ChestRewardService(const ConfigService& config, RewardService& rewards,
                       const ExperienceBonus::IExperienceBonusService& bonus);

    std::vector<ChestOpeningReward> Roll(InventoryItem& chest);  // grants nothing; throws for a faulty table
    void Grant(const std::vector<ChestOpeningReward>& rewards);
    float GetOpeningTime(const InventoryItem& chest, const std::vector<ChestOpeningReward>& rewards) const;

private:
    const ClashChestRewardConfig& draw(const std::string& chestId);
    double experienceOf(const std::string& chestId) const;
    ChestOpeningReward describe(const ClashChestRewardConfig& row) const;
    std::string amountText(RewardType kind, double amount) const;

    const ConfigService& _config;
    RewardService& _rewards;
    const ExperienceBonus::IExperienceBonusService& _bonus;
    engine::RandomGenerator _random;
};

}
