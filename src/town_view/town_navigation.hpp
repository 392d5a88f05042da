#pragma once
#include "shell/scenes/navigation.hpp"

class KingdomData;
class MessagingService;
class RegionTownsService;
class SceneLoadingService;

// Takes the player into a town. It has two scenes: one that all towns share, and one with the buildings of this town.
class TownNavigationHandler : public ITownNavigation {
public:
    TownNavigationHandler(SceneLoadingService& scenes, LoadedScenesDataRepository& loaded, KingdomData& kingdom,
                          MessagingService& messages, RegionTownsService& building)
        : _scenes(scenes), _loaded(loaded.Data()), _kingdom(kingdom), _messages(messages), _building(building) {}

    SceneLoadingOperations GetNavigateToTownOperations(TownData& town) override;
    void NavigateToTown(TownData& town) override;
    void NavigateToLastTown() override;
    TownData* PrepareTownShownIn(const std::string& scene) override;

private:
    SceneLoadingService& _scenes;
    LoadedScenesData& _loaded;
    KingdomData& _kingdom;
    MessagingService& _messages;
    RegionTownsService& _building;
};
