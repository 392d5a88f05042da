#pragma once
#include "shell/scenes/navigation.hpp"

class MessagingService;
class SceneLoadingService;

// Takes the player into a town. It has two scenes: one that all towns share, and one with the buildings of this town.
class TownNavigationHandler : public ITownNavigation {
public:
    TownNavigationHandler(SceneLoadingService& scenes, LoadedScenesDataRepository& loaded, MessagingService& messages)
        : _scenes(scenes), _loaded(loaded.Data()), _messages(messages) {}

    SceneLoadingOperations GetNavigateToTownOperations(TownData& town) override;
    void NavigateToTown(TownData& town) override;
    void NavigateToLastTown() override;

private:
    SceneLoadingService& _scenes;
    LoadedScenesData& _loaded;
    MessagingService& _messages;
};
