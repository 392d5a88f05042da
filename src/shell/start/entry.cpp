/*
 * Chooses the scene with which the program begins, and swaps scenes during start, restart and
 * failure. Restart and failure both broadcast AppRestart first, so that SceneLoadingService stops
 * its queue before one scene is loaded alone.
 */
#include "entry.hpp"

#include "engine/design/design.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_data.hpp"

using namespace engine;

// Climbs from the wanted scene through its homes. If A lies in B and B in Base, InKingdom becomes
// B, A and First stays Entry. If the climb never meets Base, the wanted scene itself comes first.
StartScene::StartScene(const Design& design, const std::string& wanted) {
    for (std::string scene = wanted; !scene.empty(); scene = design.HomeOf(scene)) {
        if (scene == Base) return;
        InKingdom.insert(InKingdom.begin(), scene);
    }
    InKingdom.clear();
    if (!wanted.empty()) First = wanted;
}

void ReplaceScene(Scenes& scenes, const std::string& old, const std::string& next) {
    scenes.Load(next);
    scenes.Unload(old);
}

Routine SplashscreenSceneLoader::goOn() {
    co_await Seconds(_seconds);
    LogInfo("Start Loading " + _next);
    // The owner's name serves as the name of the scene to unload, so the two must be equal.
    ReplaceScene(*_scenes, Owner().Name, _next);
}

SceneFailureHandler::SceneFailureHandler(Scenes& scenes, MessagingService& messages)
    : _scenes(scenes),
      _messages(messages),
      _failures(scenes.OnFailed.Subscribe({this, &SceneFailureHandler::onFailed})) {}

void SceneFailureHandler::onFailed() {
    _messages.Broadcast(GeneralEvents::AppRestart);
    _scenes.LoadAlone(StartScene::Failure);
}

void RestartService::RestartApp() {
    _messages.Broadcast(GeneralEvents::AppRestart);
    _scenes.LoadAlone(NameOf(GeneralSceneName::Restart));
}
