#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace engine {
class ShowHide;
}
class BlockableService;

// The back key closes what was opened last. Whoever opens something adds the action that closes it again:
//     _back = backActions.Hold({this, &Sheet::close});
class BackActionService : public engine::Object {
public:
    using Action = engine::Callback<>;

    explicit BackActionService(BlockableService& blockables) : _blockables(blockables) {}

    engine::Subscription Hold(const Action& action) {  // until the action was performed, or the subscription ends
        return hold(_backActions, action);
    }
    // For a view that covers the whole game, including popups that open later. The action stays until the subscription
    // ends.
    engine::Subscription HoldInFront(const Action& action) { return hold(_frontActions, action); }
    void AddBackAction(Action action) { _backActions.push_back(std::move(action)); }
    void RemoveBackAction(const Action& action);  // removes all equal actions
    void RemoveLastestBackAction();               // removes it without calling it
    bool HasBackActionRegisted(const Action& action) const;

    // Performed when nothing is open, or while a tutorial blocks the back key.
    void SetDefaultBackAction(Action action) { _defaultBackAction = std::move(action); }
    const Action& GetDefaultBackAction() const { return _defaultBackAction; }

    void PerformBackAction();

private:
    engine::Subscription hold(std::vector<Action>& actions, const Action& action);

    BlockableService& _blockables;
    std::vector<Action> _backActions, _frontActions;  // the latest is the last
    Action _defaultBackAction;
};

// While its node is shown, the back key raises BackAction, and does not reach anything opened earlier. Without a
// listener the key does nothing.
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

    engine::ShowHide* _motion = nullptr;  // the ShowHide on the same node; null if there is none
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
