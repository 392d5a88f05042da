/*
 * Implements the messages of the start and the line with the versions. A view works while its node
 * is switched on: it can replace its sentence, and quits on the back key if allowQuit is set.
 * WrongCredentialsView also runs the attempt to open a new account, which ends in a restart or
 * gives the buttons back.
 */
#include "status_views.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/save/save_game_loader.hpp"
#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "engine/core/scenes.hpp"
#include "entry.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"
#include "foundation/restart.hpp"
#include "foundation/text_tools.hpp"
#include "shell/texts/localize.hpp"

using namespace engine;

void StatusView::Construct(Application& application, Input& input) {
    _application = &application;
    _input = &input;
}

void StatusView::Say(const TextId& sentence) { _sentence->Show(sentence); }

void StatusView::CloseApp() { _application->Quit(); }

void StatusView::OnFrame(float) {
    if (allowQuit && _input->WasReleased(Key::Escape)) CloseApp();
}

void StartFailureView::TryAgain() { _scenes->LoadAlone(StartScene::Entry); }

void WrongCredentialsView::Construct(SaveGameLoader& loader, const BackendUserService& stores,
                                     IRestartService& restarts) {
    _loader = &loader;
    _stores = &stores;
    _restarts = &restarts;
}

// Runs whenever the view is switched on, so the reason and the key hint fit the present state.
// Without an unfitting key file the hint is hidden.
void WrongCredentialsView::OnEnabled() {
    if (_loader->IsSaveDamaged()) Say({"start.damagedSave"});
    const std::string keyFile = _stores->UnfittingKeyFile();
    _keyHint->Owner().SetActive(!keyFile.empty());
    _keyHint->SetParameters(keyFile);
}

void WrongCredentialsView::NewAccount() {
    // Comes before the attempt, so that a second press cannot start another one.
    setBusy(true);
    Start(_loader->StartNewAccount({this, &WrongCredentialsView::onAttemptEnded}));
}

void WrongCredentialsView::onAttemptEnded(bool hasNewAccount) {
    // Returns with the buttons still disabled, because the restart takes this view away.
    if (hasNewAccount) return _restarts->RestartApp();
    if (_loader->IsServerFull()) Say({"start.serverFull"});
    setBusy(false);
}

void WrongCredentialsView::setBusy(bool isBusy) {
    for (const Ref<Button>& button : _buttons) button->SetInteractable(!isBusy);
    _busyLine->SetActive(isBusy);
}

void VersionLine::Construct(const ConfigLoadService& service, ConfigRepository& configs) {
    _service = &service;
    _configs = &configs;
}

void VersionLine::OnCreated() {
    // Only changes are reported, so show is also called once by hand for the version that is
    // already there.
    Keep(_configs->OnCurrentConfigVersionChanged.Subscribe({this, &VersionLine::show}));
    show();
}

void VersionLine::show() {
    const std::optional<Version>& config = _configs->CurrentConfigVersion();
    // Until a configuration version is known, dashes stand in its place.
    _label->SetText(Format("GV {0} / CV {1}", _service->GameVersion.ToString(), config ? config->ToString() : " --- "));
}
