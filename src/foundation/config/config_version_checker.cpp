/*
 * Checks, when the application returns from a pause, whether the loaded configuration is still the
 * one to play, and restarts the app if not. onPaused asks about the loaded version, onIsActive
 * restarts or fetches the active versions, and onActiveVersions compares the choice with the
 * loaded one. Failed requests end in goOn, which returns to Idle so that a later resume can check
 * again.
 */
#include "config_version_checker.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"

ConfigVersionChecker::ConfigVersionChecker(engine::Application& application, MessagingService& messages,
                                           LaterRestart& restarts, ConfigService& config, ConfigLoadService& service)
    : _restarts(restarts),
      _config(config),
      _service(service),
      _pausing(application.OnPaused.Subscribe({this, &ConfigVersionChecker::onPaused})),
      _restarting(messages.Subscribe(GeneralEvents::AppRestart, {this, &ConfigVersionChecker::onRestart})) {}

Version ConfigVersionChecker::loadedVersion() const {
    if (const auto& version = _config.Config().configVersion) return *version;
    throw std::logic_error("There is no config loaded");
}

void ConfigVersionChecker::onPaused(bool isPaused) {
    if (isPaused || _state != State::Idle) return;
    _service.GetMetaInfo(loadedVersion(), {this, &ConfigVersionChecker::onIsActive},
                         {this, &ConfigVersionChecker::goOn});
    _state = State::Checking;
}

void ConfigVersionChecker::onIsActive(bool isActive) {
    // After a refusal, the game may play a version that was inactive from the start.
    if (!isActive && _service.Refused.empty()) return restart();
    if (isActive) engine::LogInfo("Config Is Active - Do Nothing");
    _service.GetVersionInfo({this, &ConfigVersionChecker::onActiveVersions}, {this, &ConfigVersionChecker::goOn});
}

void ConfigVersionChecker::onActiveVersions(const ConfigLoadService::Versions& active) {
    const std::optional<Version> chosen = _service.ChooseActiveVersion(active);
    if (!chosen) engine::LogError("Failed to load config version info. Continuing game");
    else if (chosen != loadedVersion()) return restart();
    goOn();
}

void ConfigVersionChecker::goOn() {
    // Leaves Restarting untouched, so a late answer cannot allow a new check.
    if (_state == State::Checking) _state = State::Idle;
}

void ConfigVersionChecker::restart() {
    // Sets the state before the call, so a second request finds Restarting and does nothing.
    if (std::exchange(_state, State::Restarting) != State::Restarting) _restarts.RestartApp();
}
