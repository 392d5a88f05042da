#include "collection_data.hpp"

#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"

int UnitSlotsData::GetSlotUpgradeAmount(int slotLevel) const {
    const auto found = SlotsUpgradedAmount->find(slotLevel);
    return found == SlotsUpgradedAmount->end() ? 0 : found->second;
}

void UnitSlotsData::ChangeSlotUpgradeAmount(int slotLevel, int amount) {
    SlotsUpgradedAmount.Change([&](std::map<int, int>& amounts) { amounts[slotLevel] = amount; });
}

MilitaryCardData* MilitaryCollectionData::FindCard(std::string_view id) {
    const auto found = std::ranges::find(CardCollection, id, &MilitaryCardData::CardID);
    return found == CardCollection.end() ? nullptr : &*found;
}

void MilitaryCollectionData::CreateCollection(const std::vector<std::string>& unitIds) {
    for (const std::string& id : unitIds)
        if (!FindCard(id)) CardCollection.push_back({.CardID = id});
}

void MilitaryCollectionDataRepository::LoadDataSpecific() {
    const UnitCollectionDataConfig& config = Section<UnitCollectionDataConfig>(_config);
    if (loadStored()) completeDeck();
    else _data.emplace().OffenseDeck.MandatoryCards = config._attackerStartDeck;

    std::deque<UnitSlotData>& slots = _data->UnitSlotsData.UnitSlotDatas;
    while (slots.size() < config.StartSlotConfigs.size())
        slots.emplace_back(config.StartSlotConfigs[slots.size()].StartSlotLevel);
}

// Fills a missing position with the card that the start deck has there. If the row already has too many of that card,
// it takes the first card of the row that may occur once more.
void MilitaryCollectionDataRepository::completeDeck() {
    const UnitCollectionDataConfig& config = Section<UnitCollectionDataConfig>(_config);
    MilitaryDeckData::Row& row = _data->OffenseDeck.MandatoryCards;
    const auto hasRoom = [&](const std::string& id) {
        return !id.empty() && std::ranges::count(row, id) < config._maxAmoutOfOneUnitType;
    };
    while (row.size() < config._attackerStartDeck.size()) {
        std::string id = config._attackerStartDeck[row.size()];
        if (!hasRoom(id)) {
            const auto other = std::ranges::find_if(row, hasRoom);
            if (other == row.end()) return engine::LogError("No unit ids left to fill mandatory cards");
            id = *other;
        }
        row.push_back(id);
    }
}
