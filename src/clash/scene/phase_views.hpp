#pragma once
// What is shown before the battle and after it.
#include "engine/core/node.hpp"
#include "engine/motion/animator.hpp"
#include "fight_reward.hpp"

namespace SFL {

// Reports when the animator of its node enters and leaves its states.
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

// Introduces the fight. The battle begins when it has finished.
class GameStartView : public engine::Component {
public:
    virtual void Play() = 0;
    engine::Event<> AnimationFinished;
};

// A start view that is one run of its animator: from the trigger "Play" until the handler's state is left.
class DummyGameStartView : public GameStartView {
public:
    void Play() override { _animator->Trigger("Play"); }

private:
    void OnStart() override {
        Keep(_stateEvents->StateExit.Subscribe([this] { AnimationFinished(); }));
    }

    engine::Ref<engine::Animator> _animator;
    engine::Ref<StateEventHandler> _stateEvents;
    DESCRIBE(DummyGameStartView, (_animator, _stateEvents))
};

struct GameOverViewEventArgs {
    std::string ChestId;
    bool DiscardChest = false;
};

// Shows who has won, and then the rewards. The scene is left when it has finished.
class GameOverView : public engine::Component {
public:
    virtual void Logo(bool won) = 0;
    virtual void Play(const FightReward& reward, bool canDiscardChest) = 0;
    engine::Event<GameOverViewEventArgs> AnimationFinished;
};

}
