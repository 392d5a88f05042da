/*
 * Holds default prices, limits and rewards as plain structs. Most tables map a kind to a number
 * and are read through operator[], which treats an absent kind in one of two ways. Prices are read
 * with at(), which names no fallback, so a price must exist before it is asked for. Permissions
 * and daily uses go through ValueOr and have a default answer. Tables about packages use the
 * product id from the store as their key.
 */
#pragma once
// The balance of the shop: what diamonds buy, and what is granted anew every day.
#include "expression.hpp"
#include "reward_config.hpp"

struct CurrencyConfig {
    float diamondsToBuildSecond = 0.05f;
    float diamondsToTimewarpSeconds = 0.5f;
    float maximumDiamondCost = 99999;
    float diamondsToBuildingMaterial = 20;
    DESCRIBE(CurrencyConfig,
             (diamondsToBuildSecond, diamondsToTimewarpSeconds, maximumDiamondCost, diamondsToBuildingMaterial))
};

struct ManagerConfig {
    // Gives 0 at x = 3, 50 at x = 4 and 100 at x = 5; below 3 the result is negative.
    Expression managerUseCosts = "x*50 - 150";  // x: uses beyond those allowed today
    DESCRIBE(ManagerConfig, (managerUseCosts))
};

struct DailyRewardConfig {
    RewardConfig reward;
    // Counts only in relation to the others: a reward with 30 is drawn three times as often as one
    // with 10.
    int frequency = 10;  // its weight in the draw
    DESCRIBE(DailyRewardConfig, (reward, frequency))
};
using DailyRewards = std::vector<DailyRewardConfig>;

struct DailyBonusConfig {
    DailyRewards smallRevealedRewards;
    DailyRewards smallHiddenRewards;
    DailyRewards mediumRevealedRewards;
    DailyRewards mediumHiddenRewards;
    DailyRewards largeRewards;
    float buyDailyBonusRewardDiamondCosts = 100;
    // 30 days.
    float cardLifePeriodInSeconds = 2592000;
    DESCRIBE(DailyBonusConfig, (smallRevealedRewards, smallHiddenRewards, mediumRevealedRewards, mediumHiddenRewards,
                                largeRewards, buyDailyBonusRewardDiamondCosts, cardLifePeriodInSeconds))
};

struct ItemCostConfig {
    OrderedMap<InventoryItemType, int> costs = {{InventoryItemType::RegionTimeWarp, 100},
                                                {InventoryItemType::TownTimeWarp, 100}};

    // By default only the two time warps have a price, so ask for no other item unless the
    // configuration adds it.
    int operator[](InventoryItemType item) const { return costs.at(item); }
    DESCRIBE(ItemCostConfig, (costs))
};

struct ItemUseConfig {
    // Only exceptions need an entry: items that are not listed can be used from the shop.
    OrderedMap<InventoryItemType, bool> canBeUsedFromShop = {{InventoryItemType::Key, false}};

    bool operator[](InventoryItemType item) const { return canBeUsedFromShop.ValueOr(item, true); }
    DESCRIBE(ItemUseConfig, (canBeUsedFromShop))
};

struct ManagerCostConfig {
    OrderedMap<UsageType, int> costs = {{UsageType::Maximize, 100}, {UsageType::Distribute, 100}};

    // As with ItemCostConfig, only listed usages have a price, by default Maximize and Distribute.
    int operator[](UsageType usage) const { return costs.at(usage); }
    DESCRIBE(ManagerCostConfig, (costs))
};

struct TimeWarpConfig {
    // 4 hours, against 1 hour for a whole region.
    float townTimewarpDuration = 14400;  // seconds of production
    float regionTimewarpDuration = 3600;
    DESCRIBE(TimeWarpConfig, (townTimewarpDuration, regionTimewarpDuration))
};

struct PowerUpConfig {
    ItemCostConfig itemCost;
    ManagerCostConfig managerCost;
    TimeWarpConfig timeWarps;
    ItemUseConfig itemUse;
    DESCRIBE(PowerUpConfig, (itemCost, managerCost, timeWarps, itemUse))
};

struct PremiumConfig {
    // The keys are product ids, not values of PaymentPackage, so look them up with ProductIdOf.
    OrderedMap<std::string, double> _premiumPackageToDiamonds =
        defaults();  // paid instead to a player who already has premium for ever

private:
    static OrderedMap<std::string, double> defaults();
    DESCRIBE(PremiumConfig, (_premiumPackageToDiamonds))
};

struct VIPLevel {
    int points = 0;
    OrderedMap<UsageType, int> uses = {
        {UsageType::Maximize, 1}, {UsageType::RegionTimeWarp, 1}, {UsageType::TownTimeWarp, 1}};

    // A usage without an entry is allowed 0 times; by default this holds for Distribute.
    int operator[](UsageType usage) const { return uses.ValueOr(usage, 0); }  // uses in a day
    DESCRIBE(VIPLevel, (points, uses))
};

struct VIPConfig {
    // Starts with a single level at 0 points, so the list is not empty even without a loaded
    // configuration.
    std::vector<VIPLevel> levels = {{}};  // by ascending points
    OrderedMap<std::string, int> vIPPointsForPackages = defaultPoints();

private:
    static OrderedMap<std::string, int> defaultPoints();
    DESCRIBE(VIPConfig, (levels, vIPPointsForPackages))
};

struct AdsConfig {
    // Both limits have values, but their switches below are off by default.
    float secondsBetweenAds = 300;
    float poolSize = 3;  // ads in a day
    bool useSecondsBetweenAds = false;
    bool usePoolSize = false;
    bool resetPoolOnStart = true;
    DESCRIBE(AdsConfig, (secondsBetweenAds, poolSize, useSecondsBetweenAds, usePoolSize, resetPoolOnStart))
};
