#pragma once
#include "engine/core/container.hpp"
#include "military/records/deck_data.hpp"

struct MilitaryCollectionData;

// Changes one deck for the deck editor. The constructor removes empty positions from the deck's rows.
class MilitaryDeckViewModel {
public:
    MilitaryDeckViewModel(MilitaryDeckData& deckData, ::DeckType deckType);

    MilitaryDeckData& DeckData;
    const ::DeckType DeckType;

    const MilitaryDeckData::Row& MandatoryCards() const { return DeckData.MandatoryCards; }
    const MilitaryDeckData::Row& FreeCards() const { return DeckData.FreeCards; }

    void AddMandatoryCard(const std::string& id, int index);
    void AddFreeCard(const std::string& id, int index);
    void RemoveMandatoryCard(const std::string& id);
    void RemoveFreeCard(const std::string& id);

    int CountUnitsOfIDInMandatoryCards(const std::string& id) const;
    int CountUnitsOfIDInFreeCards(const std::string& id) const;
    bool DoesIdExistInMandatoryCards(const std::string& id) const { return CountUnitsOfIDInMandatoryCards(id) > 0; }
    bool DoesIdExistInfreeCards(const std::string& id) const { return CountUnitsOfIDInFreeCards(id) > 0; }

    int UnlockedFreeCardSlots() const { return DeckData.UnlockedFreeCardSlots; }
    int AvailableFreeCardSlots() const { return UnlockedFreeCardSlots() + 1; }
    void SetUnlockedFreeCardSlots(int count);
    engine::Event<> OnUnlockedSlotsChanged;

private:
    void remove(DeckCardContext context, const std::string& id);
};

// The player's two decks. It is created at the start, so that the decks have no empty positions in any fight.
struct MilitaryDecks : engine::Hooks {
    MilitaryDecks(MilitaryCollectionData& collection, DefenseDeckDataRepository& defense);

    MilitaryDeckViewModel OffenseDeckModel, DefenseDeckModel;
};
