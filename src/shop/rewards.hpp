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
class TownService;
struct LevelUpBonus;

// Rewards that the player has earned and that nobody could take yet.
struct OwedRewards {
    static constexpr auto Version = "OwedRewards_v1";

    std::map<RewardType, double> Amounts;
    std::vector<std::string> ProfileImages;

    DESCRIBE(OwedRewards, (Amounts, ProfileImages))
};

// Passes the rewards that the shop does not keep itself to their owners: battle experience, boss town hours and profile
// pictures. While nobody receives a kind, it waits in the save game.
//     _experience = forwarder.Receive(RewardType::Experience, {this, &BattleExperienceService::AddBattleExperience});
class RewardForwarder {
public:
    explicit RewardForwarder(OwedRewards& owed) : _owed(owed) {}

    // Both are called at once with what has waited.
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

// The only class that grants rewards, wherever they were earned.
class RewardService : public engine::Hooks {
public:
    RewardService(HardCurrencyService& diamonds, BuildingMaterialService& material, TownService& towns,
                  InventoryService& inventory, PremiumTimeService& premium, BluePrintService& bluePrints,
                  BluePrintDropService& drops, PackageService& packages, RewardForwarder& forwarder,
                  LevelUpBonusService& levelUps, RewardClaimedSignal& claimed);

    void ClaimReward(const RewardConfig& reward);  // its amounts, then its packages, then its pictures
    RewardClaimedSignal& OnRewardClaimed;          // after all of them

    void ClaimReward(RewardType kind, double amount);  // tells nobody
    double CalculateGold(double seconds) const;        // the Money that a reward of Gold is shown as

private:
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
    RewardForwarder& _forwarder;
    engine::Subscription _levelUps;
};
