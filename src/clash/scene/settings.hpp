#pragma once
#include "battle/signals.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/show_hide.hpp"
#include "shell/texts/localize.hpp"

class MessagingService;

namespace SFL::Communication {
struct GlobalFightParameters;
}

namespace SFL::Clashes {

class Battle;

// Opens the settings screen. It is disabled during a pause, because closing the screen would also end the pause of a
// lesson.
class FightSettingsButton : public engine::Component {
public:
    void Construct(MessagingService& messages) { _messages = &messages; }
    void OpenFightScreen();
    void SwitchEnableOnPause(bool isPaused) { _button->SetBlocked(isPaused); }

private:
    engine::Ref<engine::Button> _button;
    MessagingService* _messages = nullptr;
    DESCRIBE(FightSettingsButton, (_button, OpenFightScreen, SwitchEnableOnPause))
};

// Pauses the fight while it is visible. If conceding is allowed, the player can do it here, after a question that says
// what it costs.
class FightSettingsScreen : public engine::Component {
public:
    void Construct(Battle& battle, const Communication::GlobalFightParameters& parameters, PauseFightSignal& pause,
                   MessagingService& messages);

    void Open();  // does nothing after the end of the fight
    void Close();
    void Toggle() { _screen->IsVisible() ? Close() : Open(); }
    void AskToConcede();
    void Concede();

private:
    void OnStart() override { showQuestion(false); }
    void showQuestion(bool isAsking);
    void pauseIfShown();

    engine::Ref<engine::ShowHide> _screen;
    engine::Ref<engine::Node> _concedePanel;
    std::vector<engine::Ref<engine::Node>> _settings, _question;  // the question replaces the settings
    engine::Ref<Localize> _priceText;
    Battle* _battle = nullptr;
    PauseFightSignal* _pause = nullptr;
    bool _canConcedeFight = true;
    bool _isLeagueFight = false;
    DESCRIBE(FightSettingsScreen,
             (_screen, _concedePanel, _settings, _question, _priceText, Open, Close, Toggle, AskToConcede, Concede))
};

// Lets the design data raise the pause signal, and react to it.
class FightStopContinue : public engine::Component {
public:
    void Construct(PauseFightSignal& pause);
    void PauseFight() { (*_pause)(true); }
    void UnpauseFight() { (*_pause)(false); }

    engine::Event<bool> OnPauseChanged;

private:
    PauseFightSignal* _pause = nullptr;
    DESCRIBE(FightStopContinue, (OnPauseChanged, PauseFight, UnpauseFight))
};

}
