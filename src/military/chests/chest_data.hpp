#pragma once
#include "engine/records/date_time.hpp"
#include "foundation/config/chest_reward_config.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

namespace SFL::Inventory {

inline constexpr auto LowestChest = "chest1";  // every configuration has this kind

// A chest that the player has won. Its times are in UTC.
class InventoryItem {
public:
    enum class State { NEW, LOCKED, UNLOCKING, UNLOCKED };  // NEW: the player has not seen it in the inventory yet
    BOOST_DESCRIBE_NESTED_ENUM(State, NEW, LOCKED, UNLOCKING, UNLOCKED)

    explicit InventoryItem(std::string chestId = "") : _chestId(std::move(chestId)) {}

    const std::string& ChestId() const { return _chestId; }
    Observable<State>& LockedState() { return _state; }
    bool Is(State state) const { return _state == state; }

    engine::DateTime UnlockStartedTimestamp() const { return _unlockStartedTimestamp; }
    engine::DateTime UnlockTimestamp() const { return _unlockTimestamp; }
    void StartTimer(engine::DateTime now, engine::TimeSpan duration);

    // Fixed contents of this chest. Empty: they are drawn at random.
    std::vector<ClashChestRewardConfig>& OverrideRewards() { return _overrideRewards; }

private:
    std::string _chestId;
    Observable<State> _state = State::NEW;
    engine::DateTime _unlockStartedTimestamp, _unlockTimestamp;
    std::vector<ClashChestRewardConfig> _overrideRewards;
    DESCRIBE(InventoryItem, (_chestId, _state, _unlockStartedTimestamp, _unlockTimestamp, _overrideRewards))
};

// Shared, because a view may still need a chest that has left the inventory.
using Chest = std::shared_ptr<InventoryItem>;

// The player's chests in the order of their slots, the number of slots that were bought, and the floating chest, for
// which there was no slot.
class ClashInventoryData {
public:
    Observable<int>& NumberOfUnlockedSlots() { return _numberOfUnlockedSlots; }
    Observable<std::vector<Chest>>& InventoryItems() { return _inventoryItems; }
    Chest ChestInSlot(int index) const;  // null if the slot is empty

    const Observable<Chest>& FloatingItem() const { return _floatingItem; }
    engine::DateTime StartFloatingTime() const { return _startFloatingTime; }
    void SetFloatingItem(Chest chest, engine::DateTime now);

    // The chest of a won fight, until the player takes or declines it. If the game ends before that, the player gets it
    // at the next start, or is asked again whether to buy a slot for it.
    std::string& UnclaimedChestId() { return _unclaimedChestId; }

private:
    Observable<int> _numberOfUnlockedSlots;
    Observable<std::vector<Chest>> _inventoryItems;
    Observable<Chest> _floatingItem;
    engine::DateTime _startFloatingTime;
    std::string _unclaimedChestId;
    DESCRIBE(ClashInventoryData,
             (_numberOfUnlockedSlots, _inventoryItems, _floatingItem, _startFloatingTime, _unclaimedChestId))
};

// Stores the chests in the save game.
class ClashInventoryRepository : public GenericDataRepository<ClashInventoryData, SaveKey::ClashInventoryData> {
public:
    using GenericDataRepository::GenericDataRepository;

private:
    void LoadDataSpecific() override;
};

}
