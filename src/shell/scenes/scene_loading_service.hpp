#pragma once
#include <deque>

#include "engine/core/routine.hpp"
#include "scene_data.hpp"

namespace engine {
class Scenes;
}
class AsyncProcessor;
class BackActionService;
class MessagingService;

// Loads and unloads all scenes on top of the base scene. Requests are queued while one is being handled.
class SceneLoadingService : public engine::Object {
public:
    using Names = std::vector<std::string>;

    SceneLoadingService(engine::Scenes& scenes, AsyncProcessor& processor, MessagingService& messages,
                        BackActionService& backActions, LoadingSceneDataRepository& loading,
                        LoadedScenesDataRepository& loaded);

    void ChangeScenes(SceneLoadingOperations operations);  // unloads all others except for base scenes
    void LoadScenes(SceneLoadingOperations operations);    // adds an overlay, which the back key closes
    static SceneLoadingOperations CreateLoadingOperations(const Names& scenes);

private:
    void enqueue(engine::Routine task);
    engine::Routine work();
    engine::Routine change(SceneLoadingOperations operations);
    engine::Routine overlay(SceneLoadingOperations operations);
    engine::Routine load(SceneLoadingOperations operations);
    engine::Routine unload(Names scenes);
    void goBack();
    void giveUp();

    engine::Scenes& _scenes;
    AsyncProcessor& _processor;
    MessagingService& _messages;
    BackActionService& _backActions;
    LoadingSceneData& _loading;
    LoadedScenesData& _loaded;
    std::deque<engine::Routine> _tasks;  // the first one is running
    engine::RoutineHandle _working;
    bool _isRestarting = false;
    engine::Subscription _restarts;
};
