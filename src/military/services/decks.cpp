/*
 * Gives the deck editor one interface for changing a deck, whether for attack or defence. The view
 * model owns no cards: it holds a reference to the stored deck data, so edits take effect there at
 * once, and the data must outlive it.
 */
#include "decks.hpp"

#include "military/records/collection_data.hpp"

MilitaryDeckViewModel::MilitaryDeckViewModel(MilitaryDeckData& deckData, ::DeckType deckType)
    : DeckData(deckData), DeckType(deckType) {
    // Works on the referenced data, so the stored deck itself is tidied, not a copy.
    DeckData.CleanUpLists();
}

void MilitaryDeckViewModel::AddMandatoryCard(const std::string& id, int index) {
    engine::LogInfo("mand card added");
    DeckData.SetCard(id, DeckCardContext::Mandatory, index);
}

void MilitaryDeckViewModel::AddFreeCard(const std::string& id, int index) {
    engine::LogInfo("free card added");
    DeckData.SetCard(id, DeckCardContext::Additional, index);
}

void MilitaryDeckViewModel::RemoveMandatoryCard(const std::string& id) {
    engine::LogInfo("mand card removed");
    remove(DeckCardContext::Mandatory, id);
}

void MilitaryDeckViewModel::RemoveFreeCard(const std::string& id) {
    engine::LogInfo("free card removed");
    remove(DeckCardContext::Additional, id);
}

void MilitaryDeckViewModel::remove(DeckCardContext context, const std::string& id) {
    // A card that is not in the row is no error for the caller; it is merely logged.
    if (!DeckData.RemoveCard(context, id)) engine::LogInfo("No card with id " + id + " in deck.");
}

int MilitaryDeckViewModel::CountUnitsOfIDInMandatoryCards(const std::string& id) const {
    // Counts copies, as an id may stand in a row more than once. The DoesIdExist methods build on
    // this.
    return int(std::ranges::count(MandatoryCards(), id));
}

int MilitaryDeckViewModel::CountUnitsOfIDInFreeCards(const std::string& id) const {
    return int(std::ranges::count(FreeCards(), id));
}

void MilitaryDeckViewModel::SetUnlockedFreeCardSlots(int count) {
    // Stored before the event is raised, so that listeners already read the new number. A count of
    // 2 makes AvailableFreeCardSlots return 3.
    DeckData.UnlockedFreeCardSlots = count;
    OnUnlockedSlotsChanged();
}

MilitaryDecks::MilitaryDecks(MilitaryCollectionData& collection, DefenseDeckDataRepository& defense)
    : OffenseDeckModel(collection.OffenseDeck, DeckType::Attacker),
      DefenseDeckModel(defense.Data(), DeckType::Defender) {}
