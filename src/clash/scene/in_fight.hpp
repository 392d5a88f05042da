#pragma once
// For components outside of the fight's scene that must be hidden during a fight.
#include "battle/bridge/fight_observer.hpp"
#include "engine/ui/canvas.hpp"

namespace SFL::Communication {

class InFightComponent : public engine::Component {
public:
    void Construct(const GlobalFightObserver& observer) { _observer = &observer; }

protected:
    virtual void follow(bool isInFight) = 0;

private:
    void OnStart() override {
        Keep(_observer->IsInFight.Subscribe([this] { follow(_observer->IsInFight); }));
    }

    const GlobalFightObserver* _observer = nullptr;
    DESCRIBE(InFightComponent, ())
};

// Disables its node during a fight.
class DeactivateInFight : public InFightComponent {
    void follow(bool isInFight) override { Owner().SetActive(!isInFight); }
    DESCRIBE(DeactivateInFight, (), InFightComponent)
};

// Makes a canvas group invisible during a fight, and ignores its input.
class HideInFight : public InFightComponent {
    void follow(bool isInFight) override {
        _canvasGroup->Alpha = isInFight ? 0 : 1;
        _canvasGroup->IsInteractable = !isInFight;
        _canvasGroup->CatchesPointer = !isInFight;
    }

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    DESCRIBE(HideInFight, (_canvasGroup), InFightComponent)
};

}
