#include "kingdom_navigation.hpp"

#include "backend/save/data_save_handler.hpp"
#include "foundation/messaging_service.hpp"
#include "scene_loading_service.hpp"

SceneLoadingOperations KingdomNavigationHandler::GetNavigateToKingdomOperations() {
    _messages.Broadcast(GeneralEvents::KingdomLoaded);
    if (TownData* town = _loaded.CurrentTown) {
        _messages.Broadcast(TownEvents::TownUnloading, *town);
        _loaded.CurrentTown = nullptr;
    }
    _loaded.CurrentTownLocationID.clear();
    _loaded.IsInClash = false;
    return {{engine::NameOf(GeneralSceneName::RegionView)}, {engine::NameOf(GeneralSceneName::MainRegion)}};
}

void KingdomNavigationHandler::NavigateToKingdom() {
    _saves.Save(DataSaveHandler::Shown::No);
    _scenes.ChangeScenes(GetNavigateToKingdomOperations());
}
