/*
 * Starts chest timers, finds the chest of a slot, keeps the floating chest and repairs loaded
 * data.
 */
#include "chest_data.hpp"

namespace SFL::Inventory {

void InventoryItem::StartTimer(engine::DateTime now, engine::TimeSpan duration) {
    // The times are set before the state, because observers of the state may read them as soon as
    // it changes.
    _unlockTimestamp = now + duration;
    _unlockStartedTimestamp = now;
    _state = State::UNLOCKING;
}

Chest ClashInventoryData::ChestInSlot(int index) const {
    // The list has no gaps, so a slot's index is a position in it: with 2 chests, index 2 gives
    // null.
    return index >= 0 && index < std::ssize(*_inventoryItems) ? (*_inventoryItems)[index] : nullptr;
}

void ClashInventoryData::SetFloatingItem(Chest chest, engine::DateTime now) {
    // Clearing the floating chest leaves the old start time as it is.
    if (chest) _startFloatingTime = now;
    _floatingItem = std::move(chest);
}

void ClashInventoryRepository::LoadDataSpecific() {
    GenericDataRepository::LoadDataSpecific();
    // The service and its checker use the entries without a null test.
    _data->InventoryItems().Change([](std::vector<Chest>& chests) { std::erase(chests, nullptr); });
    constexpr int maxBought = 1000;  // a damaged number would make the screen create that many slots
    _data->NumberOfUnlockedSlots() = std::clamp(*_data->NumberOfUnlockedSlots(), 0, maxBought);
}

}
