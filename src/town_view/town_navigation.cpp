/*
 * Prepares the move into a town: it records the town as current and last, tells listeners, and
 * returns the two scenes to load. NavigateToTown passes these on to the scene loader.
 */
#include "town_navigation.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/core/container.hpp"
#include "foundation/dev_debug.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_loading_service.hpp"

SceneLoadingOperations TownNavigationHandler::GetNavigateToTownOperations(TownData& town) {
    // Asking for the operations already changes the shared state, which is complete before the
    // broadcasts, so listeners see the new town.
    _loaded.LastRegion = town.DataParent;
    _loaded.LastTownData = &town;
    _loaded.LastRegionLocationID = _loaded.CurrentRegionLocationID = town.DataParent->RegionID;
    _loaded.LastTownLocationID = _loaded.CurrentTownLocationID = town.LocationID;
    _loaded.IsInClash = false;
    _loaded.CurrentTown = &town;
    _loaded.CurrentRegion = town.DataParent;
    _messages.Broadcast(TownEvents::TownLoading, town);
    _messages.Broadcast(GeneralEvents::KingdomUnLoaded);

    // Holds the town by reference, so the TownData must still exist when the scene's context is
    // set up.
    const auto bindTown = [&town](engine::Container& context) { context.Instance(town); };
    return {{.SceneName = engine::NameOf(GeneralSceneName::TownView), .ContextAction = bindTown}, {town.SceneName()}};
}

void TownNavigationHandler::NavigateToTown(TownData& town) { _scenes.ChangeScenes(GetNavigateToTownOperations(town)); }

void TownNavigationHandler::NavigateToLastTown() {
    if (_loaded.LastTownData) NavigateToTown(*_loaded.LastTownData);
    else DevDebug::LogError("There is no last town to navigate to");
}
