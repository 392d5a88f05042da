#include "badges.hpp"

#include "economy/kingdom_data.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"

// Counts the cards that can be unlocked and were not presented yet. A card that is already unlocked is never presented.
static int newCards(const MilitaryService& military) {
    return int(std::ranges::count_if(military.Cards(), [&](const MilitaryCardData* card) {
        if (*card->UnlockableOverlaySeen || *card->Unlocked) return false;
        return military.GetUnlockLevelByID(card->CardID) > 0 && military.IsCardUnlockable(card->CardID);
    }));
}

static int waitingChests(SFL::Inventory::IClashInventoryService& chests) {
    using enum SFL::Inventory::InventoryItem::State;
    const auto isWaiting = [](const SFL::Inventory::Chest& chest) { return chest->Is(NEW) || chest->Is(UNLOCKED); };
    return int(std::ranges::count_if(*chests.Data().InventoryItems(), isWaiting));
}

void MilitaryBadge::countCards(MilitaryService& military, const KingdomData& kingdom) {
    const engine::Callback<> onChange{this, &MenuNotification::update};
    Keep(kingdom.Level.Subscribe(onChange));
    for (const MilitaryCardData* card : military.Cards()) {
        Keep(card->UnlockableOverlaySeen.Subscribe(onChange));
        Keep(card->Unlocked.Subscribe(onChange));
    }
    _counts.push_back([&military] { return newCards(military); });
}

void MilitaryBadge::countChests(SFL::Inventory::IClashInventoryService& chests) {
    Keep(chests.OnChestsChanged.Subscribe({this, &MenuNotification::update}));
    _counts.push_back([&chests] { return waitingChests(chests); });
}

int MilitaryBadge::count() {
    int sum = 0;
    for (const auto& count : _counts) sum += count();
    return sum;
}

void MilitaryNotification::Construct(MilitaryService& military, const KingdomData& kingdom,
                                     SFL::Inventory::IClashInventoryService& chests,
                                     const DefenseReportStatus& reports) {
    _reports = &reports;
    countCards(military, kingdom);
    countChests(chests);
    Keep(reports.UnseenOfflineFights.Subscribe({this, &MenuNotification::update}));
}

bool MilitaryNotification::ShouldShowNotification() {
    return MilitaryBadge::ShouldShowNotification() || _reports->UnseenOfflineFights;
}
