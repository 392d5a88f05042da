#pragma once
// The player's deck as a row of slots.
#include "drag_and_drop.hpp"
#include "shell/conditions/blockables.hpp"
#include "toolkit/layout/screen_positions.hpp"

class MilitaryDeckViewModel;
class UnitSlotData;
enum class DeckCardContext;
struct MilitaryCollectionData;

namespace SFL::MilitaryView {

class UpgradePreview;

// Publishes the screen position of a card or a slot. The key ends with a unit id or an index, so that each has its own.
class CardPositionSetter : public ScreenPositionSetter {
public:
    std::string Key() const override { return ScreenPositionSetter::Key() + Addition; }

    std::string Addition;
    DESCRIBE(CardPositionSetter, (), ScreenPositionSetter)
};

// One slot of a row of the deck. It shows its card and its own level.
class CardSlot : public engine::Component {
public:
    void Construct(MilitaryDeckViewModel& deck, MilitaryCollectionData& collection, const MilitaryService& military,
                   DragManager& drags);

    void Init(int slotIndex);
    // Changes the deck at once; the card appears when `moveCard` has arrived.
    void Drop(const std::string& id, MoveCard& moveCard);

    bool Initialized() const { return _slotData != nullptr; }
    int SlotIndex() const { return _slotIndex; }
    UnitSlotData& SlotData() const { return *_slotData; }
    DropCard* Card() const { return _card.Get(); }
    MilitaryDeckViewModel& DeckModel() const { return *_deckModel; }
    bool Unlocked() const { return _unlocked; }
    // True if the dragged card can be dropped here.
    bool AllowPlacement() const { return _unlocked && !_drags->IsMaxUnitNumberReached(); }
    DeckCardContext Row() const;
    int CountInRow(const std::string& id) const;
    bool TakesCardAt(glm::vec2 pixel) const;

    bool CardMoveBlocked = false;  // while true, cards cannot be dropped here
    engine::Event<> OnLevelRaised;

private:
    void setCard(const std::string& id);
    void showLook();
    void showSlotLevel();

    bool isMandatory = true;
    bool _unlocked = true;
    std::optional<engine::Ref<engine::Node>> slotEmptyView, slotUnlockedView, slotLockedView;
    std::vector<engine::Ref<engine::Node>> slotFilledView;
    engine::Ref<engine::Node> content;
    engine::Template<DropCard> dropCardPrefab;
    engine::Ref<UpgradePreview> _upgradePreview;
    std::vector<engine::Ref<engine::Node>> _slotLevelDisplays;  // index is the level of the slot
    engine::Ref<Localize> _levelAdditionDisplay;
    engine::Ref<CardPositionSetter> _position;

    MilitaryDeckViewModel* _deckModel = nullptr;
    MilitaryCollectionData* _collection = nullptr;
    const MilitaryService* _military = nullptr;
    DragManager* _drags = nullptr;
    int _slotIndex = 0;
    UnitSlotData* _slotData = nullptr;
    engine::Ref<DropCard> _card;
    DESCRIBE(CardSlot,
             (isMandatory, _unlocked, slotEmptyView, slotUnlockedView, slotLockedView, slotFilledView, content,
              dropCardPrefab, _upgradePreview, _slotLevelDisplays, _levelAdditionDisplay, _position, OnLevelRaised))
};

// Gives each slot its position in the deck. A stored deck can have more positions than there are slots; they are kept.
class MilitaryDeckView : public engine::Component {
    void OnStart() override;

    std::vector<engine::Ref<CardSlot>> _mandatorySlots;
    DESCRIBE(MilitaryDeckView, (_mandatorySlots))
};

// Animates a slot while a card is dragged: it shows that the card can be dropped there. Beneath the card it is green,
// or red if the card is not allowed.
class SlotAnimation : public engine::Component {
public:
    void Construct(DragManager& drags);

private:
    engine::Ref<CardSlot> cardSlot;
    engine::Ref<engine::Animator> anim;
    DESCRIBE(SlotAnimation, (cardSlot, anim))
};

// Lets a tutorial prevent cards from being dropped on a slot.
class MakeSlotBlockable : public engine::Component {
public:
    void Construct(BlockableService& blockables) { _blockables = &blockables; }
    virtual BlockableID MyBlockableID() const { return _globalBlockableID; }

private:
    void OnStart() override;

    GlobalBlockableID _globalBlockableID = GlobalBlockableID::TroopsMandatoryAttackerCard;
    engine::Ref<CardSlot> _mySlot;
    BlockableService* _blockables = nullptr;
    DESCRIBE(MakeSlotBlockable, (_globalBlockableID, _mySlot))
};

// A MakeSlotBlockable with a separate id for each slot.
class MakeIndexedSlotBlockable : public MakeSlotBlockable {
public:
    BlockableID MyBlockableID() const override {
        return MakeSlotBlockable::MyBlockableID().Name + std::to_string(_index);
    }

private:
    int _index = 0;
    DESCRIBE(MakeIndexedSlotBlockable, (_index), MakeSlotBlockable)
};

}
