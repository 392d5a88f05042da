#include "back_actions.hpp"

#include "shell/conditions/blockables.hpp"

using namespace engine;

// A function is equal to no other action, so the end of an earlier hold never takes a later one along.
Subscription BackActionService::Hold(const Action& action) {
    const Action held = [action] { action(); };
    AddBackAction(held);
    return Subscription([self = Ref(this), held] {
        if (self) std::erase(self->_backActions, held);
    });
}

void BackActionService::RemoveBackAction(const Action& action) {
    if (std::erase(_backActions, action) == 0)
        LogWarning("The action could not be found within the back action stack.");
}

bool BackActionService::HasBackActionRegisted(const Action& action) const {
    return std::ranges::count(_backActions, action) > 0;
}

void BackActionService::PerformBackAction() {
    const bool goesBack = !_backActions.empty() && !_blockables.IsBlockableIDBlocked(GlobalBlockableID::BackAction);
    const Action action = goesBack ? _backActions.back() : _defaultBackAction;
    if (goesBack) _backActions.pop_back();
    action();
}
