#pragma once
// The list of all cards, sorted by mana cost. The position of a row is the height of its lower edge.
#include "card_slots.hpp"
#include "scrolling.hpp"
#include "shell/tutorials/element_focus.hpp"

namespace SFL::MilitaryView {

class MilitaryTroopScrollViewPositioner;
class TroopScrollViewItemUpgrade;
class UnitSummary;

// A line before the first or after the last card. It fades out towards the lower edge of the list or wheel.
class CarouselItemDivider : public engine::Component {
public:
    void Place(glm::vec2 position, float heightShare);
    DESCRIBE(CarouselItemDivider, ())
};

// Lets a tutorial scroll the list until the unit of this row is in focus.
class UnitElementFocusSetter : public ElementFocusSetter {
public:
    void Init(const std::string& unitId, MilitaryTroopScrollViewPositioner& list);
    std::string Key() const override { return ElementFocusSetter::Key() + " " + _unitId; }
    void Subscribe() override;
    void Execute() override;

private:
    engine::Ref<MilitaryTroopScrollViewPositioner> _list;
    std::string _unitId;
    DESCRIBE(UnitElementFocusSetter, (), ElementFocusSetter)
};

// Decides what a drag on a row does: to the right it takes the card out of the list, otherwise it scrolls the list. As
// the deck can be above the list, a card that is held for a moment first is taken out in any direction. If the card is
// locked, the player gets a hint. Distances are in pixels.
class TroopScrollViewItemDrag : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    void Construct(DragManager& drags, MilitaryService& military, MessagingService& messages);
    void Init(MilitaryTroopScrollViewDrag& scroller) { _scroller = &scroller; }
    bool IsInSector(glm::vec2 way) const;

    bool Blocked = false;

private:
    enum class Gesture { Undecided, Pulling, Scrolling };
    bool TakesDrag(glm::vec2 way) const override;
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer&) override { _cardPressedAt.reset(); }
    bool isCardHeld() const;
    bool isPull(glm::vec2 way) const;
    Gesture gestureOf(glm::vec2 way) const;
    void begin(Gesture gesture, const engine::Pointer& pointer);
    void OnDrag(const engine::Pointer& pointer) override;
    void OnEndDrag(const engine::Pointer& pointer) override;
    void OnDisabled() override;

    engine::Ref<MilitaryCardView> _militaryCardView;
    float _minDargDistance = 20;
    float _minDargAngleCheckDistance = 5;
    glm::vec2 _minDragAngleVector{7, -12};
    glm::vec2 _maxDragAngleVector{7, 12};
    float _angleToleranceRange = 5;  // degrees
    float _holdSeconds = 0.2f;

    DragManager* _drags = nullptr;
    const MilitaryService* _military = nullptr;
    MessagingService* _messages = nullptr;
    engine::Ref<MilitaryTroopScrollViewDrag> _scroller;
    std::optional<double> _cardPressedAt;  // none while only the rest of the row is pressed
    Gesture _gesture = Gesture::Undecided;
    DESCRIBE(TroopScrollViewItemDrag, (_militaryCardView, _minDargDistance, _minDargAngleCheckDistance,
                                       _minDragAngleVector, _maxDragAngleVector, _angleToleranceRange, _holdSeconds))
};

// Animates an unlocked card as held while the pointer is pressed on its row, for a limited time.
class TroopScrollViewItemHold : public engine::Component, public engine::PressHandler {
public:
    void Construct(const engine::Input& input) { _input = &input; }

private:
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnEnabled() override { _animator->Set("IsHeld", false); }  // the row may have been disabled while it was held
    engine::Routine hold(int pointerId, glm::vec2 start);

    engine::Ref<engine::Animator> _animator;
    engine::Ref<MilitaryCardView> _militaryCardView;
    float _timeUntilFinished = 2;
    float _holdThreshold = 26;  // in pixels
    const engine::Input* _input = nullptr;
    DESCRIBE(TroopScrollViewItemHold, (_animator, _militaryCardView, _timeUntilFinished, _holdThreshold))
};

// Lets a tutorial prevent a card from being dragged. Each unit has its own blockable id, which ends with the unit's id.
class MakeUnitCardBlockable : public engine::Component {
public:
    void Construct(BlockableService& blockables) { _blockables = &blockables; }
    void Init(const std::string& unitId);

private:
    GlobalBlockableID _globalBlockableID = GlobalBlockableID::TroopsCarouselCard;
    engine::Ref<TroopScrollViewItemDrag> _dragCard;
    BlockableService* _blockables = nullptr;
    DESCRIBE(MakeUnitCardBlockable, (_globalBlockableID, _dragCard))
};

// One row of the list. Its node has the name of its unit.
class TroopScrollViewItem : public engine::Component {
public:
    void Init(const std::string& id, MilitaryTroopScrollViewDrag& scroller, MilitaryTroopScrollViewPositioner& list);
    // HeightShare is the position in the list: 0 at the lower edge, 1 at the upper edge.
    void Place(float y, float heightShare);
    const std::string& CardId() const;

private:
    engine::Ref<MilitaryCardView> _militaryCardView;
    engine::Ref<UnitSummary> _summary;
    engine::Ref<TroopScrollViewItemDrag> _drag;
    engine::Ref<TroopScrollViewItemUpgrade> _upgrade;
    engine::Ref<UnitElementFocusSetter> _focus;
    engine::Ref<MakeUnitCardBlockable> _blockable;
    engine::Ref<CardPositionSetter> _position;
    engine::Curve _positionToBlend{1};  // scale of the row by its position
    engine::Curve _heightToOpacity{1};
    DESCRIBE(TroopScrollViewItem, (_militaryCardView, _summary, _drag, _upgrade, _focus, _blockable, _position,
                                   _positionToBlend, _heightToOpacity))
};

// Creates the rows and places them. The row in focus has its middle at the origin of the content.
class MilitaryTroopScrollViewPositioner : public ScrolledCards {
public:
    void Construct(const MilitaryService& military) { _military = &military; }

    float Offset() const override { return _offset; }  // at 0 the first row is in focus
    void SetOffset(float offset) override;
    float RestingOffset() const override;
    void FocusOn(const std::string& cardId);

private:
    void OnStart() override;
    void OnLateFrame(float) override;
    float pitch() const { return _itemHeight + _spacing; }
    float maxOffset() const;
    float heightShare(float y) const;

    engine::Ref<MilitaryTroopScrollViewDrag> _militaryTroopScrollViewDrag;
    engine::Template<TroopScrollViewItem> _carouselItemPrefab;
    engine::Template<CarouselItemDivider> _divider;
    engine::Ref<engine::Rect> _content;  // anchored to the upper edge of the list
    engine::Curve _positionToSpacing{0};
    float _spacing = 20;
    float _dividerSpacing = 40;

    const MilitaryService* _military = nullptr;
    std::vector<engine::Ref<TroopScrollViewItem>> _items;
    engine::Ref<CarouselItemDivider> _topDivider, _bottomDivider;
    float _offset = 0;
    float _itemHeight = 0;
    float _listHeight = 0;
    DESCRIBE(MilitaryTroopScrollViewPositioner,
             (_militaryTroopScrollViewDrag, _carouselItemPrefab, _divider, _content, _positionToSpacing, _spacing,
              _dividerSpacing),
             ScrolledCards)
};

}
