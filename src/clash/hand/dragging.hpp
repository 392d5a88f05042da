#pragma once
// Dragging a card from the hand to a lane or to the graveyard.
#include "battle/battle.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/pointers.hpp"
#include "shell/conditions/blockables.hpp"

class AsyncProcessor;

namespace engine {
class Scenery;
}

namespace SFL::Clashes {

struct UIInformation;

// An area on which a card can be released. If the area is in the world, its collider must be on the CardDropAreaLayer.
class CardDropArea : public engine::Component {
public:
    static constexpr int CardDropAreaLayer = 8;

    virtual void OnHovering(const CardSlotViewModel& slot) = 0;  // called in every frame
    virtual void OnStopHover() = 0;
    virtual bool CanDrop(const CardSlotViewModel& slot) const = 0;
    virtual void OnDrop(const CardSlotViewModel& slot) = 0;  // removes the card from the hand
};

struct CardDropEventArgs {
    const Clashes::CardDropArea* CardDropArea;  // null if the card was released outside of all areas
    Card DroppedUnit;
    bool Successful;
};

// Manages the dragged card, and finds the area under it. Cards can also be dragged while the battle is paused.
class CardDragService : public engine::Hooks {
public:
    CardDragService(Battle& battle, const engine::Input& input, const engine::Interface& interface,
                    const engine::Scenery& scenery, const UIInformation& ui);

    bool IsDragging() const { return _slot; }
    bool IsDraggedBy(const engine::Pointer& pointer) const { return IsDragging() && pointer.Id == _pointerId; }
    bool CanDrag() const { return !IsDragging() && _battle.IsRunning(); }
    bool IsHoveringCardDropArea() const { return bool(_hovered); }
    bool CanDrop() const { return _slot && _hovered && _hovered->CanDrop(*_slot); }
    glm::vec2 CurrentPosition() const;  // position of the mouse or finger that drags, in pixels

    void StartDraggingCard(CardSlotViewModel& slot, int pointerId);
    void StopDraggingCard();  // plays or discards the card, if the area under it accepts it
    void ResetDragging();     // puts the card back into the hand

    // Areas of the interface have priority over the lanes. If several overlap, the first one counts until the pointer
    // leaves it.
    void StartForceCardDropArea(CardDropArea& area);
    void StopForceCardDropArea(const CardDropArea& area);

    engine::Event<CardDropEventArgs> OnCardDrop;  // raised before the area's OnDrop is called
    engine::Event<> OnCardDragStart, OnCardDragEnd;

private:
    void Tick(float) override { hover(); }
    void hover();
    CardDropArea* identifyCardDropAreaFromWorldSpace() const;

    Battle& _battle;
    const engine::Input& _input;
    const engine::Interface& _interface;
    const engine::Scenery& _scenery;
    const UIInformation& _ui;
    CardSlotViewModel* _slot = nullptr;
    int _pointerId = engine::Pointer::Mouse;
    engine::Ref<CardDropArea> _hovered, _forced;
    engine::Subscription _draining, _finishing;
};

// Lets the player drag the card on its node, and keeps the card under the pointer.
class CardDrag : public engine::Component, public engine::PressHandler {
public:
    void Construct(CardSlotViewModel& slot, CardDragService& drags, IBlockableService& blockables);
    bool IsDragging() const { return _isDragging; }

    engine::Event<> StartDragging;
    engine::Event<> EndDragging;  // raised if the card is still in the hand

private:
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer&) override;
    void OnLateFrame(float) override;
    void end();

    CardSlotViewModel* _slot = nullptr;
    CardDragService* _drags = nullptr;
    IBlockableService* _blockables = nullptr;
    bool _isDragging = false;
    glm::vec2 _grip{0};  // from the pointer to the middle of the card, in pixels
    DESCRIBE(CardDrag, (StartDragging, EndDragging))
};

// Sets a parameter of its animators to true while a card is dragged.
class CardInHandActivator : public engine::Component {
public:
    void Construct(CardDragService& drags);

private:
    std::vector<engine::Ref<engine::Animator>> _objectsToActivate;
    std::string _animatorKey = "Shown";
    DESCRIBE(CardInHandActivator, (_objectsToActivate, _animatorKey))
};

// Adds the player's drops to the fight's log. Discarded cards are added at once, cards that were dropped on a lane in
// the next frame.
class CardDropReporter : public engine::Object, public engine::Hooks {
public:
    CardDropReporter(CardDragService& drags, Communication::GlobalFightObserver& observer, AsyncProcessor& processor);

private:
    void report(const CardDropEventArgs& drop);
    engine::Routine reportPlay(Card card, int lane, bool successful);

    Communication::ClashActionLog& _log;
    AsyncProcessor& _processor;
    engine::Subscription _drops;
};

}
