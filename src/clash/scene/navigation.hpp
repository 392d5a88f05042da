#pragma once
#include "shell/scenes/scene_data.hpp"

class IKingdomNavigation;
class ITownNavigation;
class MessagingService;
class SceneLoadingService;

namespace SFL::Clashes {

// Opens the scenes of a fight, and returns to the town or the map from which the player came.
class IClashNavigationHandler {
public:
    virtual ~IClashNavigationHandler() = default;

    virtual void NavigateToDeckCreation() = 0;
    virtual void NavigateToFight() = 0;
    virtual void NavigateBack() = 0;
};

// Changes the scenes of the kingdom game. While it starts one change, further requests are ignored.
class ClashNavigationHandler : public IClashNavigationHandler {
public:
    ClashNavigationHandler(SceneLoadingService& scenes, MessagingService& messages, LoadedScenesDataRepository& loaded,
                           ITownNavigation& towns, IKingdomNavigation& map)
        : _scenes(scenes), _messages(messages), _loaded(loaded.Data()), _towns(towns), _map(map) {}

    void NavigateToDeckCreation() override { tryNavigation(&ClashNavigationHandler::toDeckCreation); }
    void NavigateToFight() override { tryNavigation(&ClashNavigationHandler::toFight); }
    void NavigateBack() override { tryNavigation(&ClashNavigationHandler::back); }

private:
    void tryNavigation(SceneLoadingOperations (ClashNavigationHandler::*prepare)());
    SceneLoadingOperations toDeckCreation();
    SceneLoadingOperations toFight();
    SceneLoadingOperations back();

    SceneLoadingService& _scenes;
    MessagingService& _messages;
    LoadedScenesData& _loaded;
    ITownNavigation& _towns;
    IKingdomNavigation& _map;
    bool _lockNavigation = false;
};

}
