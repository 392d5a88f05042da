#include "deck_data.hpp"

#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"

MilitaryDeckData::Row MilitaryDeckData::AllCards() const {
    Row all = MandatoryCards;
    all.insert(all.end(), FreeCards.begin(), FreeCards.end());
    return all;
}

void MilitaryDeckData::SetCard(const std::string& id, DeckCardContext context, int index) {
    if (index < 0) throw std::out_of_range("a deck has no position " + std::to_string(index));
    Row& row = getCards(context);
    // A copy, because `id` may refer to an entry of the row, which is moved when the row grows.
    const std::string card = id;
    if (index >= std::ssize(row)) row.resize(index + 1);
    if (row[index] == card) return;
    row[index] = card;
    OnDeckCardChanged(card, context, index);
}

void MilitaryDeckData::RemoveCard(DeckCardContext context, int index) {
    Row& row = getCards(context);
    if (index < 0 || index >= std::ssize(row)) return;
    row[index].clear();
    OnDeckCardChanged("", context, index);
}

bool MilitaryDeckData::RemoveCard(DeckCardContext context, const std::string& id) {
    const Row& row = getCards(context);
    const auto found = std::ranges::find(row, id);
    if (found == row.end()) return false;
    RemoveCard(context, int(found - row.begin()));
    return true;
}

void MilitaryDeckData::CleanUpLists() {
    std::erase(MandatoryCards, "");
    std::erase(FreeCards, "");
}

void DefenseDeckDataRepository::LoadDataSpecific() {
    if (!loadStored()) _data.emplace().MandatoryCards = Section<UnitCollectionDataConfig>(_config)._defenderStartDeck;
}
