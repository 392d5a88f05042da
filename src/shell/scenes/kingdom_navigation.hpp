#pragma once
#include "navigation.hpp"

class DataSaveHandler;
class MessagingService;
class SceneLoadingService;

// Takes the player to the kingdom map: the scene with its camera and header, and in it the land with the towns.
class KingdomNavigationHandler : public IKingdomNavigation {
public:
    KingdomNavigationHandler(SceneLoadingService& scenes, LoadedScenesDataRepository& loaded,
                             MessagingService& messages, DataSaveHandler& saves)
        : _scenes(scenes), _loaded(loaded.Data()), _messages(messages), _saves(saves) {}

    SceneLoadingOperations GetNavigateToKingdomOperations() override;
    void NavigateToKingdom() override;  // saves first

private:
    SceneLoadingService& _scenes;
    LoadedScenesData& _loaded;
    MessagingService& _messages;
    DataSaveHandler& _saves;
};
