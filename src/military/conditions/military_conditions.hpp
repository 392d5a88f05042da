#pragma once
// What tutorials and unlock rules can ask about decks, cards and chests.
#include "military/chests/chest_data.hpp"
#include "military/records/deck_data.hpp"
#include "shell/conditions/condition.hpp"

class MilitaryService;
class UnlockConditionsTemplateRepository;
struct MilitaryCardData;

namespace SFL::Communication {
class GlobalFightObserver;
}
namespace SFL::Inventory {
class IClashInventoryService;
}

// A position of a deck holds a card, or that of a certain unit; or it is empty.
class DeckSlotFilledCondition : public Condition {
protected:
    MilitaryDeckData* _deck = nullptr;

private:
    void Activate() override;
    void evaluate();

    DeckCardContext _context = DeckCardContext::Mandatory;
    int _slotIndex = 0;
    std::string _unitID;  // empty: any
    bool _shouldBeFilled = true;
    DESCRIBE(DeckSlotFilledCondition, (_context, _slotIndex, _unitID, _shouldBeFilled), Condition)
};

// That of the attack deck.
class AttackerSlotFilledCondition : public DeckSlotFilledCondition {
public:
    void Construct(MilitaryService& military);

private:
    DESCRIBE(AttackerSlotFilledCondition, (), DeckSlotFilledCondition)
};

// That of the stored defence deck.
class DefenderSlotFilledCondition : public DeckSlotFilledCondition {
public:
    void Construct(DefenseDeckDataRepository& repository) { _deck = &repository.Data(); }

private:
    DESCRIBE(DefenderSlotFilledCondition, (), DeckSlotFilledCondition)
};

// Something about one card. It never holds for an id without a card.
class UnitCardCondition : public Condition {
public:
    void Construct(MilitaryService& military) { _military = &military; }

protected:
    virtual bool holdsFor(const MilitaryCardData& card) const = 0;

private:
    void Activate() override;

    MilitaryService* _military = nullptr;
    std::string _unitID;
    DESCRIBE(UnitCardCondition, (_unitID), Condition)
};

// The card has reached a level, counted from 0.
class UnitLevelReachedCondition : public UnitCardCondition {
    bool holdsFor(const MilitaryCardData& card) const override;

    int _levelToReach = 0;
    DESCRIBE(UnitLevelReachedCondition, (_levelToReach), UnitCardCondition)
};

// The card is unlocked, or still locked.
class UnitUnlockedCondition : public UnitCardCondition {
    bool holdsFor(const MilitaryCardData& card) const override;

    bool _shouldBeUnlocked = true;
    DESCRIBE(UnitUnlockedCondition, (_shouldBeUnlocked), UnitCardCondition)
};

// Holds from the moment in which the player takes the chest of a fight until he leaves that fight.
class ChestCollectedCondition : public Condition {
public:
    void Construct(SFL::Communication::GlobalFightObserver& fight) { _fight = &fight; }

private:
    void Activate() override;

    SFL::Communication::GlobalFightObserver* _fight = nullptr;
    DESCRIBE(ChestCollectedCondition, (), Condition)
};

// Something about one slot of the chest inventory.
class ChestSlotCondition : public Condition {
public:
    void Construct(SFL::Inventory::IClashInventoryService& inventory) { _inventory = &inventory; }

protected:
    virtual bool holdsFor(const SFL::Inventory::InventoryItem* chest) const = 0;  // none: the slot is empty

private:
    void Activate() override;
    void evaluate();

    SFL::Inventory::IClashInventoryService* _inventory = nullptr;
    int _index = 0;
    DESCRIBE(ChestSlotCondition, (_index), Condition)
};

// The slot holds a chest in a certain state.
class ChestInSlotWithIDHasStateCondition : public ChestSlotCondition {
    bool holdsFor(const SFL::Inventory::InventoryItem* chest) const override { return chest && chest->Is(_state); }

    SFL::Inventory::InventoryItem::State _state = SFL::Inventory::InventoryItem::State::NEW;
    DESCRIBE(ChestInSlotWithIDHasStateCondition, (_state), ChestSlotCondition)
};

// The slot holds a chest, or is empty.
class ChestIsInSlotWithIDCondition : public ChestSlotCondition {
    bool holdsFor(const SFL::Inventory::InventoryItem* chest) const override {
        return (chest != nullptr) == _slotShouldBeFilled;
    }

    bool _slotShouldBeFilled = true;
    DESCRIBE(ChestIsInSlotWithIDCondition, (_slotShouldBeFilled), ChestSlotCondition)
};

// The player may fight other players.
class MatchMakingActiveCondition : public Condition {
public:
    void Construct(UnlockConditionsTemplateRepository& unlocks) { _unlocks = &unlocks; }

private:
    void Activate() override;

    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    DESCRIBE(MatchMakingActiveCondition, (), Condition)
};
