#include "scene_conditions.hpp"

void GameStartedCondition::Activate() {
    keepWhileActive(_messages->Subscribe(GeneralEvents::GameStarted, [this] { setFulfilled(true); }));
    if (*_loaded->CurrentRegion) setFulfilled(true);
}

void SceneLoadedCondition::Activate() {
    keepWhileActive(_messages->Subscribe(GeneralEvents::SceneLoaded, {this, &SceneLoadedCondition::evaluate}));
    keepWhileActive(_messages->Subscribe(GeneralEvents::SceneUnloaded, {this, &SceneLoadedCondition::evaluate}));
    evaluate();
}

void SceneLoadingCondition::Activate() {
    using Self = SceneLoadingCondition;
    keepWhileActive(_messages->Subscribe(GeneralEvents::SceneLoadingStarted, {this, &Self::onLoadingStarted}));
    keepWhileActive(_messages->Subscribe(GeneralEvents::SceneLoaded, {this, &Self::onLoaded}));
}

void SceneLoadingCondition::onLoadingStarted(const SceneLoadingOperations& operations) {
    if (std::ranges::count(operations, targetScene(), &SceneLoadingOperation::SceneName)) setFulfilled(true);
}

void SceneLoadingCondition::onLoaded(const std::string& scene) {
    if (scene == targetScene()) setFulfilled(false);
}
