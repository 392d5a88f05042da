#pragma once
#include "engine/core/input.hpp"

namespace engine {
class Interface;
}
class BackActionService;
class ExitGamePopupViewModel;
class PopupHandler;
struct LoadingSceneData;
struct LoadingSceneDataRepository;

// Raises an event for the Escape key, which is also the back key of a phone. A press that begins in a text field is
// ignored.
class KeyInputHandler : public engine::Hooks {
public:
    KeyInputHandler(const engine::Input& input, const engine::Interface& interface)
        : _input(input), _interface(interface) {}

    engine::Event<engine::Key> OnKeyDown, OnKeyUp;

private:
    void EarlyTick(float seconds) override;

    const engine::Input& _input;
    const engine::Interface& _interface;
    bool _isDown = false;
};

// Connects the back key with the back actions. If there is none, it asks the player whether to leave the game.
class ApplicationService : public engine::Hooks {
public:
    ApplicationService(KeyInputHandler& keys, BackActionService& backActions, PopupHandler& popups,
                       LoadingSceneDataRepository& loading);

private:
    void goBack();
    void askToLeave();

    BackActionService& _backActions;
    PopupHandler& _popups;
    const LoadingSceneData& _loading;
    engine::Ref<ExitGamePopupViewModel> _closeGamePopup;
    engine::Subscription _backKey;
};
