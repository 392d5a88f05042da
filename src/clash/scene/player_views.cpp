#include "player_views.hpp"

#include <cmath>

#include "engine/core/assign.hpp"

namespace SFL::Clashes {

void SideView::Construct(Battle& battle) {
    if (_side == UnitAllegiance::ATTACKER) _player = &battle.Attacker;
    else _player = &battle.Defender;
}

void PlayerInfoView::OnStart() {
    if (_canvasGroup && _player->Portrait.empty()) {
        (*_canvasGroup)->Alpha = 0;
        return;
    }
    _nameText->SetText(_player->Name);
    if (_levelText) (*_levelText)->SetText(std::to_string(_player->Level));
    _portrait->ShowKey(_player->Portrait);
}

void DefenderView::OnStart() {
    show();
    Keep(_defender->OnDefenderHealthChanged.Subscribe([this](float) {
        show();
        OnHit(_healthSlider->Value());
    }));
}

void DefenderView::show() {
    const float health = std::max(_defender->Health(), 0.f);
    _healthSlider->SetValue(health / _defender->MaxHealth());
    _healthText->SetText(std::to_string(int(health)));
}

void AttackerResourcesView::OnStart() {
    show();
    Keep(_resources->Current().Subscribe([this] {
        show();
        OnHit(_slider->Value());
    }));
}

void AttackerResourcesView::show() {
    _slider->SetValue(_resources->PercentileFinished());
    _text->SetText(std::to_string(int(std::ceil(*_resources->Current()))));
}

void FightTimeLocalizeable::Construct(Battle& battle, const ConfigService& config) {
    _timer = &battle.GameTimer;
    _gameTime = config.ClashGameTime();
}

void FightTimeLocalizeable::OnStart() {
    show(_timer->IsRunning() ? _timer->GetTime() : _gameTime);
    Keep(_timer->TimerUpdated.Subscribe([this](const TimerUpdateEventArgs& now) { show(now.RemainingTime); }));
}

void FightTimeLocalizeable::show(float seconds) {
    const int whole = std::max(int(seconds), 0);
    if (!engine::Assign(_shown, whole)) return;
    _text->SetParameters(whole);
    _clock->SetActive(whole > 0);
}

}
