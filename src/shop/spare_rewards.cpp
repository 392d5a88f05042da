#include "spare_rewards.hpp"

#include "catalogue.hpp"
#include "economy/blueprints.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"
#include "foundation/config/town_sections.hpp"
#include "membership.hpp"
#include "unlocked_data.hpp"

SpareRewardService::SpareRewardService(const BluePrintDropService& drops, BluePrintService& bluePrints,
                                       PremiumTimeService& premium, const UnlockedDataService& portraits,
                                       const ShopCatalogue& catalogue, const ConfigService& config)
    : _drops(drops),
      _premium(premium),
      _portraits(portraits),
      _catalogue(catalogue),
      _config(config),
      _parts(bluePrints.OnChanged.Subscribe({this, &SpareRewardService::announce})),
      _premiumTime(premium.OnBonusTimeExtended.Subscribe({this, &SpareRewardService::announce})) {}

RewardConfig SpareRewardService::Due(RewardConfig reward, const RewardConfig::Amounts& besides) const {
    using enum RewardType;
    RewardConfig::Amounts& amounts = reward.rewards;
    double diamonds = 0;
    if (const double parts = std::nearbyint(amounts.ValueOr(ProducerCardFragment, 0)); parts > 0) {
        const double missing = std::max(_drops.CountMissing() - besides.ValueOr(ProducerCardFragment, 0), 0.0);
        if (parts > missing) {
            amounts[ProducerCardFragment] = missing;
            if (missing == 0) amounts.erase(ProducerCardFragment);
            diamonds += (parts - missing) * Section<BluePrintsConfig>(_config).diamondsForSparePart;
        }
    }
    if (const double seconds = amounts.ValueOr(PremiumTime, 0); seconds > 0 && _premium.IsForever()) {
        amounts.erase(PremiumTime);
        diamonds += diamondsForPremium(seconds);
    }
    if (diamonds > 0) amounts[Diamonds] += std::ceil(diamonds);
    std::erase_if(reward.profileImageRewards, [this](const std::string& id) { return _portraits.IsUnlocked(id); });
    return reward;
}

double SpareRewardService::DiamondsInsteadOf(const PaymentItem& package) const {
    const bool isPremium = package.PremiumDays > 0 || package.IsPremiumForever;
    if (!isPremium || !_premium.IsForever()) return 0;
    const std::string product = ProductIdOf(package.Package);
    const double* diamonds = Section<PremiumConfig>(_config)._premiumPackageToDiamonds.Find(product);
    // The default counts for a package that the configuration lacks, so that nobody pays for nothing.
    return diamonds ? *diamonds : PremiumConfig()._premiumPackageToDiamonds.at(product);
}

// A shorter time is worth its share of the smallest package.
double SpareRewardService::diamondsForPremium(double seconds) const {
    const PaymentItem& package = _catalogue.ItemOf(PaymentPackage::PremiumSmall);
    return DiamondsInsteadOf(package) * seconds / engine::TimeSpan::FromDays(package.PremiumDays).TotalSeconds();
}
