#pragma once
#include "shell/scenes/navigation.hpp"

class KingdomData;
class MessagingService;
class RegionTownsService;
class SceneLoadingService;

// Takes the player into a town: the scene that all towns share, with the record of this one, and in it its buildings.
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
