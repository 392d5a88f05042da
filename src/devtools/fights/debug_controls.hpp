#pragma once
// Buttons with which a developer controls a running fight.
#include "battle/battle.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "shell/application_settings.hpp"

namespace SFL::DebugOnly {

// Destroys its node unless cheats are enabled.
class DestroyIfNotCheatBuild : public engine::Component {
public:
    void Construct(const ApplicationSettings& settings) { _cheatsEnabled = settings.CheatsEnabled; }

private:
    void OnStart() override {
        if (!_cheatsEnabled) Owner().Destroy();
    }

    bool _cheatsEnabled = false;
    DESCRIBE(DestroyIfNotCheatBuild, ())
};

// The actions of the debug buttons. Mana and cards are given to both sides.
class DebugBehaviour : public engine::Component {
public:
    void Construct(Clashes::Battle& battle) { _battle = &battle; }

    void UnlockMana();
    void AddMana();
    void DrawCard();
    void DealDamage();  // damages the castle
    void DestroyAllUnits();
    void WinGame() { _battle->Game.WinGame(); }
    void LooseGame() { _battle->Game.LooseGame(); }
    // Restores the camp's resources, in spite of its name.
    void ResetGameTime() { _battle->Attacker.Resources.Reset(); }

private:
    std::array<Clashes::PlayerViewModel*, 2> players() const { return {&_battle->Attacker, &_battle->Defender}; }

    Clashes::Battle* _battle = nullptr;
    DESCRIBE(DebugBehaviour,
             (UnlockMana, AddMana, DrawCard, DealDamage, DestroyAllUnits, WinGame, LooseGame, ResetGameTime))
};

// Pauses the fight at the end of a turn. After that the fight can continue, or run for one more turn.
class TimerControlView : public engine::Component {
public:
    enum class State { RUNNING, PAUSING, SKIP1 };

    void Construct(Clashes::Battle& battle, Clashes::PauseFightSignal& pause);

    void PauseButtonClickedCallback() { _desiredState = State::PAUSING; }
    void PlayButtonClickedCallback();
    void Skip1ButtonClickedCallback();
    void SetRunning();
    void SetPausing();
    void SetSkip1();

private:
    void OnStart() override { show(); }
    void onTurnEnded();
    void show();

    engine::Ref<engine::Button> _pauseButton, _playButton, _skipButton;
    State _state = State::RUNNING, _desiredState = State::RUNNING;
    Clashes::Battle* _battle = nullptr;
    DESCRIBE(TimerControlView, (_pauseButton, _playButton, _skipButton, PauseButtonClickedCallback,
                                PlayButtonClickedCallback, Skip1ButtonClickedCallback))
};

// Shows the cards in the AI's hand.
class AICardDisplay : public engine::Component {
public:
    void Construct(Clashes::Battle& battle) { _hand = &battle.Defender.CardHand; }

private:
    void OnStart() override;
    void show();

    engine::Template<engine::Label> _slotPrefab;
    Clashes::CardHandViewModel* _hand = nullptr;
    std::vector<engine::Label*> _labels;  // in the order of the slots
    DESCRIBE(AICardDisplay, (_slotPrefab))
};

}
