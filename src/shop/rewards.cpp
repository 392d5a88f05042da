#include "rewards.hpp"

#include "economy/blueprints.hpp"
#include "economy/level_up_bonus.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "foundation/text_tools.hpp"
#include "inventory.hpp"
#include "membership.hpp"
#include "packages.hpp"
#include "spare_rewards.hpp"

using engine::Callback;
using engine::Subscription;

Subscription RewardForwarder::Receive(RewardType kind, Callback<double> receiver) {
    Subscription receiving = _receivers[kind].Subscribe(std::move(receiver));
    if (const auto owed = _owed.Amounts.extract(kind)) Forward(kind, owed.mapped());
    return receiving;
}

Subscription RewardForwarder::ReceiveProfileImages(Callback<std::string> receiver) {
    Subscription receiving = _imageReceivers.Subscribe(std::move(receiver));
    for (const std::string& id : std::exchange(_owed.ProfileImages, {})) ForwardProfileImage(id);
    return receiving;
}

void RewardForwarder::Forward(RewardType kind, double amount) {
    if (!_receivers[kind].Deliver(amount)) _owed.Amounts[kind] = SaturatedSum(_owed.Amounts[kind], amount);
}

void RewardForwarder::ForwardProfileImage(const std::string& id) {
    if (!_imageReceivers.Deliver(id)) _owed.ProfileImages.push_back(id);
}

RewardService::RewardService(HardCurrencyService& diamonds, BuildingMaterialService& material, TownService& towns,
                             InventoryService& inventory, PremiumTimeService& premium, BluePrintService& bluePrints,
                             BluePrintDropService& drops, PackageService& packages, const SpareRewardService& spares,
                             RewardForwarder& forwarder, LevelUpBonusService& levelUps, RewardClaimedSignal& claimed)
    : OnRewardClaimed(claimed),
      _diamonds(diamonds),
      _material(material),
      _towns(towns),
      _inventory(inventory),
      _premium(premium),
      _bluePrints(bluePrints),
      _drops(drops),
      _packages(packages),
      _spares(spares),
      _forwarder(forwarder),
      _levelUps(levelUps.OnClaimed.Subscribe({this, &RewardService::onLevelUpBonus})) {}

RewardConfig RewardService::Due(const RewardConfig& reward) const { return _spares.Due(reward); }

void RewardService::ClaimReward(const RewardConfig& reward) {
    for (const auto& [kind, amount] : Due(reward).rewards) grant(kind, amount);
    for (const PaymentPackage package : reward.packageRewards)
        if (package != PaymentPackage::Unset) _packages.Grant(package);
    for (const std::string& id : reward.profileImageRewards)
        if (!id.empty()) _forwarder.ForwardProfileImage(id);
    OnRewardClaimed();
}

void RewardService::ClaimReward(RewardType kind, double amount) {
    for (const auto& [dueKind, dueAmount] : Due({.rewards = {{kind, amount}}}).rewards) grant(dueKind, dueAmount);
}

void RewardService::grant(RewardType kind, double amount) {
    if (!(amount > 0)) return;
    const double whole = std::ceil(amount);
    switch (kind) {
        using enum RewardType;
        case Diamonds:
            return _diamonds.AddHardCurrency(whole);
        case BuildingMaterial:
            return _material.AddMaterial(whole);
        case ExperiencePotion:
            return _inventory.AddItems(InventoryItemType::ExperiencePotion, whole);
        case TownTimeWarp:
            return _inventory.AddItems(InventoryItemType::TownTimeWarp, whole);
        case RegionTimeWarp:
            return _inventory.AddItems(InventoryItemType::RegionTimeWarp, whole);
        case Key:
            return _inventory.AddItems(InventoryItemType::Key, whole);
        case Experience:
        case AdditionalBossTownHours:
            return _forwarder.Forward(kind, amount);
        case ProducerCardFragment:
            return findBluePrintParts(std::nearbyint(amount));
        case PremiumTime:
            return _premium.GrantBonus(amount);
        case Gold:
            return _towns.AddProductionToAllTowns(SoftCurrency::Money, amount);
        case Unset:
            break;
    }
    const std::string name = engine::NameOf(kind);
    throw std::invalid_argument(
        Format("Reward of type {0} is not considered.", name.empty() ? ToText(int(kind)) : name));
}

double RewardService::CalculateGold(double seconds) const {
    return _towns.GetProductionOfAllTowns(SoftCurrency::Money, seconds);
}

void RewardService::findBluePrintParts(double count) {
    for (; count > 0; --count) {
        const std::optional<BluePrintPart> part = _drops.RandomNewWeighted();
        if (!part || !_bluePrints.Grant(*part)) return engine::LogError("No more blueprints");
    }
}

void RewardService::onLevelUpBonus(const LevelUpBonus& bonus) {
    ClaimReward({.rewards = {{RewardType::Experience, bonus.Experience}, {RewardType::Key, bonus.Keys}}});
}
