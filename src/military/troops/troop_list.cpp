#include "troop_list.hpp"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/assign.hpp"
#include "engine/core/characters.hpp"
#include "foundation/messaging_service.hpp"
#include "military/screen/card_view.hpp"
#include "military/services/military_service.hpp"
#include "unit_facts.hpp"
#include "upgrade_previews.hpp"

namespace SFL::MilitaryView {

void CarouselItemDivider::Place(glm::vec2 position, float heightShare) {
    engine::Rect::In(Owner()).SetAnchoredPosition(position);
    engine::CanvasGroup::In(Owner()).Alpha = std::clamp(heightShare, 0.f, 1.f);
}

void UnitElementFocusSetter::Init(const std::string& unitId, MilitaryTroopScrollViewPositioner& list) {
    _unitId = unitId;
    _list = &list;
    Subscribe();
}

void UnitElementFocusSetter::Subscribe() {
    if (_list) ElementFocusSetter::Subscribe();
    else engine::LogInfo("Trying to subscribe element focus action before initializing.");
}

void UnitElementFocusSetter::Execute() { _list->FocusOn(_unitId); }

static float degreesBetween(glm::vec2 one, glm::vec2 other) {
    return glm::degrees(std::acos(std::clamp(glm::dot(glm::normalize(one), glm::normalize(other)), -1.f, 1.f)));
}

void TroopScrollViewItemDrag::Construct(DragManager& drags, MilitaryService& military, MessagingService& messages) {
    _drags = &drags;
    _military = &military;
    _messages = &messages;
}

void TroopScrollViewItemDrag::OnPointerDown(const engine::Pointer& pointer) {
    const engine::Rect& card = engine::Rect::In(_militaryCardView->Owner());
    if (card.Contains(card.FromPixels(pointer.Position))) _cardPressedAt = Owner().GetWorld().Clock().Now;
}

bool TroopScrollViewItemDrag::IsInSector(glm::vec2 way) const {
    if (glm::length(way) < _minDargAngleCheckDistance) return true;
    const float toBothEdges = degreesBetween(_maxDragAngleVector, way) + degreesBetween(way, _minDragAngleVector);
    return std::abs(toBothEdges - degreesBetween(_minDragAngleVector, _maxDragAngleVector)) < _angleToleranceRange;
}

bool TroopScrollViewItemDrag::TakesDrag(glm::vec2 way) const { return !Blocked && isPull(way); }

bool TroopScrollViewItemDrag::isCardHeld() const {
    return _cardPressedAt && Owner().GetWorld().Clock().Now - *_cardPressedAt >= _holdSeconds;
}

// If a tutorial blocks scrolling, a drag in any direction takes the card out of the list.
bool TroopScrollViewItemDrag::isPull(glm::vec2 way) const {
    return IsInSector(way) || isCardHeld() || _scroller->IsBlocked();
}

// If the drag leaves the allowed direction before the card is taken out, it scrolls the list instead.
TroopScrollViewItemDrag::Gesture TroopScrollViewItemDrag::gestureOf(glm::vec2 way) const {
    if (!*_militaryCardView->Card()->Unlocked || !isPull(way)) return Gesture::Scrolling;
    return glm::length(way) >= _minDargDistance ? Gesture::Pulling : Gesture::Undecided;
}

void TroopScrollViewItemDrag::begin(Gesture gesture, const engine::Pointer& pointer) {
    _gesture = gesture;
    if (gesture == Gesture::Scrolling) _scroller->OnBeginDrag(pointer);
    if (gesture == Gesture::Pulling) _drags->DragCard(pointer.Id, _militaryCardView->Id());
}

void TroopScrollViewItemDrag::OnDrag(const engine::Pointer& pointer) {
    if (_gesture == Gesture::Undecided) begin(gestureOf(pointer.Position - pointer.Start), pointer);
    if (_gesture == Gesture::Scrolling) _scroller->OnDrag(pointer);
}

void TroopScrollViewItemDrag::OnEndDrag(const engine::Pointer& pointer) {
    if (std::exchange(_gesture, Gesture::Undecided) != Gesture::Scrolling) return;
    _scroller->OnEndDrag(pointer);
    const glm::vec2 way = pointer.Position - pointer.Start;
    const bool wasPulled = glm::length(way) >= _minDargDistance && IsInSector(way);
    if (wasPulled && !Blocked && !*_militaryCardView->Card()->Unlocked)
        _messages->Broadcast(GeneralEvents::CardNotUnlockedYet, _military->IsCardUnlockable(_militaryCardView->Id()));
}

// The row was scrolled out of the list, or the list was closed. Then the scroller may already be destroyed.
void TroopScrollViewItemDrag::OnDisabled() {
    _cardPressedAt.reset();
    if (_scroller) OnEndDrag({});
}

void TroopScrollViewItemHold::OnPointerDown(const engine::Pointer& pointer) {
    if (!*_militaryCardView->Card()->Unlocked) return;
    Owner().SetParent(*Owner().Parent());  // moves the row in front of the other rows
    Start(hold(pointer.Id, pointer.Position));
}

engine::Routine TroopScrollViewItemHold::hold(int pointerId, glm::vec2 start) {
    const engine::Time& time = Owner().GetWorld().Clock();
    const double end = time.Now + _timeUntilFinished;
    _animator->Set("IsHeld", true);
    while (time.Now < end) {
        const PointerState pointer = PointerState::Of(*_input, pointerId);
        if (pointer.Now != PointerState::Stage::Held || glm::distance(pointer.Position, start) > _holdThreshold) break;
        co_await engine::NextFrame();
    }
    _animator->Set("IsHeld", false);
}

void MakeUnitCardBlockable::Init(const std::string& unitId) {
    const BlockableID id = engine::NameOf(_globalBlockableID) + unitId;
    Keep(_blockables->Watch(id, [this, id] { _dragCard->Blocked = _blockables->IsBlockableIDBlocked(id); }));
}

void TroopScrollViewItem::Init(const std::string& id, MilitaryTroopScrollViewDrag& scroller,
                               MilitaryTroopScrollViewPositioner& list) {
    Owner().Name = id;
    _militaryCardView->InitCard(id);
    _summary->Init(id);
    _drag->Init(scroller);
    _upgrade->Init(id);
    _focus->Init(id, list);
    _blockable->Init(id);
    _position->Addition = id;
}

const std::string& TroopScrollViewItem::CardId() const { return _militaryCardView->Id(); }

void TroopScrollViewItem::Place(float y, float heightShare) {
    engine::Rect::In(Owner()).SetAnchoredPosition({0, y});
    engine::Placement place = Owner().Local();
    place.Scale = glm::vec3(_positionToBlend(y));
    Owner().Place(place);
    engine::CanvasGroup::In(Owner()).Alpha = _heightToOpacity(heightShare);
}

void MilitaryTroopScrollViewPositioner::OnStart() {
    std::vector<MilitaryCardData*> cards = _military->Cards();
    std::ranges::stable_sort(cards, {}, [&](const MilitaryCardData* card) {
        return _military->GetUnitCreationDataByIDAndLevel(card->CardID, 1).Manacost;
    });
    for (const MilitaryCardData* card : cards) {
        TroopScrollViewItem& item = _carouselItemPrefab.Create(_content->Owner());
        item.Init(card->CardID, *_militaryTroopScrollViewDrag, *this);
        _itemHeight = engine::Rect::In(item.Owner()).Size().y;
        _items.push_back(&item);
    }
    _bottomDivider = &_divider.Create(_content->Owner());
    _topDivider = &_divider.Create(_content->Owner());
}

// The height of the list can change with the layout or the window. Then the rows are placed again.
void MilitaryTroopScrollViewPositioner::OnLateFrame(float) {
    const float height = engine::Rect::In(Owner()).Size().y;
    if (engine::Assign(_listHeight, height)) SetOffset(_offset);
}

// At the largest offset, the last row and the divider below it are just above the lower edge of the list.
float MilitaryTroopScrollViewPositioner::maxOffset() const {
    const float roomBelowOrigin = _listHeight + _content->AnchoredPosition().y;
    const float lastRowsDepth = float(std::ssize(_items) - 1) * pitch() + _itemHeight / 2;
    return std::max(lastRowsDepth + 2 * _dividerSpacing - roomBelowOrigin, 0.f);
}

float MilitaryTroopScrollViewPositioner::heightShare(float y) const {
    return 1 + (y + _content->AnchoredPosition().y) / std::max(_listHeight, 1.f);
}

void MilitaryTroopScrollViewPositioner::SetOffset(float offset) {
    _offset = std::clamp(offset, 0.f, maxOffset());
    const float firstPosition = _offset - _itemHeight / 2;
    float position = firstPosition;
    for (const engine::Ref<TroopScrollViewItem>& item : _items) {
        const float y = position + _positionToSpacing(position);
        item->Place(y, heightShare(y + _itemHeight / 2));
        item->Owner().SetActive(heightShare(y + 2 * _itemHeight) > 0 && heightShare(y - _itemHeight) < 1);
        position -= pitch();
    }
    const float top = firstPosition + _itemHeight + _dividerSpacing;
    const float bottom = position + pitch() - _dividerSpacing;
    _topDivider->Place({0, top}, heightShare(top));
    _bottomDivider->Place({0, bottom}, heightShare(bottom));
}

float MilitaryTroopScrollViewPositioner::RestingOffset() const {
    const float onLine = std::round(_offset / pitch()) * pitch();
    return maxOffset() - _offset < std::abs(onLine - _offset) ? maxOffset() : onLine;
}

void MilitaryTroopScrollViewPositioner::FocusOn(const std::string& cardId) {
    const auto idOf = [](const auto& item) { return engine::ToLower(item->CardId()); };
    const auto item = std::ranges::find(_items, engine::ToLower(cardId), idOf);
    if (item == _items.end()) {
        engine::LogError("Couldn't focus on ID: " + cardId + "; No such item in the list.");
        return;
    }
    SetOffset(float(item - _items.begin()) * pitch());
    _militaryTroopScrollViewDrag->StopMoving();
}

}
