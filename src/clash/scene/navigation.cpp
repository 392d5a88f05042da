#include "navigation.hpp"

#include "foundation/messaging_service.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/scenes/scene_loading_service.hpp"

namespace SFL::Clashes {

void ClashNavigationHandler::tryNavigation(SceneLoadingOperations (ClashNavigationHandler::*prepare)()) {
    if (std::exchange(_lockNavigation, true)) return;
    const engine::Subscription unlocking([this] { _lockNavigation = false; });
    _scenes.ChangeScenes((this->*prepare)());
}

SceneLoadingOperations ClashNavigationHandler::toDeckCreation() {
    if (TownData* town = _loaded.CurrentTown) _messages.Broadcast(TownEvents::TownUnloading, *town);
    else _messages.Broadcast(GeneralEvents::KingdomUnLoaded);
    _loaded.IsInClash = true;
    _messages.Broadcast(GeneralEvents::DeckCreationLoaded);
    return {{engine::NameOf(GeneralSceneName::DeckCreationFromBackend)}};
}

SceneLoadingOperations ClashNavigationHandler::toFight() {
    _loaded.IsInClash = true;
    _messages.Broadcast(GeneralEvents::ClashLoaded);
    return {{engine::NameOf(GeneralSceneName::Fight)}};
}

SceneLoadingOperations ClashNavigationHandler::back() {
    _loaded.IsInClash = false;
    TownData* town = _loaded.CurrentTown;
    SceneLoadingOperations operations =
        town ? _towns.GetNavigateToTownOperations(*town) : _map.GetNavigateToKingdomOperations();
    if (town) _loaded.InvokeTownLoaded();
    _messages.Broadcast(GeneralEvents::ClashUnloaded);
    return operations;
}

}
