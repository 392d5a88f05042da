#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/container.hpp"

class ConfigService;
class HardCurrencyService;
class KingdomData;
class ProductionBonusService;
class TimeSyncService;
class VIPService;
struct ClashInventoryConfig;

namespace SFL::Inventory {

class ChestRewardService;
class ClashInventoryData;
class InventoryItem;
struct ChestOpeningReward;
using Chest = std::shared_ptr<InventoryItem>;

// The rules for chests: a chest takes a slot, its timer runs, it is opened. A call that is not allowed at the moment
// does nothing.
class IClashInventoryService {
public:
    virtual ~IClashInventoryService() = default;

    virtual ClashInventoryData& Data() = 0;
    engine::Event<> OnChestsChanged;  // a chest was added or removed, or has changed its state
    engine::Event<> OnUseableSlotNumberChanged, OnSlotAffordableChanged;
    engine::Event<> OnNewInventoryItem, OnNewFloatingItem;

    // Without an open slot, the chest becomes the floating chest for some minutes, and replaces the former one. It
    // moves into the next slot that the player buys in that time.
    virtual void AddChest(const std::string& chestId) = 0;
    virtual bool CanAddChest() const = 0;
    virtual Chest PeekFloatingItem() = 0;  // null if there is none, or if its time is over
    virtual void StopFloatingItem() = 0;

    virtual int GetNumberOfUseableSlots() const = 0;
    // Negative if a new configuration has fewer slots than there are chests.
    virtual int GetNumberOfOpenSlots() const = 0;
    virtual int InventorySlotCosts() const = 0;  // in diamonds
    virtual bool CanUnlockSlot() const = 0;
    virtual void UnlockSlot() = 0;

    // How long its timer would run if it started now.
    virtual float GetOpenDurationInMinutes(const InventoryItem& chest) const = 0;
    virtual int NumberOfChestsThatCanBeUnlockedNow() const = 0;
    virtual bool CanStartUnlockChest(const InventoryItem& chest) const = 0;
    virtual void StartUnlockChest(InventoryItem& chest) = 0;

    virtual int QuickUnlockingCosts(const InventoryItem& chest) const = 0;  // in diamonds
    virtual double KeysToUnlockChest(const InventoryItem& chest) const = 0;
    virtual bool CanQuickUnlock(const InventoryItem& chest) const = 0;  // the player needs more diamonds than the price
    virtual void QuickUnlockChest(InventoryItem& chest) = 0;  // ends the timer; the caller has to take the payment

    virtual bool CanOpen(const InventoryItem& chest) const = 0;
    // Removes the chest and grants its contents. Returns nothing if the chest cannot be opened. If it throws, the chest
    // is still there.
    virtual std::vector<ChestOpeningReward> RollItemsAndAddReward(Chest chest) = 0;
    virtual float GetOpeningTime(const InventoryItem& chest, const std::vector<ChestOpeningReward>& rewards) const = 0;
    virtual void OpenChest(Chest chest) = 0;  // only removes the chest, without any reward
};

// Manages the chests in the save game. All times follow the server's clock.
class ClashInventoryService : public IClashInventoryService {
public:
    ClashInventoryService(ClashInventoryData& data, ChestRewardService& contents, const ConfigService& config,
                          const TimeSyncService& clock, KingdomData& kingdom, HardCurrencyService& diamonds,
                          const ProductionBonusService& adBonus, const VIPService& vip);

    ClashInventoryData& Data() override { return _data; }

    void AddChest(const std::string& chestId) override;
    bool CanAddChest() const override { return GetNumberOfOpenSlots() > 0; }
    Chest PeekFloatingItem() override;
    void StopFloatingItem() override;

    int GetNumberOfUseableSlots() const override;
    int GetNumberOfOpenSlots() const override;
    int InventorySlotCosts() const override;
    bool CanUnlockSlot() const override;
    void UnlockSlot() override;

    float GetOpenDurationInMinutes(const InventoryItem& chest) const override;
    int NumberOfChestsThatCanBeUnlockedNow() const override;
    bool CanStartUnlockChest(const InventoryItem& chest) const override;
    void StartUnlockChest(InventoryItem& chest) override;

    int QuickUnlockingCosts(const InventoryItem& chest) const override;
    double KeysToUnlockChest(const InventoryItem& chest) const override;
    bool CanQuickUnlock(const InventoryItem& chest) const override;
    void QuickUnlockChest(InventoryItem& chest) override;

    bool CanOpen(const InventoryItem& chest) const override;
    std::vector<ChestOpeningReward> RollItemsAndAddReward(Chest chest) override;
    float GetOpeningTime(const InventoryItem& chest, const std::vector<ChestOpeningReward>& rewards) const override;
    void OpenChest(Chest chest) override;

private:
    const ClashInventoryConfig& config() const;
    const std::vector<Chest>& chests() const;
    double minutesLeft(const InventoryItem& chest) const;
    void onSlotsChanged();
    void watchChests();
    void limitTimes();

    ClashInventoryData& _data;
    ChestRewardService& _contents;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    HardCurrencyService& _diamonds;
    const ProductionBonusService& _adBonus;
    const VIPService& _vip;
    engine::Subscription _slotChanges, _diamondChanges, _listChanges;
    std::vector<engine::Subscription> _stateChanges;
};

// Ends the timers of chests, whichever screen is open. It ends at most one timer in a frame, the earliest first.
class ClashInventoryChecker : public engine::Hooks {
public:
    ClashInventoryChecker(ClashInventoryData& data, const TimeSyncService& clock) : _data(data), _clock(clock) {}

private:
    void Tick(float) override;

    ClashInventoryData& _data;
    const TimeSyncService& _clock;
};

}
