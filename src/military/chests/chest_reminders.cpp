/*
 * Adds a reminder for each chest that is being unlocked, timed by the seconds left until its
 * unlock timestamp.
 */
#include "chest_reminders.hpp"

#include "chest_data.hpp"

namespace SFL::Inventory {

static std::string nameKeyOf(const std::string& chestId) {
    const bool isKnown = chestId == "chest1" || chestId == "chest2" || chestId == "chest3";
    // The id's last character completes the key: "chest2" gives "clashinventory.chests.2". Other
    // ids give the fixed text, which addTo passes to Localize too.
    return isKnown ? std::string("clashinventory.chests.") + chestId.back() : "No name for this chest";
}

void ChestReminders::addTo(Reminders& reminders) {
    for (const Chest& chest : *_chests->InventoryItems()) {
        if (!chest->Is(InventoryItem::State::UNLOCKING)) continue;
        const std::string name = _texts->Localize(nameKeyOf(chest->ChestId()));
        reminders.push_back({Reminder::ID_CHEST, _clock->SecondsUntil(chest->UnlockTimestamp()),
                             _texts->Localize("localNotification.openChest.message", name)});
    }
}

}
