#include "badges.hpp"

#include "economy/kingdom_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"

void MilitaryNotification::Construct(MilitaryService& military, const KingdomData& kingdom,
                                     SFL::Inventory::IClashInventoryService& chests,
                                     const DefenseReportStatus& reports) {
    _military = &military;
    _chests = &chests;
    _reports = &reports;

    const engine::Callback<> onChange{this, &MenuNotification::update};
    Keep(kingdom.Level.Subscribe(onChange));
    Keep(chests.OnChestsChanged.Subscribe(onChange));
    Keep(reports.UnseenOfflineFights.Subscribe(onChange));
    for (const MilitaryCardData* card : military.Cards()) {
        Keep(card->UnlockableOverlaySeen.Subscribe(onChange));
        Keep(card->Unlocked.Subscribe(onChange));
    }
}

int MilitaryNotification::count() { return newCards() + waitingChests() + (*_reports->UnseenOfflineFights ? 1 : 0); }

// Counts the cards that can be unlocked and were not presented yet. A card that is already unlocked is never presented.
int MilitaryNotification::newCards() const {
    return int(std::ranges::count_if(_military->Cards(), [&](const MilitaryCardData* card) {
        if (*card->UnlockableOverlaySeen || *card->Unlocked) return false;
        return _military->GetUnlockLevelByID(card->CardID) > 0 && _military->IsCardUnlockable(card->CardID);
    }));
}

int MilitaryNotification::waitingChests() const {
    using enum SFL::Inventory::InventoryItem::State;
    const auto isWaiting = [](const SFL::Inventory::Chest& chest) { return chest->Is(NEW) || chest->Is(UNLOCKED); };
    return int(std::ranges::count_if(*_chests->Data().InventoryItems(), isWaiting));
}
