/*
 * Carries a card from the press that picks it up to the slot that takes it. DragCard turns a long
 * press, or a pull across the scroll axis, into a request to DragManager, which creates a MoveCard
 * and then, frame by frame, moves it with the pointer and looks for the slot beneath. On release
 * the card is handed to the slot, or fades out on its way back. A landing MoveCard raises
 * OnLerpFinished, which makes the DropCard that waits for it appear. Refusals travel as events and
 * messages, which DeckHint turns into text.
 */
#include "drag_and_drop.hpp"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "card_slots.hpp"
#include "engine/core/input.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"
#include "foundation/messaging_service.hpp"
#include "military/screen/card_view.hpp"
#include "military/services/decks.hpp"
#include "military/services/military_service.hpp"
#include "upgrade_previews.hpp"

namespace SFL::MilitaryView {

PointerState PointerState::Of(const engine::Input& input, int pointerId) {
    if (pointerId == engine::Pointer::Mouse)
        return {input.IsHeld(engine::MouseButton::Left) ? Stage::Held : Stage::Released, input.Mouse()};
    const auto touch = std::ranges::find(input.Touches(), pointerId, &engine::Touch::Finger);
    // A finger that is no longer listed gives the default state, Cancelled at (0, 0), so losing a
    // finger ends the drag without a drop.
    if (touch == input.Touches().end()) return {};
    if (touch->Now == engine::Touch::Stage::Cancelled) return {Stage::Cancelled, touch->Position};
    return {touch->Now == engine::Touch::Stage::Ended ? Stage::Released : Stage::Held, touch->Position};
}

void MoveCard::Init(const std::string& id, glm::vec2 position) {
    _face->InitCard(id);
    // The node must be moved before the next two lines read it: _origin is where a refused card
    // flies back to, and _lastX keeps the first tilt from seeing a jump.
    Follow(position);
    _origin = Owner().Position();
    _lastX = Owner().Local().Position.x;
    _animator->Trigger("DrawCard");
}

void MoveCard::Follow(glm::vec2 position) { Owner().MoveTo({position, 0}); }

void MoveCard::FlyInto(const engine::Node& slot) {
    _animator->Trigger("DropCard");
    Start(fly(slot.Position(), true));
}

void MoveCard::FadeOut() {
    _animator->Trigger("FadeOut");
    Start(fly(_origin, false));
}

// The start point and start time are read once, so the slot must not move during the flight. With
// dropLerpTime 0.2, a share of 0.25 is reached after 0.05 seconds. The share is capped at 1, so
// the last step ends at the destination itself, however long that frame was.
engine::Routine MoveCard::fly(glm::vec3 destination, bool lands) {
    const engine::Time& time = Owner().GetWorld().Clock();
    const double start = time.Now;
    const glm::vec3 from = Owner().Position();
    for (float share = 0; share < 1;) {
        co_await engine::NextFrame();
        share = std::min(float(time.Now - start) / dropLerpTime, 1.f);
        Owner().MoveTo(glm::mix(from, destination, engine::Eased(engine::Ease::QuadOut, share)));
    }
    // A card that fades out raises no OnLerpFinished and is not destroyed by this routine.
    if (!lands) co_return;
    // Raised before the card is destroyed, so that subscribers run while it still exists.
    OnLerpFinished();
    DestroyCard();
}

void MoveCard::OnLateFrame(float seconds) {
    constexpr float Stiffness = 14;  // per second
    // Avoids a division by zero below, and leaves _lastX alone, so the movement counts in the next
    // frame.
    if (seconds <= 0) return;
    const float x = Owner().Local().Position.x;
    const float speed = (x - std::exchange(_lastX, x)) / seconds;
    // The card leans against its movement: 1000 units per second to the right give -12 degrees,
    // and from about 1833 units per second on the tilt stays at 22.
    const float wanted = std::clamp(-speed * _degreesPerSpeed, -_maxDegrees, _maxDegrees);
    engine::Placement place = _tilted->Local();
    // The exponential makes the smoothing independent of the frame rate. At 60 frames a second
    // about 79 % of the old tilt remains after one frame; two frames of half the length leave the
    // same.
    place.Turn.z = glm::mix(wanted, place.Turn.z, std::exp(-Stiffness * seconds));
    _tilted->Place(place);
}

void DragManager::Construct(const engine::Input& input, MessagingService& messages, const ConfigService& config) {
    _input = &input;
    _messages = &messages;
    _config = &config;
}

void DragManager::AddSlot(CardSlot& slot) { _slots.push_back(&slot); }

CardSlot* DragManager::GetCurrentSlot() const { return _currentSlot.Get(); }

void DragManager::DragCard(int pointerId, const std::string& id, glm::vec2 pointerOffset) {
    // A long press and a pull of the same card can both ask for a drag, as can a second finger;
    // the first request wins.
    if (IsCardDragged()) return;
    _pointerId = pointerId;
    _pointerOffset = pointerOffset;
    _currentId = id;
    _currentMoveCard = &moveCardPrefab.Create(*Canvas);
    _currentMoveCard->Init(id, PointerState::Of(*_input, pointerId).Position - pointerOffset);
    OnDragChanged();
}

int DragManager::MaxCardsOfOneUnit() const {
    return Section<UnitCollectionDataConfig>(*_config)._maxAmoutOfOneUnitType;
}

bool DragManager::IsMaxUnitNumberReached() const {
    return _currentSlot && _currentSlot->CountInRow(_currentId) >= MaxCardsOfOneUnit();
}

bool DragManager::IsDropValid() const { return _currentSlot && _currentSlot->AllowPlacement(); }

// The slot is updated before a release is handled, so that the card lands where the pointer was released.
void DragManager::OnFrame(float) {
    if (!IsCardDragged()) return;
    const PointerState pointer = PointerState::Of(*_input, _pointerId);
    if (pointer.Now == PointerState::Stage::Cancelled) {
        // Without a slot IsDropValid() is false, so the release below lets the card fade out and
        // gives no hint.
        setCurrentSlot(nullptr);
    } else {
        _currentMoveCard->Follow(pointer.Position - _pointerOffset);
        const auto isBeneath = [&](const engine::Ref<CardSlot>& slot) { return slot->TakesCardAt(pointer.Position); };
        // If slots overlap, the one that was added first gets the card.
        const auto slot = std::ranges::find_if(_slots, isBeneath);
        setCurrentSlot(slot == _slots.end() ? nullptr : slot->Get());
    }
    if (pointer.Now != PointerState::Stage::Held) release();
}

void DragManager::setCurrentSlot(CardSlot* slot) {
    if (slot == _currentSlot.Get()) return;
    // Must be set before IsMaxUnitNumberReached(), which reads it. Without a slot that method
    // returns false, which also clears the invalid mark when the card leaves a slot.
    _currentSlot = slot;
    _currentMoveCard->SetPlacementInvalid(IsMaxUnitNumberReached());
    if (slot) OnSlotActive();
    OnDragChanged();
}

void DragManager::release() {
    if (IsDropValid()) {
        _currentSlot->Drop(_currentId, *_currentMoveCard);
        OnCardPlaced();
    } else {
        refuse();
    }
    // Cleared only now, because the slot, refuse() and the listeners of OnCardPlaced may still
    // need the drag. Listeners of OnDragChanged then find it ended. The MoveCard itself flies on,
    // and a new drag can already start.
    _currentMoveCard = nullptr;
    _currentSlot = nullptr;
    OnDragChanged();
}

void DragManager::refuse() {
    _currentMoveCard->FadeOut();
    if (!_currentSlot) return;
    if (IsMaxUnitNumberReached()) OnLimitReached();
    const DropCard* card = _currentSlot->Card();
    // Counts the unit of the card that lies in the slot, not the dragged one. With a limit of 3, a
    // lying card found twice in the row sends the message, one found three times does not.
    if (card && _currentSlot->CountInRow(card->Id()) < MaxCardsOfOneUnit())
        _messages->Broadcast(GeneralEvents::ToManyCardsOfUnitType, _currentSlot->Row(),
                             _currentSlot->DeckModel().DeckType);
}

void DragCard::Construct(MilitaryService& military, MessagingService& messages, DragManager& drags) {
    _military = &military;
    _messages = &messages;
    _drags = &drags;
}

void DragCard::Init(const std::string& id) {
    _id = id;
    _face->InitCard(id);
    _upgrade->Init(id);
}

void DragCard::OnPointerDown(const engine::Pointer& pointer) {
    _animator->Set("isHeld", true);
    // A blocked card shows the press but starts no hold, so only a pull leads to its hint.
    if (!IsBlocked) _holding = Start(hold(pointer));
}

// With the scroll axis (0, 1), a way of (8, 3) starts a drag, while (3, 8) and the tie (5, 5) do
// not. Swapping the components gives the crosswise direction only for a horizontal or vertical
// axis. A blocked card takes pulls in all directions.
bool DragCard::TakesDrag(glm::vec2 way) const {
    const glm::vec2 across(ScrollAxis.y, ScrollAxis.x);
    return IsBlocked || std::abs(glm::dot(way, across)) > std::abs(glm::dot(way, ScrollAxis));
}

// Takes the pointer by value, because the routine resumes long after the caller's reference may
// have ended.
engine::Routine DragCard::hold(engine::Pointer pointer) {
    co_await engine::Seconds(_timeUntilFinished);
    _animator->Set("isHeld", false);
    drag(pointer);
}

void DragCard::endHold() {
    _holding.Stop();
    _animator->Set("isHeld", false);
}

// If the pointer is on the card's face, the card keeps its position relative to the pointer. Otherwise its middle jumps
// to the pointer.
glm::vec2 DragCard::grabOffset(glm::vec2 pixel) const {
    const engine::Rect& face = engine::Rect::In(_face->Owner());
    // A press at (110, 205) on a card at (100, 200) gives (10, 5), which DragManager subtracts
    // from the pointer's position in each frame.
    return face.Contains(face.FromPixels(pixel)) ? pixel - glm::vec2(_face->Owner().Position()) : glm::vec2(0);
}

void DragCard::drag(const engine::Pointer& pointer) {
    if (IsBlocked) _messages->Broadcast(GeneralEvents::CannotRemoveMandatoryCard);
    else if (_military->IsCardUnlocked(_id)) _drags->DragCard(pointer.Id, _id, grabOffset(pointer.Start));
    else if (!std::exchange(_hasReportedLock, true))
        _messages->Broadcast(GeneralEvents::CardNotUnlockedYet, _military->IsCardUnlockable(_id));
}

void DropCard::Init(const std::string& id) {
    _dragCard->Init(id);
    _dragCard->IsBlocked = true;
}

void DropCard::AwaitLanding(MoveCard& moveCard) {
    Owner().SetActive(false);
    _landing = moveCard.OnLerpFinished.Subscribe({this, &DropCard::land});
}

void DropCard::land() {
    Owner().SetActive(true);
    _animator->Trigger("Bounce");
}

void DropCard::Leave() {
    // Ended first, so that a MoveCard still in flight cannot activate and bounce a card that is
    // leaving.
    _landing.End();
    _animator->Trigger("Leave");
    Owner().DestroyAfter(_animator->ClipSeconds("Leaving"));
}

void DeleteCardOnDrop::Construct(DragManager& drags) {
    Keep(drags.OnDragChanged.Subscribe([this, &drags] { anim->Set("Remove", drags.IsCardDragged()); }));
}

void DeckHint::Construct(DragManager& drags, MessagingService& messages) {
    Keep(drags.OnLimitReached.Subscribe([this, &drags] {
        _text->Show({"troops.hint.limit"}, drags.MaxCardsOfOneUnit());
        restart();
    }));
    Keep(messages.Subscribe(GeneralEvents::CannotRemoveMandatoryCard, [this] {
        _text->Show({"troops.hint.fromList"});
        restart();
    }));
    Keep(messages.Subscribe(GeneralEvents::CardNotUnlockedYet, [this](bool isUnlockable) {
        _text->Show({isUnlockable ? "troops.hint.unlockFirst" : "troops.hint.locked"});
        restart();
    }));
}

void DeckHint::restart() {
    // The earlier routine would hide the new hint too soon: after hints at 0 and 2 seconds, the
    // bubble has to stay until 4.5, not vanish at 2.5.
    _showing.Stop();
    _showing = Start(showForAWhile());
}

engine::Routine DeckHint::showForAWhile() {
    _bubble->Show();
    co_await engine::Seconds(_seconds);
    _bubble->Hide();
}

}
