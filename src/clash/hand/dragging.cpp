/*
 * Carries a card from the hand to a drop area. CardDrag turns pointer events into calls to
 * CardDragService, which holds the one current drag: its slot, its pointer and the hovered area.
 * The service raises OnCardDragStart, then OnCardDrop on a release, and OnCardDragEnd last. A drag
 * that is broken off skips OnCardDrop. CardInHandActivator and CardDropReporter just listen, for
 * animations and for the action log.
 */
#include "dragging.hpp"

#include "clash/scene/scene_information.hpp"
#include "drop_areas.hpp"
#include "engine/core/input.hpp"
#include "engine/scenery/camera.hpp"
#include "foundation/async_processor.hpp"

namespace SFL::Clashes {

CardDragService::CardDragService(Battle& battle, const engine::Input& input, const engine::Interface& interface,
                                 const engine::Scenery& scenery, const UIInformation& ui)
    : _battle(battle),
      _input(input),
      _interface(interface),
      _scenery(scenery),
      _ui(ui),
      _finishing(battle.ClashFinished.Subscribe({this, &CardDragService::ResetDragging})) {}

glm::vec2 CardDragService::CurrentPosition() const {
    // Follows the finger that began the drag, so other fingers do not disturb it. If no touch has
    // this id, the mouse counts.
    const auto finger = std::ranges::find(_input.Touches(), _pointerId, &engine::Touch::Finger);
    return finger == _input.Touches().end() ? _input.Mouse() : finger->Position;
}

void CardDragService::StartDraggingCard(CardSlotViewModel& slot, int pointerId) {
    if (!CanDrag()) return;
    _slot = &slot;
    _pointerId = pointerId;
    // If the slot's card changes during the drag, for example because it is drained, the drag is
    // broken off.
    _draining = slot.GetCard().Subscribe({this, &CardDragService::ResetDragging});
    OnCardDragStart();
}

void CardDragService::StopDraggingCard() {
    if (!IsDragging()) return;
    hover();  // updates the area under the pointer, which may have moved in this frame
    // This must end before OnDrop. Otherwise a change of the slot's card during the drop would
    // reset the drag halfway.
    _draining.End();
    const bool successful = CanDrop();
    CardDropArea* area = std::exchange(_hovered, {}).Get();
    if (area) area->OnStopHover();
    OnCardDrop({area, _slot->GetCard(), successful});
    // _slot is tested again because a listener of OnCardDrop may have reset the drag.
    if (successful && _slot) area->OnDrop(*_slot);
    ResetDragging();
}

void CardDragService::ResetDragging() {
    // Several paths lead here: the end of the fight, a change of the card and a normal release.
    // The test keeps OnCardDragEnd from being raised twice for a drag.
    if (!IsDragging()) return;
    if (CardDropArea* area = std::exchange(_hovered, {}).Get()) area->OnStopHover();
    _draining.End();
    _slot = nullptr;
    _forced = {};
    OnCardDragEnd();
}

void CardDragService::StartForceCardDropArea(CardDropArea& area) {
    // The first forced area wins until it is released or the drag ends. Meanwhile hover ignores
    // what lies under the pointer.
    if (!_forced) _forced = &area;
}

void CardDragService::StopForceCardDropArea(const CardDropArea& area) {
    if (_forced.Get() == &area) _forced = {};
}

void CardDragService::hover() {
    if (!IsDragging()) return;
    CardDropArea* candidate = _forced ? _forced.Get() : identifyCardDropAreaFromWorldSpace();
    if (_hovered && _hovered.Get() != candidate) _hovered->OnStopHover();
    _hovered = candidate;
    // Called again while the area stays the same, whereas OnStopHover comes once, on leaving.
    if (candidate) candidate->OnHovering(*_slot);
}

// The lanes continue behind the interface at the top and bottom. A card that is released there must not be played.
CardDropArea* CardDragService::identifyCardDropAreaFromWorldSpace() const {
    const glm::vec2 pixel = CurrentPosition();
    const auto isOwnInterface = [&](const engine::Hit& hit) { return hit.Where->IsWithin(_ui.MainCanvas->Owner()); };
    const engine::Camera* camera = _scenery.MainCamera();
    if (!camera || std::ranges::any_of(_interface.Under(pixel), isOwnInterface)) return nullptr;
    // The first contact on the layer decides, even if it has no active area. Contacts behind it
    // are not tried.
    for (const engine::Camera::Contact& contact : camera->ContactsAt(pixel)) {
        if (contact.With->Layer != CardDropArea::CardDropAreaLayer) continue;
        CardDropArea* area = contact.With->Owner().GetActive<CardDropArea>();
        if (!area) engine::LogWarning(contact.With->Owner().Name + " lies on the layer CardDropArea, but has none");
        return area;
    }
    return nullptr;
}

void CardDrag::Construct(CardSlotViewModel& slot, CardDragService& drags, IBlockableService& blockables) {
    _slot = &slot;
    _drags = &drags;
    _blockables = &blockables;
    Keep(drags.OnCardDragEnd.Subscribe({this, &CardDrag::end}));
    // The flag is cleared directly, so end does not raise EndDragging for a slot that is going
    // away.
    Keep(slot.OnBeingDestroyed.Subscribe([this] {
        _isDragging = false;
        SetEnabled(false);
    }));
}

void CardDrag::OnPointerDown(const engine::Pointer& pointer) {
    if (!_drags->CanDrag() || _blockables->IsBlockableIDBlocked(_slot->GlobalBlockableID())) return;
    _drags->StartDraggingCard(*_slot, pointer.Id);
    _isDragging = true;
    // Keeps the card from jumping to the pointer. With the card at x = 100 and the pointer at 90
    // the grip is 10, so a pointer at 200 puts the card at 210.
    _grip = glm::vec2(Owner().Position()) - pointer.Position;
    StartDragging();
}

void CardDrag::OnPointerUp(const engine::Pointer&) {
    if (_isDragging) _drags->StopDraggingCard();
}

void CardDrag::OnLateFrame(float) {
    if (_isDragging) Owner().MoveTo({_drags->CurrentPosition() + _grip, 0});
}

// This is not called for a card that was played, because its view is already destroyed.
void CardDrag::end() {
    // The service tells every CardDrag about the end, and the flag picks the one that was dragged.
    if (std::exchange(_isDragging, false)) EndDragging();
}

void CardInHandActivator::Construct(CardDragService& drags) {
    const auto follow = [this, &drags] {
        for (const engine::Ref<engine::Animator>& animator : _objectsToActivate)
            animator->Set(_animatorKey, drags.IsDragging());
    };
    Keep(drags.OnCardDragStart.Subscribe(follow));
    Keep(drags.OnCardDragEnd.Subscribe(follow));
}

CardDropReporter::CardDropReporter(CardDragService& drags, Communication::GlobalFightObserver& observer,
                                   AsyncProcessor& processor)
    : _log(observer.ClashActions),
      _processor(processor),
      _drops(drags.OnCardDrop.Subscribe({this, &CardDropReporter::report})) {}

void CardDropReporter::report(const CardDropEventArgs& drop) {
    if (dynamic_cast<const GraveyardCardDrop*>(drop.CardDropArea))
        _log.Add(Communication::UnitGraveyardClashAction(drop.DroppedUnit, 1));
    const auto* lane = dynamic_cast<const LaneCardDrop*>(drop.CardDropArea);
    // A refused drop on an open lane is reported too, with Successful as false. Blocked lanes are
    // left out.
    if (lane && !lane->IsBlocked()) _processor.Start(reportPlay(drop.DroppedUnit, lane->LaneNumber(), drop.Successful));
}

// The card is taken by value, because the routine goes on in the next frame, when the event's
// arguments are gone. By then the area's OnDrop, which follows OnCardDrop, has run.
engine::Routine CardDropReporter::reportPlay(Card card, int lane, bool successful) {
    co_await engine::NextFrame();
    _log.Add(Communication::UnitPlayedClashAction(true, card, lane, successful));
}

}
