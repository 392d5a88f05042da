#pragma once
// Views before the start and after the end of the battle.
#include "engine/core/node.hpp"
#include "engine/motion/animator.hpp"
#include "fight_reward.hpp"

namespace SFL {

// Raises events when the animator of its node enters and leaves a state.
class StateEventHandler : public engine::StateBehaviour {
public:
    engine::Event<> StateEnter;
    engine::Event<> StateExit;

private:
    void OnEntered(engine::Animator&) override { StateEnter(); }
    void OnLeft(engine::Animator&) override { StateExit(); }
    DESCRIBE(StateEventHandler, (StateEnter, StateExit), engine::StateBehaviour)
};

}

namespace SFL::Clashes {

// Base of the introduction of a fight. The battle starts when AnimationFinished is raised.
class GameStartView : public engine::Component {
public:
    virtual void Play() = 0;
    engine::Event<> AnimationFinished;
};

// Plays a single animation as introduction: it sets the trigger "Play", and waits until the animator leaves a state.
class DummyGameStartView : public GameStartView {
public:
    void Play() override { _animator->Trigger("Play"); }
    void Hurry() { _animator->Trigger("Hurry"); }  // if called before Play, the introduction ends as soon as it begins

private:
    void OnStart() override {
        Keep(_stateEvents->StateExit.Subscribe([this] {
            if (_hurry) _hurry->SetActive(false);
            AnimationFinished();
        }));
    }

    engine::Ref<engine::Animator> _animator;
    engine::Ref<StateEventHandler> _stateEvents;
    engine::Ref<engine::Node> _hurry;  // what the player taps to hurry; it is switched off when the battle starts
    DESCRIBE(DummyGameStartView, (_animator, _stateEvents, _hurry, Hurry))
};

struct GameOverViewEventArgs {
    std::string ChestId;
    bool DiscardChest = false;
};

// Base of the view that shows who has won, and then the rewards. When AnimationFinished is raised, the scene is left.
class GameOverView : public engine::Component {
public:
    virtual void Logo(bool won) = 0;
    virtual void Play(const FightReward& reward, bool canDiscardChest) = 0;
    engine::Event<GameOverViewEventArgs> AnimationFinished;
};

}
