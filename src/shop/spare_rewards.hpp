#pragma once
#include "engine/core/container.hpp"
#include "foundation/config/reward_config.hpp"

class BluePrintDropService;
class BluePrintService;
class ConfigService;
class PremiumTimeService;
class ShopCatalogue;
class UnlockedDataService;
struct PaymentItem;

// Pays diamonds for what the player has no use for: blueprint parts once all are found, and premium time once it is for
// ever. Portraits that the player has are left out. Whatever draws, shows or pays a reward asks here, so that the
// player gets what was shown.
class SpareRewardService {
public:
    SpareRewardService(const BluePrintDropService& drops, BluePrintService& bluePrints, PremiumTimeService& premium,
                       const UnlockedDataService& portraits, const ShopCatalogue& catalogue,
                       const ConfigService& config);

    // What the player gets for the reward now. `besides` is what is promised at the same time.
    RewardConfig Due(RewardConfig reward, const RewardConfig::Amounts& besides = {}) const;
    double DiamondsInsteadOf(const PaymentItem& package) const;  // 0 unless its premium time would be spare
    engine::Event<> OnChanged;                                   // Due may answer differently

    // The rows of a table of rewards from which one is drawn: all that bring nothing spare, or the whole table if there
    // is no such row.
    template <class Row>
    std::vector<Row> UsefulRows(const std::vector<Row>& table, const RewardConfig::Amounts& besides = {}) const {
        std::vector<Row> useful;
        for (const Row& row : table)
            if (Due(row.reward, besides).rewards == row.reward.rewards) useful.push_back(row);
        return useful.empty() ? table : useful;
    }

private:
    void announce() { OnChanged(); }
    double diamondsForPremium(double seconds) const;

    const BluePrintDropService& _drops;
    const PremiumTimeService& _premium;
    const UnlockedDataService& _portraits;
    const ShopCatalogue& _catalogue;
    const ConfigService& _config;
    engine::Subscription _parts, _premiumTime;
};
