#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

namespace engine {
class Application;
class Input;
class Scenes;
}
class BackendUserService;
class ConfigLoadService;
class ConfigRepository;
class IRestartService;
class Localize;
class SaveGameLoader;
struct TextId;

// A message shown during the start. It is visible while its node is switched on.
class StatusView : public engine::Component {
public:
    void Construct(engine::Application& application, engine::Input& input);

    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    void Say(const TextId& sentence);  // in place of the view's own sentence
    void CloseApp();

private:
    void OnFrame(float seconds) override;

    engine::Application* _application = nullptr;
    engine::Input* _input = nullptr;
    bool allowQuit = false;  // whether the back key leaves the game
    engine::Ref<Localize> _sentence;
    DESCRIBE(StatusView, (allowQuit, _sentence, CloseApp))
};

// The only view on the screen after a scene could not be loaded. It offers to restart the game.
class StartFailureView : public StatusView {
public:
    void Construct(engine::Scenes& scenes) { _scenes = &scenes; }
    void TryAgain();

private:
    engine::Scenes* _scenes = nullptr;
    DESCRIBE(StartFailureView, (TryAgain), StatusView)
};

// Offers a new account to a player whose account cannot be opened, and shows the reason.
class WrongCredentialsView : public StatusView {
public:
    void Construct(SaveGameLoader& loader, const BackendUserService& stores, IRestartService& restarts);
    void NewAccount();

private:
    void OnEnabled() override;
    void onAttemptEnded(bool hasNewAccount);
    void setBusy(bool isBusy);

    SaveGameLoader* _loader = nullptr;
    const BackendUserService* _stores = nullptr;
    IRestartService* _restarts = nullptr;
    std::vector<engine::Ref<engine::Button>> _buttons;
    engine::Ref<engine::Node> _busyLine;
    engine::Ref<Localize> _keyHint;
    DESCRIBE(WrongCredentialsView, (_buttons, _busyLine, _keyHint, NewAccount), StatusView)
};

// Shows the versions of the game and of its configuration.
class VersionLine : public engine::Component {
public:
    void Construct(const ConfigLoadService& service, ConfigRepository& configs);

private:
    void OnCreated() override;
    void show();

    const ConfigLoadService* _service = nullptr;
    ConfigRepository* _configs = nullptr;
    engine::Ref<engine::Label> _label;
    DESCRIBE(VersionLine, (_label))
};
