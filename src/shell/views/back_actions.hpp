#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace engine {
class ShowHide;
}
class BlockableService;

// The back key undoes what was opened last. Whatever opens something adds the action that closes it again:
//     _back = backActions.Hold({this, &Sheet::close});
class BackActionService : public engine::Object {
public:
    using Action = engine::Callback<>;

    explicit BackActionService(BlockableService& blockables) : _blockables(blockables) {}

    engine::Subscription Hold(const Action& action) {  // until it was performed, or the subscription ends
        return hold(_backActions, action);
    }
    // For what covers the whole game, with the popups that open meanwhile: until the subscription ends.
    engine::Subscription HoldInFront(const Action& action) { return hold(_frontActions, action); }
    void AddBackAction(Action action) { _backActions.push_back(std::move(action)); }
    void RemoveBackAction(const Action& action);  // all equal ones
    void RemoveLastestBackAction();               // without performing it
    bool HasBackActionRegisted(const Action& action) const;

    // For when nothing is open, or a tutorial forbids going back.
    void SetDefaultBackAction(Action action) { _defaultBackAction = std::move(action); }
    const Action& GetDefaultBackAction() const { return _defaultBackAction; }

    void PerformBackAction();

private:
    engine::Subscription hold(std::vector<Action>& actions, const Action& action);

    BlockableService& _blockables;
    std::vector<Action> _backActions, _frontActions;  // the latest is the last
    Action _defaultBackAction;
};

// While its node is shown, the back key does what the data say, be that nothing, and never reaches what lies beneath.
//     "BackActionRegistrar": { "BackAction": { "#Sheet": "Hide" } }
class BackActionRegistrar : public engine::Component {
public:
    void Construct(BackActionService& backActions) { _backActions = &backActions; }
    engine::Event<> BackAction;

private:
    void OnCreated() override;
    void OnEnabled() override { holdIfShown(); }
    void OnDisabled() override { _held.End(); }
    void holdIfShown();
    void perform();

    engine::ShowHide* _motion = nullptr;  // of its own node, if that has one
    BackActionService* _backActions = nullptr;
    engine::Subscription _held;
    DESCRIBE(BackActionRegistrar, (BackAction))
};

// Lets a button do what the back key does:  "NavigateBackButton": {}, "click": { "#Back": "GoBack" }
class NavigateBackButton : public engine::Component {
public:
    void Construct(BackActionService& backActions) { _backActions = &backActions; }
    void GoBack() { _backActions->PerformBackAction(); }

private:
    BackActionService* _backActions = nullptr;
    DESCRIBE(NavigateBackButton, (GoBack))
};
