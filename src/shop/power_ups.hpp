#pragma once
// What speeds a town up. The economy does the deeds; here they are paid for, and only if they can be done.
#include "economy/managers.hpp"
#include "economy/time_warps.hpp"
#include "foundation/config/kinds.hpp"

class CurrencyExchangeService;
class DailyUseService;
class HardCurrencyService;
class InventoryService;

// What the next use of a time warp or of a manager takes.
struct UseOffer {
    int UsesLeft = 0;        // today
    bool TakesItem = false;  // from the inventory
    double Diamonds = 0;     // for a missing item, and for a use beyond the day's allowance
};

// Lets time warps and managers work: for a free use, for an item, or for diamonds. Buttons show OfferFor; a deed takes
// just that, or it is refused and takes nothing.
class PowerUpService {
public:
    PowerUpService(DailyUseService& uses, InventoryService& inventory, HardCurrencyService& diamonds,
                   const WorkerManagerService& foremen, MaximizeEfficiencyService& builder)
        : _uses(uses), _inventory(inventory), _diamonds(diamonds), _foremen(foremen), _builder(builder) {}

    UseOffer OfferFor(UsageType usage) const;

    // Not one that earns nothing. The caller has it granted after showing what it brings.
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

// Sells the wait for a producer's next level: its town earns the missing Money at once, and the level is bought.
class BuyProducerUpgradeService {
public:
    struct Offer {
        TimeWarp Warp;
        double Diamonds = 0;
    };

    BuyProducerUpgradeService(TimeWarpService& warps, ProducerUpgradeService& upgrades,
                              const CurrencyExchangeService& exchange, HardCurrencyService& diamonds)
        : _warps(warps), _upgrades(upgrades), _exchange(exchange), _diamonds(diamonds) {}

    std::optional<Offer> OfferFor(const ProducerData& producer) const;  // if only Money is missing, and some comes in
    bool Buy(ProducerData& producer);

private:
    TimeWarpService& _warps;
    ProducerUpgradeService& _upgrades;
    const CurrencyExchangeService& _exchange;
    HardCurrencyService& _diamonds;
};
