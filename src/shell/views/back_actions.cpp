#include "back_actions.hpp"

#include "engine/ui/show_hide.hpp"
#include "foundation/text_tools.hpp"
#include "shell/conditions/blockables.hpp"

using namespace engine;

// Wraps the action in a function of its own, which is equal to no other. So the end of a subscription removes only its
// own entry.
Subscription BackActionService::hold(std::vector<Action>& actions, const Action& action) {
    const Action held = [action] { action(); };
    actions.push_back(held);
    return Subscription([self = Ref(this), &actions, held] {
        if (self) std::erase(actions, held);
    });
}

void BackActionService::RemoveBackAction(const Action& action) {
    if (std::erase(_backActions, action) == 0)
        LogWarning(Format("The action {0} could not be found within the back action stack.", NameOf(typeid(action))));
}

void BackActionService::RemoveLastestBackAction() {
    if (!_backActions.empty()) _backActions.pop_back();
}

bool BackActionService::HasBackActionRegisted(const Action& action) const {
    return std::ranges::count(_backActions, action) > 0;
}

void BackActionService::PerformBackAction() {
    // Calls a copy, as the action may remove itself from the list.
    if (!_frontActions.empty()) return Action(_frontActions.back())();
    const bool goesBack = !_backActions.empty() && !_blockables.IsBlockableIDBlocked(GlobalBlockableID::BackAction);
    const Action action = goesBack ? _backActions.back() : GetDefaultBackAction();
    if (goesBack) RemoveLastestBackAction();
    action();
}

void BackActionRegistrar::OnCreated() {
    _motion = Owner().Get<ShowHide>();
    if (!_motion) return;
    _motion->OnShowing.Add({this, &BackActionRegistrar::holdIfShown});
    _motion->OnHiding.Add({this, &BackActionRegistrar::holdIfShown});
}

void BackActionRegistrar::holdIfShown() {
    const bool isShown = IsOn() && (!_motion || _motion->IsVisible());
    _held = isShown ? _backActions->Hold({this, &BackActionRegistrar::perform}) : Subscription();
}

void BackActionRegistrar::perform() {
    holdIfShown();
    BackAction();
}
