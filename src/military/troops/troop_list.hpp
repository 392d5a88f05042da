#pragma once
// The list of all cards, the cheapest on top. A row's position is the height of its lower edge.
#include "card_slots.hpp"
#include "scrolling.hpp"
#include "shell/tutorials/element_focus.hpp"

namespace SFL::MilitaryView {

class MilitaryTroopScrollViewPositioner;
class TroopScrollViewItemUpgrade;
class UnitSummary;

// A line at an end of the collection. It fades towards the lower edge of its list or wheel.
class CarouselItemDivider : public engine::Component {
public:
    void Place(glm::vec2 position, float heightShare);
    DESCRIBE(CarouselItemDivider, ())
};

// Lets a tutorial scroll the list to the unit of its row.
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

// Tells a pull to the right, which takes the row's card out, from a drag that scrolls. Who pulls a locked
// card is told why it stays. Lengths are in pixels.
class TroopScrollViewItemDrag : public engine::Component, public engine::DragHandler {
public:
    void Construct(DragManager& drags, MilitaryService& military, MessagingService& messages);
    void Init(MilitaryTroopScrollViewDrag& scroller) { _scroller = &scroller; }
    bool IsInSector(glm::vec2 way) const;

    bool Blocked = false;

private:
    enum class Gesture { Undecided, Pulling, Scrolling };
    bool TakesDrag(glm::vec2 way) const override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnEndDrag(const engine::Pointer& pointer) override;
    void OnDisabled() override { OnEndDrag({}); }  // the row was scrolled out of sight

    engine::Ref<MilitaryCardView> _militaryCardView;
    float _minDargDistance = 20;
    float _minDargAngleCheckDistance = 5;
    glm::vec2 _minDragAngleVector{7, -12};
    glm::vec2 _maxDragAngleVector{7, 12};
    float _angleToleranceRange = 5;  // degrees

    DragManager* _drags = nullptr;
    const MilitaryService* _military = nullptr;
    MessagingService* _messages = nullptr;
    engine::Ref<MilitaryTroopScrollViewDrag> _scroller;
    Gesture _gesture = Gesture::Undecided;
    DESCRIBE(TroopScrollViewItemDrag, (_militaryCardView, _minDargDistance, _minDargAngleCheckDistance,
                                       _minDragAngleVector, _maxDragAngleVector, _angleToleranceRange))
};

// Shows an unlocked card as held while the pointer rests on its row, but only for a while.
class TroopScrollViewItemHold : public engine::Component, public engine::PressHandler {
public:
    void Construct(const engine::Input& input) { _input = &input; }

private:
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnEnabled() override { _animator->Set("IsHeld", false); }  // it may have left the list while it was held
    engine::Routine hold(int pointerId, glm::vec2 start);

    engine::Ref<engine::Animator> _animator;
    engine::Ref<MilitaryCardView> _militaryCardView;
    float _timeUntilFinished = 2;
    float _holdThreshold = 26;  // pixels
    const engine::Input* _input = nullptr;
    DESCRIBE(TroopScrollViewItemHold, (_animator, _militaryCardView, _timeUntilFinished, _holdThreshold))
};

// Lets a tutorial keep a card in the list. Its id is followed by that of the unit.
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

// One row. Its node is named after its unit.
class TroopScrollViewItem : public engine::Component {
public:
    void Init(const std::string& id, MilitaryTroopScrollViewDrag& scroller, MilitaryTroopScrollViewPositioner& list);
    void Place(float y, float heightShare);  // of the list, from 0 at its lower edge
    const std::string& CardId() const;

private:
    engine::Ref<MilitaryCardView> _militaryCardView;
    engine::Ref<UnitSummary> _summary;
    engine::Ref<TroopScrollViewItemDrag> _drag;
    engine::Ref<TroopScrollViewItemUpgrade> _upgrade;
    engine::Ref<UnitElementFocusSetter> _focus;
    engine::Ref<MakeUnitCardBlockable> _blockable;
    engine::Ref<CardPositionSetter> _position;
    engine::Curve _positionToBlend{1};  // its scale
    engine::Curve _heightToOpacity{1};
    DESCRIBE(TroopScrollViewItem, (_militaryCardView, _summary, _drag, _upgrade, _focus, _blockable, _position,
                                   _positionToBlend, _heightToOpacity))
};

// Makes the rows and places them. A row on the focus line has its middle at the origin of the content.
class MilitaryTroopScrollViewPositioner : public ScrolledCards {
public:
    void Construct(const MilitaryService& military) { _military = &military; }

    float Offset() const override { return _offset; }  // 0: the first row lies on the focus line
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
    engine::Ref<engine::Rect> _content;  // hangs on the list's upper edge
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
