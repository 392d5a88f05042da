#pragma once
// The deck as a row of slots.
#include "drag_and_drop.hpp"
#include "shell/conditions/blockables.hpp"
#include "toolkit/layout/screen_positions.hpp"

class MilitaryDeckViewModel;
class UnitSlotData;
enum class DeckCardContext;
struct MilitaryCollectionData;

namespace SFL::MilitaryView {

class UpgradePreview;

// Publishes the place of one of several cards or slots: its key is followed by a unit id or an index.
class CardPositionSetter : public ScreenPositionSetter {
public:
    std::string Key() const override { return ScreenPositionSetter::Key() + Addition; }

    std::string Addition;
    DESCRIBE(CardPositionSetter, (), ScreenPositionSetter)
};

// One position of a row of the deck, with its card and its own level.
class CardSlot : public engine::Component {
public:
    void Construct(MilitaryDeckViewModel& deck, MilitaryCollectionData& collection, const MilitaryService& military,
                   DragManager& drags);

    void Init(int slotIndex);
    void Drop(const std::string& id, MoveCard& moveCard);  // writes the deck at once; the card shows when it has landed

    bool Initialized() const { return _slotData != nullptr; }
    int SlotIndex() const { return _slotIndex; }
    UnitSlotData& SlotData() const { return *_slotData; }
    DropCard* Card() const { return _card.Get(); }
    MilitaryDeckViewModel& DeckModel() const { return *_deckModel; }
    bool Unlocked() const { return _unlocked; }
    bool AllowPlacement() const { return _unlocked && !_drags->IsMaxUnitNumberReached(); }  // of the dragged card
    DeckCardContext Row() const;
    int CountInRow(const std::string& id) const;
    bool TakesCardAt(glm::vec2 pixel) const;

    bool CardMoveBlocked = false;  // it ignores a dragged card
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
    std::vector<engine::Ref<engine::Node>> _slotLevelDisplays;  // by slot level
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

// Gives each slot its position. Positions of a stored deck beyond the last slot stay as they are.
class MilitaryDeckView : public engine::Component {
    void OnStart() override;

    std::vector<engine::Ref<CardSlot>> _mandatorySlots;
    DESCRIBE(MilitaryDeckView, (_mandatorySlots))
};

// Lets a slot invite the dragged card, and glow green or red beneath it.
class SlotAnimation : public engine::Component {
public:
    void Construct(DragManager& drags);

private:
    engine::Ref<CardSlot> cardSlot;
    engine::Ref<engine::Animator> anim;
    DESCRIBE(SlotAnimation, (cardSlot, anim))
};

// Lets a tutorial keep cards from a slot.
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

// The same with an id for each slot.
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
