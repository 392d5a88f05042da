#pragma once
#include "chest_data.hpp"
#include "engine/core/random.hpp"

class ConfigService;
class RewardService;
class SpareRewardService;

namespace SFL::ExperienceBonus {
class IExperienceBonusService;
}

namespace SFL::Inventory {

// One reward of a chest, and how its card shows it.
struct ChestOpeningReward {
    RewardType Kind = RewardType::Unset;
    double Value = 0;    // the granted amount; for Gold: in seconds of production
    std::string Amount;  // the text on the card
    bool IsExciting = false;
};

// Returns the value for a kind of chest. A kind that the configuration has dropped, or that only a newer game knows,
// counts as the lowest.
template <class T> const T& OfKind(const OrderedMap<std::string, T>& values, const std::string& chestId) {
    const T* own = values.Find(chestId);
    return own ? *own : values.at(LowestChest);
}

// Returns the first row at which the sum of the weights reaches the roll. A roll is between 0 and the sum of all
// weights, inclusive.
const ClashChestRewardConfig& ChooseReward(const std::vector<ClashChestRewardConfig>& table, int roll);

// Draws the contents of a chest: its fixed or random rewards, followed by battle experience.
class ChestRewardService {
public:
    ChestRewardService(const ConfigService& config, RewardService& rewards, const SpareRewardService& spares,
                       const ExperienceBonus::IExperienceBonusService& bonus);

    // Grants nothing; throws if the configuration of the chest is wrong.
    std::vector<ChestOpeningReward> Roll(InventoryItem& chest);
    void Grant(const std::vector<ChestOpeningReward>& rewards);
    float GetOpeningTime(const InventoryItem& chest, const std::vector<ChestOpeningReward>& rewards) const;

private:
    ClashChestRewardConfig draw(const std::string& chestId, const std::vector<ChestOpeningReward>& before);
    double experienceOf(const std::string& chestId) const;
    void add(const ClashChestRewardConfig& row, std::vector<ChestOpeningReward>& rewards) const;
    std::string amountText(RewardType kind, double amount) const;

    const ConfigService& _config;
    RewardService& _rewards;
    const SpareRewardService& _spares;
    const ExperienceBonus::IExperienceBonusService& _bonus;
    engine::RandomGenerator _random;
};

}
