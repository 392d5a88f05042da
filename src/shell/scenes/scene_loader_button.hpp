#pragma once
#include "engine/core/node.hpp"
#include "foundation/formatting.hpp"
#include "scene_loading_service.hpp"

// Lets a button load scenes:  "click": { "#Name": "Load" }
class GeneralSceneLoaderButton : public engine::Component {
public:
    void Construct(SceneLoadingService& scenes) { _scenes = &scenes; }

    void Load() {
        const auto operations =
            _scenes->CreateLoadingOperations(EnumFormattingService::EnumIEnumerableToStringList(_sceneNames));
        _loadAdditionaly ? _scenes->LoadScenes(operations) : _scenes->ChangeScenes(operations);
    }

private:
    SceneLoadingService* _scenes = nullptr;
    std::vector<GeneralSceneName> _sceneNames;
    bool _loadAdditionaly = true;
    DESCRIBE(GeneralSceneLoaderButton, (_sceneNames, _loadAdditionaly, Load))
};
