/*
 * Calculates the price of a time warp, a manager or a producer's level, and takes it together with
 * the action. The three actions of PowerUpService share use, which asks OfferFor for the price, so
 * the price shown and the price taken follow one calculation. BuyProducerUpgradeService likewise
 * builds its offer anew when buying.
 */
#include "power_ups.hpp"

#include "economy/wallets.hpp"
#include "inventory.hpp"

static std::optional<InventoryItemType> itemFor(UsageType usage) {
    for (const auto item : {InventoryItemType::TownTimeWarp, InventoryItemType::RegionTimeWarp})
        if (UsageOf(item) == usage) return item;
    // Managers have no item, so their offers consist only of daily uses and diamonds.
    return std::nullopt;
}

UseOffer PowerUpService::OfferFor(UsageType usage) const {
    UseOffer offer{.UsesLeft = _uses.UsesLeft(usage), .Diamonds = _uses.CostsOfNextUse(usage)};
    const auto item = itemFor(usage);
    offer.TakesItem = item && *_inventory.GetDataOf(*item).Amount > 0;
    // If the item costs 20 and the next use 10, a player without the item pays 30, and one who has
    // it pays 10 and the item.
    if (item && !offer.TakesItem) offer.Diamonds += _inventory.CostsOf(*item);
    return offer;
}

bool PowerUpService::BuyTimeWarp(InventoryItemType item, const TimeWarp& warp) {
    // The deed does nothing and succeeds, as the caller grants the warp; an empty warp is turned
    // down before any payment.
    return !warp.Total.IsEmpty() && use(UsageOf(item), [] { return true; });
}

bool PowerUpService::DistributeWorkers(TownData& town) {
    return use(UsageType::Distribute, [&] { return _foremen.ActivateBonus(town); });
}

bool PowerUpService::MaximizeEfficiency(const MaximizeEfficiencyService::SimulationResult& plan) {
    return use(UsageType::Maximize, [&] { return _builder.Apply(plan); });
}

bool PowerUpService::use(UsageType usage, const std::function<bool()>& deed) {
    const UseOffer offer = OfferFor(usage);
    // The deed runs after the check but before the payment, so a failed deed costs nothing. It
    // must not spend diamonds itself, or the checked balance would no longer hold.
    if (!_diamonds.CanPay(offer.Diamonds) || !deed()) return false;
    _diamonds.RequestHardCurrency(offer.Diamonds);
    // TakesItem is set only if itemFor found an item, so the result can be dereferenced.
    if (offer.TakesItem) _inventory.RequestItems(*itemFor(usage), 1);
    _uses.CountUse(usage);
    return true;
}

std::optional<BuyProducerUpgradeService::Offer> BuyProducerUpgradeService::OfferFor(
    const ProducerData& producer) const {
    if (_upgrades.CheckUpgrade(producer) != UpgradeObstacle::Money) return std::nullopt;
    const std::optional<TimeWarp> warp = _warps.UntilAffordable(producer);
    if (!warp) return std::nullopt;
    return Offer{*warp, _exchange.CalculateDiamondCostsForTimeWarp(warp->Seconds),
                 _warps.SecondsUntilAffordable(producer)};
}

bool BuyProducerUpgradeService::Buy(ProducerData& producer) {
    // The offer is calculated again, so the price fits the town's present state and may differ
    // from one shown earlier.
    const std::optional<Offer> offer = OfferFor(producer);
    if (!offer || !_diamonds.RequestHardCurrency(offer->Diamonds)) return false;
    // The warp has to come before the upgrade, which is paid with the Money it brings.
    _warps.Grant(offer->Warp);
    return _upgrades.UpgradeOutputLevelOfProducer(producer);
}
