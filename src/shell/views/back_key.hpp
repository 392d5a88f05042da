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

// Reports the Escape key, which is a phone's back key, too. It ignores a press that begins in a text field.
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

// Leads the back key to the back actions. When there is nothing to undo, it asks whether to leave the game.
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
