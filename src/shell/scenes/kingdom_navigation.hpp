#pragma once
#include "navigation.hpp"

class DataSaveHandler;
class MessagingService;
class SceneLoadingService;

// Takes the player to the kingdom map. It has two scenes: one with camera and header, and one with the land and its
// towns.
class KingdomNavigationHandler : public IKingdomNavigation {
public:
    KingdomNavigationHandler(SceneLoadingService& scenes, LoadedScenesDataRepository& loaded,
                             MessagingService& messages, DataSaveHandler& saves)
        : _scenes(scenes), _loaded(loaded.Data()), _messages(messages), _saves(saves) {}

    SceneLoadingOperations GetNavigateToKingdomOperations() override;
    void NavigateToKingdom() override;  // saves the game first

private:
    SceneLoadingService& _scenes;
    LoadedScenesData& _loaded;
    MessagingService& _messages;
    DataSaveHandler& _saves;
};
