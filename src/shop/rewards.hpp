#pragma once
#include <map>

#include "engine/core/container.hpp"
#include "foundation/config/reward_config.hpp"

class BluePrintDropService;
class BluePrintService;
class BuildingMaterialService;
class HardCurrencyService;
class InventoryService;
class LevelUpBonusService;
class PackageService;
class PremiumTimeService;
class SpareRewardService;
class TownService;
struct LevelUpBonus;

// Rewards that wait until a service can receive them.
struct OwedRewards {
    static constexpr auto Version = "OwedRewards_v1";

    std::map<RewardType, double> Amounts;
    std::vector<std::string> ProfileImages;

    DESCRIBE(OwedRewards, (Amounts, ProfileImages))
};

// Passes on rewards that RewardService does not book itself: battle experience, boss town hours and profile pictures. A
// reward is stored in the save game until somebody receives its kind.
//     _experience = forwarder.Receive(RewardType::Experience, {this, &BattleExperienceService::AddBattleExperience});
class RewardForwarder {
public:
    explicit RewardForwarder(OwedRewards& owed) : _owed(owed) {}

    // These two methods call the receiver at once if rewards are waiting.
    engine::Subscription Receive(RewardType kind, engine::Callback<double> receiver);
    engine::Subscription ReceiveProfileImages(engine::Callback<std::string> receiver);

    void Forward(RewardType kind, double amount);
    void ForwardProfileImage(const std::string& id);

private:
    OwedRewards& _owed;
    std::map<RewardType, engine::Event<double>> _receivers;
    engine::Event<std::string> _imageReceivers;
};

struct RewardClaimedSignal : engine::Event<> {};

// Grants rewards of every kind. Some go through the RewardForwarder.
class RewardService : public engine::Hooks {
public:
    RewardService(HardCurrencyService& diamonds, BuildingMaterialService& material, TownService& towns,
                  InventoryService& inventory, PremiumTimeService& premium, BluePrintService& bluePrints,
                  BluePrintDropService& drops, PackageService& packages, const SpareRewardService& spares,
                  RewardForwarder& forwarder, LevelUpBonusService& levelUps, RewardClaimedSignal& claimed);

    // What a claim grants now: diamonds replace what the player has no use for.
    RewardConfig Due(const RewardConfig& reward) const;
    void ClaimReward(const RewardConfig& reward);  // grants the amounts, then the packages, then the pictures
    RewardClaimedSignal& OnRewardClaimed;          // raised after a whole RewardConfig was granted

    void ClaimReward(RewardType kind, double amount);  // does not raise OnRewardClaimed
    double CalculateGold(double seconds) const;        // the Money that is shown for a reward of Gold

private:
    void grant(RewardType kind, double amount);
    void findBluePrintParts(double count);
    void onLevelUpBonus(const LevelUpBonus& bonus);

    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
    TownService& _towns;
    InventoryService& _inventory;
    PremiumTimeService& _premium;
    BluePrintService& _bluePrints;
    BluePrintDropService& _drops;
    PackageService& _packages;
    const SpareRewardService& _spares;
    RewardForwarder& _forwarder;
    engine::Subscription _levelUps;
};
