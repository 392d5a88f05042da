#pragma once
// A card on its way from the hand to a lane or to the graveyard.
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

// Where a card can be released. One in the world has its collider on this layer.
class CardDropArea : public engine::Component {
public:
    static constexpr int CardDropAreaLayer = 8;

    virtual void OnHovering(const CardSlotViewModel& slot) = 0;  // in every frame
    virtual void OnStopHover() = 0;
    virtual bool CanDrop(const CardSlotViewModel& slot) const = 0;
    virtual void OnDrop(const CardSlotViewModel& slot) = 0;  // takes the card out of the hand
};

struct CardDropEventArgs {
    const Clashes::CardDropArea* CardDropArea;  // none if the card was released over no area
    Card DroppedUnit;
    bool Successful;
};

// Knows which card is dragged and what lies under it. Cards can be dragged while the battle runs or is paused.
class CardDragService : public engine::Hooks {
public:
    CardDragService(Battle& battle, const engine::Input& input, const engine::Interface& interface,
                    const engine::Scenery& scenery, const UIInformation& ui);

    bool IsDragging() const { return _slot; }
    bool CanDrag() const { return !IsDragging() && _battle.IsRunning(); }
    bool IsHoveringCardDropArea() const { return bool(_hovered); }
    bool CanDrop() const { return _slot && _hovered && _hovered->CanDrop(*_slot); }
    glm::vec2 CurrentPosition() const;  // of the finger or the mouse that drags

    void StartDraggingCard(CardSlotViewModel& slot, int pointerId);
    void StopDraggingCard();  // drops it, if the area under it accepts
    void ResetDragging();     // without a drop

    // An area of the interface goes before the lanes. The first one stays until it is left.
    void StartForceCardDropArea(CardDropArea& area);
    void StopForceCardDropArea(const CardDropArea& area);

    engine::Event<CardDropEventArgs> OnCardDrop;  // before the area acts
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

// Lets the player take the card of its node, and keeps that under the pointer.
class CardDrag : public engine::Component, public engine::PressHandler {
public:
    void Construct(CardSlotViewModel& slot, CardDragService& drags, IBlockableService& blockables);
    bool IsDragging() const { return _isDragging; }

    engine::Event<> StartDragging;
    engine::Event<> EndDragging;  // and the card is still in the hand

private:
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer&) override;
    void OnLateFrame(float) override;
    void end();

    CardSlotViewModel* _slot = nullptr;
    CardDragService* _drags = nullptr;
    IBlockableService* _blockables = nullptr;
    bool _isDragging = false;
    glm::vec2 _grip{0};  // pixels from the pointer to the card's middle
    DESCRIBE(CardDrag, (StartDragging, EndDragging))
};

// Sets a switch of its animators while a card is dragged.
class CardInHandActivator : public engine::Component {
public:
    void Construct(CardDragService& drags);

private:
    std::vector<engine::Ref<engine::Animator>> _objectsToActivate;
    std::string _animatorKey = "Shown";
    DESCRIBE(CardInHandActivator, (_objectsToActivate, _animatorKey))
};

// Writes the player's drops into the log: those on the graveyard at once, those on an open lane a frame later.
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
