#pragma once
#include "engine/ui/show_hide.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/condition.hpp"

class DataSaveHandler;
class TutorialData;
class TutorialService;
namespace engine {
class Application;
class Pointers;
class Timeline;
}

// The view of a tutorial step. It is created each time the step is shown, and destroyed once it is hidden.
class TutorialViewModel : public engine::Component {
public:
    struct ConstructionData {
        TutorialData& Data;
        bool ApplyTutorialEffects;  // false when the player has asked to see the step again
    };
    void Construct(const ConstructionData& construction, TutorialService& tutorials);

    bool IsClosed() const { return _isClosed; }
    bool ClosesByItself() const { return _maxSeconds.has_value(); }

    void Display();
    void Solve();  // called when the player has read the text
    void Close();  // hides the view; if the step is not solved yet, it waits for its Solve condition

    engine::Event<> OnDisplayStart, OnHideStart;
    engine::Event<> OnClosing;  // raised after the player has solved the step by tapping

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::ShowHide> _motion;
    float _minSeconds = 0;  // taps in this time do not solve the step, as they were meant for something else
    std::optional<float> _maxSeconds;
    const ConstructionData* _construction = nullptr;
    TutorialService* _tutorials = nullptr;
    float _age = 0;
    bool _isClosed = false;
    DESCRIBE(TutorialViewModel,
             (_motion, _minSeconds, _maxSeconds, Solve, Close, OnDisplayStart, OnHideStart, OnClosing))
};

// Calls actions after a delay, even if the object that has added them is destroyed. All are called at once before the
// game is saved, so that no gift is missing in the save that has its step as solved, and when the player leaves the
// game.
class DelayedActions : public engine::Hooks {
public:
    DelayedActions(DataSaveHandler& saves, engine::Application& application);
    void After(float seconds, engine::Callback<> action);

private:
    void Tick(float seconds) override;
    void callAll();

    std::multimap<double, engine::Callback<>> _actions;
    double _now = 0;
    engine::Subscription _saving, _focusing;
};

BOOST_DEFINE_ENUM_CLASS(TutorialMoment, Display, FirstDisplay, Closing, Solved)

// Something that a step does at a certain moment besides showing its text. It sits on the step's view, or on a node
// beneath it that can be switched off to disable the effect.
class TutorialEffect : public engine::Component {
public:
    void Construct(DelayedActions& actions, const TutorialViewModel::ConstructionData& step);

protected:
    TutorialMoment _moment = TutorialMoment::Display;
    float _delay = 0;

private:
    virtual engine::Callback<> action() const = 0;  // the returned function may be called after the view is destroyed
    void begin();

    DelayedActions* _actions = nullptr;
    DESCRIBE(TutorialEffect, (_moment, _delay))
};

// Blocks everything except for the ids that it lists, when Block is called. The block ends when _until is fulfilled,
// even if that happens before the step that would have asked for it.
class ExclusiveBlockableActivator : public engine::Component {
public:
    void Construct(BlockableService& blockables, ConditionsData& conditions);
    void Block();
    void Unblock() { _blockables->UnblockEverything(); }

protected:
    void requireEnd() const;  // for a block that nobody else ends

private:
    BlockableService* _blockables = nullptr;
    ConditionsData* _conditions = nullptr;
    BlockableService::IDs _blockablesToActivate;
    bool _useDefaultUnblockIDs = true;
    engine::Ref<Condition> _until;
    DESCRIBE(ExclusiveBlockableActivator, (_blockablesToActivate, _useDefaultUnblockIDs, _until, Block, Unblock))
};

class BlockOnDestroy : public ExclusiveBlockableActivator {
public:
    void Construct() { requireEnd(); }

private:
    void OnDestroyed() override { Block(); }
    DESCRIBE(BlockOnDestroy, (), ExclusiveBlockableActivator)
};

// Blocks everything except for the ids that it lists, when its step is shown.
class ExclusiveBlockableTutorialActivator : public ExclusiveBlockableActivator {
public:
    void Construct(const TutorialViewModel::ConstructionData& step);

private:
    bool _unblockAllOnTutorialHide = false;
    DESCRIBE(ExclusiveBlockableTutorialActivator, (_unblockAllOnTutorialHide), ExclusiveBlockableActivator)
};

// Plays a clip of the guide's finger whenever the player taps. While the guide points at something, other things do not
// answer, and the clip leads the eye back to the finger.
class CallOnAnyTap : public engine::Component {
public:
    void Construct(engine::Pointers& pointers);

private:
    engine::Ref<engine::Timeline> _call;
    DESCRIBE(CallOnAnyTap, (_call))
};

// While its step is shown, this also blocks ids that are normally never blocked.
class RemoveDefaultUnblockIDsDuringTutorial : public engine::Component {
public:
    void Construct(BlockableService& blockables, const TutorialViewModel::ConstructionData& step);

private:
    BlockableService::IDs _blockableIDs;
    bool _resetDefaultIDsOnTutorialHide = true;
    DESCRIBE(RemoveDefaultUnblockIDsDuringTutorial, (_blockableIDs, _resetDefaultIDsOnTutorialHide))
};
