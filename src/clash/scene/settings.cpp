#include "settings.hpp"

#include "battle/battle.hpp"
#include "foundation/messaging_service.hpp"

namespace SFL::Clashes {

void FightSettingsButton::OpenFightScreen() {
    if (_button->CanBeUsed()) _messages->Broadcast(GeneralEvents::FightSettingsScreenOpen);
}

void FightSettingsScreen::Construct(Battle& battle, const Communication::GlobalFightParameters& parameters,
                                    PauseFightSignal& pause, MessagingService& messages) {
    _battle = &battle;
    _pause = &pause;
    _canConcedeFight = parameters.CanConcedeFight;
    _isLeagueFight = *parameters.RiggedFightType == RiggedFightType::Unset;
    Keep(messages.Subscribe(GeneralEvents::FightSettingsScreenOpen, {this, &FightSettingsScreen::Open}));
    Keep(battle.ClashStarted.Subscribe({this, &FightSettingsScreen::pauseIfShown}));
    Keep(battle.ClashFinished.Subscribe({this, &FightSettingsScreen::Close}));
}

void FightSettingsScreen::Open() {
    if (_battle->Game.Result()) return;
    showQuestion(false);
    _screen->Show();
    pauseIfShown();
}

// A battle that has not started yet cannot be paused. So this is called again when it starts.
void FightSettingsScreen::pauseIfShown() {
    if (_screen->IsVisible()) (*_pause)(true);
}

void FightSettingsScreen::Close() {
    if (!_screen->IsVisible()) return;
    _screen->Hide();
    (*_pause)(false);
}

void FightSettingsScreen::showQuestion(bool isAsking) {
    for (const auto& node : _settings) node->SetActive(!isAsking);
    for (const auto& node : _question) node->SetActive(isAsking);
    _concedePanel->SetActive(_canConcedeFight && !isAsking);
}

void FightSettingsScreen::AskToConcede() {
    _priceText->Show({_isLeagueFight ? "fight.giveUp.league" : "fight.giveUp.price"});
    showQuestion(true);
}

void FightSettingsScreen::Concede() {
    if (!_canConcedeFight) return;
    Close();
    _battle->Game.LooseGame();
}

void FightStopContinue::Construct(PauseFightSignal& pause) {
    _pause = &pause;
    Keep(pause.Subscribe([this](bool isPaused) { OnPauseChanged(isPaused); }));
}

}
