#pragma once
#include "foundation/messaging_service.hpp"
#include "scene_data.hpp"
#include "shell/conditions/condition.hpp"

// What the conditions about scenes have in common.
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

// Holds once the player is on his way into the kingdom.
class GameStartedCondition : public SceneCondition {
    void Activate() override;
    DESCRIBE(GameStartedCondition, (), SceneCondition)
};

// Holds while its scene is there.
class SceneLoadedCondition : public SceneCondition {
    void Activate() override;
    void evaluate() { setFulfilled(_loaded->IsLoaded(targetScene())); }
    virtual std::string targetScene() const { return engine::NameOf(_generalSceneName); }

    GeneralSceneName _generalSceneName = GeneralSceneName::Undefinied;
    DESCRIBE(SceneLoadedCondition, (_generalSceneName), SceneCondition)
};

// Holds while its scene is on its way.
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

// The same, in spite of its name: it ends when the scene has loaded. SceneLoadedCondition lasts as long as the scene.
class GeneralSceneLoadedCondition : public GeneralSceneLoadingCondition {
    DESCRIBE(GeneralSceneLoadedCondition, (), GeneralSceneLoadingCondition)
};
