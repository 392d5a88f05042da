#pragma once
#include "daily_uses.hpp"

class HardCurrencyService;

struct InventoryItemData {
    static constexpr auto Version = "InventoryItemData_v1";

    Observable<int> Amount;

    DESCRIBE(InventoryItemData, (Amount))
};

struct InventoryData {
    static constexpr auto Version = "InventoryData_v1";

    std::map<InventoryItemType, InventoryItemData> Items;
    Observable<InventoryItemType> CurrentlyActiveItemID = InventoryItemType::Unset;

    DESCRIBE(InventoryData, (Items))
};

struct InventoryDataRepository : GenericDataRepository<InventoryData, SaveKey::InventoryData> {
    using GenericDataRepository::GenericDataRepository;
};

UsageType UsageOf(InventoryItemType item);  // the type under which uses of the item are counted

// The player's time warps, potions and keys. Sells further ones for diamonds.
class InventoryService {
public:
    InventoryService(InventoryDataRepository& repository, DailyUseService& uses, HardCurrencyService& diamonds,
                     const ConfigService& config)
        : _data(repository.Data()), _uses(uses), _diamonds(diamonds), _config(config) {}

    InventoryItemData& GetDataOf(InventoryItemType item) { return _data.Items[item]; }
    ManagerUseData& GetUseDataOf(InventoryItemType item) { return _uses.GetUseDataOf(UsageOf(item)); }

    void AddItems(InventoryItemType item, double count);
    bool RequestItems(InventoryItemType item, int count);  // takes all of them, or none if there are too few
    double CostsOf(InventoryItemType item) const;          // in diamonds
    bool BuyItem(InventoryItemType item);

    bool CanBeUsedFromShop(InventoryItemType item);  // if not, the shop shows the item's price

    // A popup sets its item here. Until it closes, no item can be used in the shop.
    void SetItemCurrentlyUsed(InventoryItemType item) { _data.CurrentlyActiveItemID = item; }
    void SetNoItemCurrentlyUsed() { SetItemCurrentlyUsed(InventoryItemType::Unset); }
    bool IsAnyItemCurrentlyUsed() const { return _data.CurrentlyActiveItemID != InventoryItemType::Unset; }

private:
    InventoryData& _data;
    DailyUseService& _uses;
    HardCurrencyService& _diamonds;
    const ConfigService& _config;
};
