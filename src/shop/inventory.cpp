/*
 * Keeps the amount of each item and changes it by adding, taking or selling. BuyItem and
 * RequestItems both end in AddItems, so the amount changes in one place. Uses are counted
 * elsewhere, under the type that UsageOf returns.
 */
#include "inventory.hpp"

#include "counts.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"

UsageType UsageOf(InventoryItemType item) {
    switch (item) {
        case InventoryItemType::TownTimeWarp:
            return UsageType::TownTimeWarp;
        case InventoryItemType::RegionTimeWarp:
            return UsageType::RegionTimeWarp;
        case InventoryItemType::ExperiencePotion:
            return UsageType::ExperiencePotion;
        case InventoryItemType::Key:
            return UsageType::Key;
        default:
            // All items without a case share the type Unset.
            return UsageType::Unset;
    }
}

void InventoryService::AddItems(InventoryItemType item, double count) { AddTo(GetDataOf(item).Amount, count); }

bool InventoryService::RequestItems(InventoryItemType item, int count) {
    // The check precedes the change, so a request for 5 with 3 in stock returns false and leaves
    // the 3.
    if (!Covers(*GetDataOf(item).Amount, count)) return false;
    AddItems(item, -count);
    return true;
}

double InventoryService::CostsOf(InventoryItemType item) const {
    return Section<PowerUpConfig>(_config).itemCost[item];
}

bool InventoryService::BuyItem(InventoryItemType item) {
    // The payment comes first: if it is refused, no item is added.
    if (!_diamonds.RequestHardCurrency(CostsOf(item))) return false;
    AddItems(item, 1);
    return true;
}

bool InventoryService::CanBeUsedFromShop(InventoryItemType item) {
    // Asking about an item the player never had creates its entry with the default amount.
    return *GetDataOf(item).Amount > 0 && Section<PowerUpConfig>(_config).itemUse[item];
}
