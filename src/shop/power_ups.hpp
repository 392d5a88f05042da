#pragma once
// Time warps, managers and the immediate purchase of levels. The economy carries them out; this file takes the payment,
// and only if they succeed.
#include "economy/managers.hpp"
#include "economy/time_warps.hpp"
#include "foundation/config/kinds.hpp"

class CurrencyExchangeService;
class DailyUseService;
class HardCurrencyService;
class InventoryService;

// What the next use of a time warp or of a manager costs.
struct UseOffer {
    int UsesLeft = 0;        // today
    bool TakesItem = false;  // takes a time warp from the inventory
    double Diamonds = 0;     // for a missing time warp as much as in the shop, and more beyond today's uses
};

// Starts time warps and managers for a free use, an item or diamonds. Buttons show the price from OfferFor, and exactly
// that is taken. If the action fails, nothing is taken.
class PowerUpService {
public:
    PowerUpService(DailyUseService& uses, InventoryService& inventory, HardCurrencyService& diamonds,
                   const WorkerManagerService& foremen, MaximizeEfficiencyService& builder)
        : _uses(uses), _inventory(inventory), _diamonds(diamonds), _foremen(foremen), _builder(builder) {}

    UseOffer OfferFor(UsageType usage) const;

    // Takes only the payment, and fails if the warp earns nothing. The caller grants the warp after showing its result.
    bool BuyTimeWarp(InventoryItemType item, const TimeWarp& warp);
    bool DistributeWorkers(TownData& town);
    bool MaximizeEfficiency(const MaximizeEfficiencyService::SimulationResult& plan);

private:
    bool use(UsageType usage, const std::function<bool()>& deed);

    DailyUseService& _uses;
    InventoryService& _inventory;
    HardCurrencyService& _diamonds;
    const WorkerManagerService& _foremen;
    MaximizeEfficiencyService& _builder;
};

// Sells a producer's next level when Money is missing: the town gets the production of the time until it could pay, and
// the level is bought.
class BuyProducerUpgradeService {
public:
    struct Offer {
        TimeWarp Warp;
        double Diamonds = 0;
        double Wait = 0;  // seconds until the town can pay by itself
    };

    BuyProducerUpgradeService(TimeWarpService& warps, ProducerUpgradeService& upgrades,
                              const CurrencyExchangeService& exchange, HardCurrencyService& diamonds)
        : _warps(warps), _upgrades(upgrades), _exchange(exchange), _diamonds(diamonds) {}

    // Empty unless only Money is missing, and the town earns Money.
    std::optional<Offer> OfferFor(const ProducerData& producer) const;
    bool Buy(ProducerData& producer);

private:
    TimeWarpService& _warps;
    ProducerUpgradeService& _upgrades;
    const CurrencyExchangeService& _exchange;
    HardCurrencyService& _diamonds;
};
