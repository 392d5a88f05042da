#pragma once
// Conditions about decks, cards and chests, for tutorials and unlock rules.
#include "battle/units/unit_data.hpp"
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

// Holds while a position of a deck has a card (of a certain unit, if `_unitID` is set), or while it is empty.
class DeckSlotFilledCondition : public Condition {
protected:
    MilitaryDeckData* _deck = nullptr;

private:
    void Activate() override;
    void evaluate();

    DeckCardContext _context = DeckCardContext::Mandatory;
    int _slotIndex = 0;
    engine::AssetName<SFL::Clashes::UnitData> _unitID;  // empty: any unit
    bool _shouldBeFilled = true;
    DESCRIBE(DeckSlotFilledCondition, (_context, _slotIndex, _unitID, _shouldBeFilled), Condition)
};

// Looks at the attack deck.
class AttackerSlotFilledCondition : public DeckSlotFilledCondition {
public:
    void Construct(MilitaryService& military);

private:
    DESCRIBE(AttackerSlotFilledCondition, (), DeckSlotFilledCondition)
};

// Looks at the stored defence deck.
class DefenderSlotFilledCondition : public DeckSlotFilledCondition {
public:
    void Construct(DefenseDeckDataRepository& repository) { _deck = &repository.Data(); }

private:
    DESCRIBE(DefenderSlotFilledCondition, (), DeckSlotFilledCondition)
};

// Base of conditions about one card. They never hold if the player has no card with that id.
class UnitCardCondition : public Condition {
public:
    void Construct(MilitaryService& military) { _military = &military; }

protected:
    virtual bool holdsFor(const MilitaryCardData& card) const = 0;

private:
    void Activate() override;

    MilitaryService* _military = nullptr;
    engine::AssetName<SFL::Clashes::UnitData> _unitID;
    DESCRIBE(UnitCardCondition, (_unitID), Condition)
};

// Holds if the card has reached a level. The first level is 0.
class UnitLevelReachedCondition : public UnitCardCondition {
    bool holdsFor(const MilitaryCardData& card) const override;

    int _levelToReach = 0;
    DESCRIBE(UnitLevelReachedCondition, (_levelToReach), UnitCardCondition)
};

// Holds while the card is unlocked, or while it is locked.
class UnitUnlockedCondition : public UnitCardCondition {
    bool holdsFor(const MilitaryCardData& card) const override;

    bool _shouldBeUnlocked = true;
    DESCRIBE(UnitUnlockedCondition, (_shouldBeUnlocked), UnitCardCondition)
};

// Holds from the moment when the player takes the chest of a fight until they leave that fight.
class ChestCollectedCondition : public Condition {
public:
    void Construct(SFL::Communication::GlobalFightObserver& fight) { _fight = &fight; }

private:
    void Activate() override;

    SFL::Communication::GlobalFightObserver* _fight = nullptr;
    DESCRIBE(ChestCollectedCondition, (), Condition)
};

// Base of conditions about one slot of the chest inventory.
class ChestSlotCondition : public Condition {
public:
    void Construct(SFL::Inventory::IClashInventoryService& inventory) { _inventory = &inventory; }

protected:
    virtual bool holdsFor(const SFL::Inventory::InventoryItem* chest) const = 0;  // null: the slot is empty

private:
    void Activate() override;
    void evaluate();

    SFL::Inventory::IClashInventoryService* _inventory = nullptr;
    int _index = 0;
    DESCRIBE(ChestSlotCondition, (_index), Condition)
};

// Holds while the slot has a chest in a certain state.
class ChestInSlotWithIDHasStateCondition : public ChestSlotCondition {
    bool holdsFor(const SFL::Inventory::InventoryItem* chest) const override { return chest && chest->Is(_state); }

    SFL::Inventory::InventoryItem::State _state = SFL::Inventory::InventoryItem::State::NEW;
    DESCRIBE(ChestInSlotWithIDHasStateCondition, (_state), ChestSlotCondition)
};

// Holds while the slot has a chest, or while it is empty.
class ChestIsInSlotWithIDCondition : public ChestSlotCondition {
    bool holdsFor(const SFL::Inventory::InventoryItem* chest) const override {
        return (chest != nullptr) == _slotShouldBeFilled;
    }

    bool _slotShouldBeFilled = true;
    DESCRIBE(ChestIsInSlotWithIDCondition, (_slotShouldBeFilled), ChestSlotCondition)
};

// Holds when fights against other players are unlocked.
class MatchMakingActiveCondition : public Condition {
public:
    void Construct(UnlockConditionsTemplateRepository& unlocks) { _unlocks = &unlocks; }

private:
    void Activate() override;

    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    DESCRIBE(MatchMakingActiveCondition, (), Condition)
};
