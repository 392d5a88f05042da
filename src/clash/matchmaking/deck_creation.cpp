#include "deck_creation.hpp"

#include "clash/scene/navigation.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/scenes.hpp"
#include "match_data.hpp"
#include "military/services/military_service.hpp"
#include "profile/alias.hpp"

namespace SFL {

using Clashes::Card;
using Clashes::Cards;

Cards DeckCreationService::CreateUnitTemplateList(const OpponentDeckData& deck, bool isScripted) const {
    Cards cards;
    for (const OpponentCardData& entry : deck.Deck)
        if (!entry.Id.empty()) cards.push_back(CreateUnitTemplate(entry.Id, entry.Level, isScripted));
    std::erase(cards, nullptr);
    return cards;
}

Cards DeckCreationService::CreateUnitTemplateList(const MilitaryDeckData::Row& ids) const {
    Cards cards;
    for (int slot = 0; slot < std::ssize(ids); ++slot)
        if (!ids[slot].empty()) cards.push_back(CreateUnitTemplateBySlotIndex(ids[slot], slot));
    std::erase(cards, nullptr);
    return cards;
}

Card DeckCreationService::CreateUnitTemplate(const std::string& id, int level, bool isScripted) const {
    if (_military.IsKnown(id))
        return isScripted ? Clashes::CreateCard(*_units.Find(id), level, _config)
                          : Clashes::CreateCheckedCard(_units, id, level, _config);
    engine::LogError("The deck has the unknown card " + id);
    return nullptr;
}

Card DeckCreationService::CreateUnitTemplate(const std::string& id) const {
    return CreateUnitTemplate(id, _military.GetLevelByID(id));
}

Card DeckCreationService::CreateUnitTemplateBySlotIndex(const std::string& id, int slotIndex) const {
    return CreateUnitTemplate(id, _military.GetLevelByID(id) + _military.GetSlotLevelBonus(slotIndex));
}

void DeckCreationInstaller::Install(engine::Container& context) { context.Single<DeckCreationService>(); }

void InitializeClash::Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                                Clashes::IClashNavigationHandler& navigation,
                                const Clashes::Matchmaking::IMatchHandler& matches, const DeckCreationService& decks,
                                const PlayerAliasViewModel& alias, const KingdomData& kingdom) {
    _attacker = &attacker.Data;
    _defender = &defender.Data;
    _navigation = &navigation;
    _matches = &matches;
    _decks = &decks;
    _alias = &alias;
    _kingdom = &kingdom;
}

void InitializeClash::StartClash() {
    bool isReady = false;
    engine::Guard(typeid(*this), [&] { isReady = createPlayers(); });
    if (isReady) {
        _navigation->NavigateToFight();
    } else {
        engine::LogWarning("There is no fight without a match and two decks.");
        _navigation->NavigateBack();
    }
}

bool InitializeClash::createPlayers() {
    const Clashes::Matchmaking::MatchData* match = _matches->CurrentMatchData();
    if (!match) return false;
    const Cards attack = _decks->CreateUnitTemplateList(match->AttackerDeck.MandatoryCards);
    const Cards defense = _decks->CreateUnitTemplateList(match->OpponentDefenderDeck, !match->MatchmakingFight);
    if (attack.empty() || defense.empty()) return false;

    _defender->Name = match->OpponentProfileData.PlayerName;
    _defender->Portrait = match->OpponentPictureKey;
    _defender->Level = match->OpponentProfileData.KingdomLevelData;
    _defender->DefendingDeck = defense;

    _attacker->Name = _alias->PlayerName();
    _attacker->Portrait = _alias->OwnImageKey();
    _attacker->Level = _kingdom->Level;
    _attacker->AttackingDeck = attack;
    return true;
}

void DeckCreationSceneLoader::OnStart() { _scenes->Load(_scene.substr(_scene.rfind('/') + 1)); }

}
