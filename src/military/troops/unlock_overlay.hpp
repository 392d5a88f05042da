#pragma once
// Overlays that present the cards that can be unlocked since the kingdom has reached a new level.
#include "engine/motion/animator.hpp"
#include "unit_facts.hpp"

class MilitaryCardView;
struct MilitaryCardData;

namespace SFL::MilitaryView {

// Shows one card until its animation is over, or until the player taps.
class CardUnlockOverlayView : public engine::Component {
public:
    void Construct(const MilitaryService& military) { _military = &military; }
    void Init(const std::string& id);
    void Finish() { _isFinished = true; }
    bool IsFinished() const { return _isFinished; }
    void FadeOut();  // destroys the overlay afterwards

private:
    engine::Ref<MilitaryCardView> _cardView;
    engine::Ref<Localize> _name, _reason;
    engine::Ref<UnitTypeDisplay> _types;
    engine::Ref<engine::Animator> _animator;
    const MilitaryService* _military = nullptr;
    bool _isFinished = false;
    DESCRIBE(CardUnlockOverlayView, (_cardView, _name, _reason, _types, _animator, Finish))
};

// Presents every new card once, one after the other. If the player leaves, the remaining cards follow next time.
class CardUnlockOverlayHandler : public engine::Component {
public:
    void Construct(const MilitaryService& military) { _military = &military; }

private:
    void OnEnabled() override { Start(present()); }
    std::vector<MilitaryCardData*> collectNewCards() const;
    engine::Routine present();

    engine::Template<CardUnlockOverlayView> _overlayPrefab;
    float _timeBetweenAnimations = 0;
    const MilitaryService* _military = nullptr;
    DESCRIBE(CardUnlockOverlayHandler, (_overlayPrefab, _timeBetweenAnimations))
};

}
