#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "engine/core/scenes.hpp"
#include "foundation/restart.hpp"

class MessagingService;

// Where the program begins. A developer may name a scene; one that needs the kingdom comes after the usual start.
struct StartScene {
    static constexpr auto Entry = "Entry", Base = "Base", Failure = "StartFailure";
    StartScene(const engine::Design& design, const std::string& wanted);

    std::string First = Entry;
    engine::Names InKingdom;  // the wanted scene, after those in which it lives
};

// The new one is there before the old one goes, so that no picture is empty.
void ReplaceScene(engine::Scenes& scenes, const std::string& old, const std::string& next);

// Shows its scene for a while, and then hands over to the next one.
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

// Throws away every scene, and with them every service but those of the program. The scene "Restart" begins anew.
class RestartService : public IRestartService {
public:
    RestartService(engine::Scenes& scenes, MessagingService& messages) : _scenes(scenes), _messages(messages) {}
    void RestartApp() override;

private:
    engine::Scenes& _scenes;
    MessagingService& _messages;
};

// A scene that cannot be bound leaves no game to play. Throws the rest away as a restart does, and shows the error
// view.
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
