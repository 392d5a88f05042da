#pragma once
#include "engine/ui/show_hide.hpp"
#include "shell/conditions/blockables.hpp"

class TutorialData;
class TutorialService;
namespace engine {
class Application;
}

// What the player sees of a step. It is made anew each time the step comes, and is destroyed when it has hidden.
class TutorialViewModel : public engine::Component {
public:
    struct ConstructionData {
        TutorialData& Data;
        bool ApplyTutorialEffects;  // not when the player has it repeated
    };
    void Construct(const ConstructionData& construction, TutorialService& tutorials);

    bool IsClosed() const { return _isClosed; }
    bool ClosesByItself() const { return _maxSeconds.has_value(); }

    void Display();
    void Solve();  // the player has read it
    void Close();  // unsolved, the step waits for its condition out of sight

    engine::Event<> OnDisplayStart, OnHideStart;
    engine::Event<> OnClosing;  // after the player has solved it by hand

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::ShowHide> _motion;
    float _minSeconds = 0;  // before which it cannot be solved by hand: that tap was meant for something else
    std::optional<float> _maxSeconds;
    const ConstructionData* _construction = nullptr;
    TutorialService* _tutorials = nullptr;
    float _age = 0;
    bool _isClosed = false;
    DESCRIBE(TutorialViewModel,
             (_motion, _minSeconds, _maxSeconds, Solve, Close, OnDisplayStart, OnHideStart, OnClosing))
};

// Runs actions after a delay, also when their caller is gone by then, and at once when the player leaves the game.
class DelayedDeeds : public engine::Hooks {
public:
    explicit DelayedDeeds(engine::Application& application);
    void After(float seconds, engine::Callback<> deed);

private:
    void Tick(float seconds) override;

    std::multimap<double, engine::Callback<>> _deeds;
    double _now = 0;
    engine::Subscription _pausing, _focusing;
};

BOOST_DEFINE_ENUM_CLASS(TutorialMoment, Display, FirstDisplay, Closing, Solved)

// Something that a step does beside talking, at one of its moments. It sits on the step's view, or on a node beneath it
// that can be switched off to leave it out.
class TutorialEffect : public engine::Component {
public:
    void Construct(DelayedDeeds& deeds, const TutorialViewModel::ConstructionData& step);

protected:
    TutorialMoment _moment = TutorialMoment::Display;
    float _delay = 0;

private:
    virtual engine::Callback<> deed() const = 0;  // it may be called when the view is gone
    void begin();

    DelayedDeeds* _deeds = nullptr;
    DESCRIBE(TutorialEffect, (_moment, _delay))
};

// Blocks everything but what it names, when it is told to.
class ExclusiveBlockableActivator : public engine::Component {
public:
    void Construct(BlockableService& blockables) { _blockables = &blockables; }
    void Block();
    void Unblock() { _blockables->UnblockEverything(); }

private:
    BlockableService* _blockables = nullptr;
    BlockableService::IDs _blockablesToActivate;
    bool _useDefaultUnblockIDs = true;
    DESCRIBE(ExclusiveBlockableActivator, (_blockablesToActivate, _useDefaultUnblockIDs, Block, Unblock))
};

class BlockOnDestroy : public ExclusiveBlockableActivator {
    void OnDestroyed() override { Block(); }
    DESCRIBE(BlockOnDestroy, (), ExclusiveBlockableActivator)
};

// The same when its step is displayed.
class ExclusiveBlockableTutorialActivator : public ExclusiveBlockableActivator {
public:
    void Construct(const TutorialViewModel::ConstructionData& step);

private:
    bool _unblockAllOnTutorialHide = false;
    DESCRIBE(ExclusiveBlockableTutorialActivator, (_unblockAllOnTutorialHide), ExclusiveBlockableActivator)
};

// Has its step block some of what blocks usually spare.
class RemoveDefaultUnblockIDsDuringTutorial : public engine::Component {
public:
    void Construct(BlockableService& blockables, const TutorialViewModel::ConstructionData& step);

private:
    BlockableService::IDs _blockableIDs;
    bool _resetDefaultIDsOnTutorialHide = true;
    DESCRIBE(RemoveDefaultUnblockIDsDuringTutorial, (_blockableIDs, _resetDefaultIDsOnTutorialHide))
};
