#pragma once
// Dragging a card from the troop list or the card wheel into a slot of the deck.
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/pointers.hpp"
#include "engine/ui/show_hide.hpp"
#include "shell/texts/localize.hpp"

class ConfigService;
class MessagingService;
class MilitaryCardView;
class MilitaryService;

namespace SFL::MilitaryView {

class CardSlot;
class UpgradeCard;

// Position and state of the mouse or of a finger in the current frame.
struct PointerState {
    enum class Stage { Held, Released, Cancelled };
    static PointerState Of(const engine::Input& input, int pointerId);

    Stage Now = Stage::Cancelled;
    glm::vec2 Position{0};  // in pixels
};

// The card that follows the pointer. It tilts when it moves sideways. When it is released, it flies into a slot, or
// fades out on its way back.
class MoveCard : public engine::Component {
public:
    void Init(const std::string& id, glm::vec2 position);
    void Follow(glm::vec2 position);
    void SetPlacementInvalid(bool isInvalid) { _animator->Set("PlacementInvalid", isInvalid); }
    void FlyInto(const engine::Node& slot);
    void FadeOut();
    void DestroyCard() { Owner().Destroy(); }

    engine::Event<> OnLerpFinished;  // raised when the card has arrived in its slot

private:
    void OnLateFrame(float seconds) override;
    engine::Routine fly(glm::vec3 destination, bool lands);

    engine::Ref<MilitaryCardView> _face;
    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::Node> _tilted;
    float dropLerpTime = 0.2f;
    float _degreesPerSpeed = 0.012f;  // tilt for each canvas unit per second
    float _maxDegrees = 22;
    glm::vec3 _origin{0};
    float _lastX = 0;
    DESCRIBE(MoveCard, (_face, _animator, _tilted, dropLerpTime, _degreesPerSpeed, _maxDegrees, DestroyCard))
};

// Manages the dragged card: finds the slot beneath it, and decides whether it can be dropped there. All components
// beneath its node can ask for it.
class DragManager : public engine::Installer {
public:
    void Construct(const engine::Input& input, MessagingService& messages, const ConfigService& config);

    void AddSlot(CardSlot& slot);
    // `pointerOffset` is the pointer's position relative to the middle of the card, in pixels. Does nothing while
    // another card is being dragged.
    void DragCard(int pointerId, const std::string& id, glm::vec2 pointerOffset = {0, 0});

    bool IsCardDragged() const { return bool(_currentMoveCard); }
    CardSlot* GetCurrentSlot() const;
    int MaxCardsOfOneUnit() const;
    // True if the current slot's row has the dragged unit as often as allowed; the card in the slot counts as well.
    bool IsMaxUnitNumberReached() const;
    bool IsDropValid() const;

    engine::Event<> OnDragChanged;  // raised when a drag starts, reaches another slot, or ends
    engine::Event<> OnSlotActive, OnCardPlaced, OnLimitReached;

private:
    void Install(engine::Container& context) override { context.Instance(*this); }
    void OnFrame(float) override;
    void setCurrentSlot(CardSlot* slot);
    void release();
    void refuse();

    engine::Ref<engine::Node> Canvas;  // parent of the dragged cards
    engine::Template<MoveCard> moveCardPrefab;

    const engine::Input* _input = nullptr;
    MessagingService* _messages = nullptr;
    const ConfigService* _config = nullptr;
    std::vector<engine::Ref<CardSlot>> _slots;
    engine::Ref<MoveCard> _currentMoveCard;
    engine::Ref<CardSlot> _currentSlot;
    std::string _currentId;
    int _pointerId = engine::Pointer::Mouse;
    glm::vec2 _pointerOffset{0};
    DESCRIBE(DragManager, (Canvas, moveCardPrefab, OnSlotActive, OnCardPlaced, OnLimitReached))
};

// A card that can be dragged. The drag starts when the card is held for a moment, or pulled across the scroll
// direction. A blocked card, as in the deck, stays where it is, and the player gets a hint.
class DragCard : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    void Construct(MilitaryService& military, MessagingService& messages, DragManager& drags);
    void Init(const std::string& id);
    const std::string& Id() const { return _id; }

    bool IsBlocked = false;
    glm::vec2 ScrollAxis{0, 1};

private:
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer&) override { endHold(); }
    bool TakesDrag(glm::vec2 way) const override;
    void OnBeginDrag(const engine::Pointer& pointer) override { drag(pointer); }
    engine::Routine hold(engine::Pointer pointer);
    void endHold();
    void drag(const engine::Pointer& pointer);
    glm::vec2 grabOffset(glm::vec2 pixel) const;

    engine::Ref<MilitaryCardView> _face;
    engine::Ref<UpgradeCard> _upgrade;
    engine::Ref<engine::Animator> _animator;
    float _timeUntilFinished = 0.3f;

    MilitaryService* _military = nullptr;
    MessagingService* _messages = nullptr;
    DragManager* _drags = nullptr;
    std::string _id;
    engine::RoutineHandle _holding;
    bool _hasReportedLock = false;
    DESCRIBE(DragCard, (_face, _upgrade, _animator, _timeUntilFinished))
};

// The card in a slot.
class DropCard : public engine::Component {
public:
    void Init(const std::string& id);
    const std::string& Id() const { return _dragCard->Id(); }
    // Hides this card until `moveCard` has arrived; then it appears with a bounce.
    void AwaitLanding(MoveCard& moveCard);
    void Leave();  // fades out, and is destroyed

private:
    void land();

    engine::Ref<DragCard> _dragCard;
    engine::Ref<engine::Animator> _animator;
    engine::Subscription _landing;
    DESCRIBE(DropCard, (_dragCard, _animator))
};

// Darkens the list of cards during a drag, to show that a card can be dropped there in order to cancel.
class DeleteCardOnDrop : public engine::Component {
public:
    void Construct(DragManager& drags);

private:
    engine::Ref<engine::Animator> anim;
    DESCRIBE(DeleteCardOnDrop, (anim))
};

// Shows for a moment why a card could not be put into the deck.
class DeckHint : public engine::Component {
public:
    void Construct(DragManager& drags, MessagingService& messages);

private:
    engine::Routine showForAWhile();
    void restart();

    engine::Ref<engine::ShowHide> _bubble;
    engine::Ref<Localize> _text;
    float _seconds = 2.5f;
    engine::RoutineHandle _showing;
    DESCRIBE(DeckHint, (_bubble, _text, _seconds))
};

}
