#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "engine/core/scenes.hpp"
#include "foundation/restart.hpp"

class MessagingService;

// The scene with which the program begins. A developer may choose one; a scene that needs the kingdom is opened after
// the usual start.
struct StartScene {
    static constexpr auto Entry = "Entry", Base = "Base", Failure = "StartFailure";
    StartScene(const engine::Design& design, const std::string& wanted);

    std::string First = Entry;
    engine::Names InKingdom;  // the chosen scene, after the scenes that it needs around it
};

// Loads the new scene before it unloads the old one, so that the screen is never empty.
void ReplaceScene(engine::Scenes& scenes, const std::string& old, const std::string& next);

// Shows its scene for a while, and then loads the next one.
class SplashscreenSceneLoader : public engine::Component {
public:
    void Construct(engine::Scenes& scenes) { _scenes = &scenes; }

private:
    void OnStart() override { Start(goOn()); }
    engine::Routine goOn();

    engine::Scenes* _scenes = nullptr;
    float _seconds = 0;
    std::string _next;
    DESCRIBE(SplashscreenSceneLoader, (_seconds, _next))
};

// Unloads every scene, and with them all services except for those of the program. Then it loads the scene "Restart".
class RestartService : public IRestartService {
public:
    RestartService(engine::Scenes& scenes, MessagingService& messages) : _scenes(scenes), _messages(messages) {}
    void RestartApp() override;

private:
    engine::Scenes& _scenes;
    MessagingService& _messages;
};

// Without the services of a scene the game cannot go on. Unloads all other scenes as a restart does, and shows the
// error.
class SceneFailureHandler : public engine::Hooks {
public:
    SceneFailureHandler(engine::Scenes& scenes, MessagingService& messages);

private:
    void onFailed();

    engine::Scenes& _scenes;
    MessagingService& _messages;
    engine::Subscription _failures;
};

// Lets a button restart the game:  "click": { "#Name": "RestartApp" }
class RestartButton : public engine::Component {
public:
    void Construct(IRestartService& restarts) { _restarts = &restarts; }
    void RestartApp() { _restarts->RestartApp(); }

private:
    IRestartService* _restarts = nullptr;
    DESCRIBE(RestartButton, (RestartApp))
};
