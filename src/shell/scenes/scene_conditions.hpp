#pragma once
#include "foundation/messaging_service.hpp"
#include "scene_data.hpp"
#include "shell/conditions/condition.hpp"

// The base of all conditions about scenes.
class SceneCondition : public Condition {
public:
    void Construct(MessagingService& messages, LoadedScenesDataRepository& loaded) {
        _messages = &messages;
        _loaded = &loaded.Data();
    }

protected:
    MessagingService* _messages = nullptr;
    const LoadedScenesData* _loaded = nullptr;
    DESCRIBE(SceneCondition, (), Condition)
};

// Fulfilled from the moment when the kingdom begins to load.
class GameStartedCondition : public SceneCondition {
    void Activate() override;
    DESCRIBE(GameStartedCondition, (), SceneCondition)
};

// Fulfilled while its scene is loaded.
class SceneLoadedCondition : public SceneCondition {
    void Activate() override;
    void evaluate() { setFulfilled(_loaded->IsLoaded(targetScene())); }
    virtual std::string targetScene() const { return engine::NameOf(_generalSceneName); }

    GeneralSceneName _generalSceneName = GeneralSceneName::Undefinied;
    DESCRIBE(SceneLoadedCondition, (_generalSceneName), SceneCondition)
};

// Fulfilled while its scene is being loaded.
class SceneLoadingCondition : public SceneCondition {
    void Activate() override;
    void onLoadingStarted(const SceneLoadingOperations& operations);
    void onLoaded(const std::string& scene);
    virtual std::string targetScene() const = 0;
    DESCRIBE(SceneLoadingCondition, (), SceneCondition)
};

class GeneralSceneLoadingCondition : public SceneLoadingCondition {
    std::string targetScene() const override { return engine::NameOf(_targetGeneralScene); }

    GeneralSceneName _targetGeneralScene = GeneralSceneName::Undefinied;
    DESCRIBE(GeneralSceneLoadingCondition, (_targetGeneralScene), SceneLoadingCondition)
};

// In spite of its name it is fulfilled only while the scene is being loaded. Use SceneLoadedCondition for a loaded
// scene.
class GeneralSceneLoadedCondition : public GeneralSceneLoadingCondition {
    DESCRIBE(GeneralSceneLoadedCondition, (), GeneralSceneLoadingCondition)
};
