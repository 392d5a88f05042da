/*
 * Keeps the conditions in step with the game. Each Activate subscribes to its source of data, and
 * the handlers work out the result again and report it through setFulfilled. The base classes do
 * this wiring, so a derived class supplies only the deck or a holdsFor test.
 */
#include "military_conditions.hpp"

#include "battle/bridge/fight_observer.hpp"
#include "foundation/text_tools.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/services/military_service.hpp"
#include "shell/conditions/unlocks.hpp"

void DeckSlotFilledCondition::Activate() {
    keepWhileActive(
        _deck->OnDeckCardChanged.Subscribe(this, [this](const std::string& id, DeckCardContext context, int index) {
            engine::LogInfo(Format("iD {0} | context {1} | index {2}", id, engine::NameOf(context), index));
            evaluate();
        }));
    evaluate();
}

void DeckSlotFilledCondition::evaluate() {
    const MilitaryDeckData::Row& row = _deck->getCards(_context);
    // An index outside the row counts as an empty position: with two cards, both -1 and 2 give "".
    const std::string card = _slotIndex >= 0 && _slotIndex < std::ssize(row) ? row[_slotIndex] : "";
    const bool isFilled = !card.empty();
    setFulfilled((_unitID.Name.empty() || card == _unitID.Name) && isFilled == _shouldBeFilled);
}

void AttackerSlotFilledCondition::Construct(MilitaryService& military) { _deck = &military.GetOffenseDeck(); }

void UnitCardCondition::Activate() {
    const MilitaryCardData* card = _military->GetCardDataByID(_unitID.Name);
    // Nothing is subscribed in this case, so a card that appears later is not noticed until the
    // next Activate.
    if (!card) return setFulfilled(false);
    // The handler keeps the pointer to the card, so the card must stay in place while the
    // subscriptions last.
    const auto evaluate = [this, card] { setFulfilled(holdsFor(*card)); };
    keepWhileActive(card->Level.Subscribe(evaluate));
    keepWhileActive(card->Unlocked.Watch(evaluate));
}

bool UnitLevelReachedCondition::holdsFor(const MilitaryCardData& card) const { return *card.Level >= _levelToReach; }

bool UnitUnlockedCondition::holdsFor(const MilitaryCardData& card) const { return card.Unlocked == _shouldBeUnlocked; }

void ChestCollectedCondition::Activate() {
    // Clears an earlier result, so that a chest has to be taken while the condition is active.
    setFulfilled(false);
    keepWhileActive(_fight->OnChestCollected.Subscribe(this, [this] { setFulfilled(true); }));
    keepWhileActive(_fight->IsInFight.Subscribe(this, [this] {
        // Entering a fight changes nothing; only leaving one clears the result.
        if (!*_fight->IsInFight) setFulfilled(false);
    }));
}

void ChestSlotCondition::Activate() {
    keepWhileActive(_inventory->OnChestsChanged.Subscribe({this, &ChestSlotCondition::evaluate}));
    evaluate();
}

void ChestSlotCondition::evaluate() { setFulfilled(holdsFor(_inventory->Data().ChestInSlot(_index).get())); }

void MatchMakingActiveCondition::Activate() {
    constexpr auto matchmaking = UnlockConditionType::MatchmakingUnlocked;
    keepWhileActive(_unlocks->Watch(matchmaking, [this] { setFulfilled(_unlocks->IsUnlocked(matchmaking)); }));
}
