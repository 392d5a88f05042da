#pragma once
#include "config_loader.hpp"
#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/restart.hpp"

// Restarts the game when the player comes back to it and another configuration has to be played by now, but neither
// during a fight nor while saves are held. It is a service of the base scene.
class ConfigVersionChecker : public engine::Hooks, public engine::Object {
public:
    ConfigVersionChecker(engine::Application& application, MessagingService& messages, LaterRestart& restarts,
                         ConfigService& config, ConfigLoadService& service);

private:
    Version loadedVersion() const;
    void onPaused(bool isPaused);
    void onIsActive(bool isActive);
    void onActiveVersions(const ConfigLoadService::Versions& active);
    void goOn();
    void restart();
    void onRestart() { _state = State::Restarting; }

    LaterRestart& _restarts;
    ConfigService& _config;
    ConfigLoadService& _service;
    enum class State { Idle, Checking, Restarting } _state = State::Idle;
    engine::Subscription _pausing, _restarting;
};
