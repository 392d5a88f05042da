#include "boss_town_views.hpp"

#include "boss_town_service.hpp"
#include "boss_town_templates.hpp"
#include "engine/ui/bars.hpp"
#include "foundation/config/config_service.hpp"
#include "shell/texts/wording.hpp"

BossTownData& BossTownView::bossTown() const {
    if (_bossTownType != BossTownType::Unset) return _bossTownDataRepository->GetBossTownData(_bossTownType);
    if (const IBossTownHolder* holder = Owner().GetAbove<IBossTownHolder>()) return holder->BossTownData();
    throw std::invalid_argument(missingTypeError());
}

// The levels of a town are negative until it is built.
void BossTownNumberLabel::show(const Observable<int>& number) {
    _watching.push_back(number.Watch(this, [this, &number] { _text->SetParameters(std::max(*number, 0)); }));
}

void BossTownCurrentLevel::OnEnabled() { show(bossTown().CurrentBossTownLevel); }
void BossTownMaxLevel::OnEnabled() { show(bossTown().HighestLevelReached); }

void BossTownRewardBadge::OnEnabled() {
    const Observable<int>& waiting = bossTown().RewardsToClaim;
    show(waiting);
    _watching.push_back(waiting.Watch(this, [this, &waiting] { _badge->SetActive(*waiting > 0); }));
}

void LocalizeBossTownName::OnEnabled() {
    _text->SetParameters(_templates->GetTemplateOf(bossTown().BossTownType()).NameLocalisationKey);
}

void LocalizeAdditionalBossTownTime::OnCreated() {
    _text->SetParameters(std::floor(HoursOf(_configService->BossTownAdditionalTimeInSeconds())));
}

void BossTownTimer::OnEnabled() {
    BossTownData& boss = bossTown();
    const engine::Callback<> show{this, &BossTownTimer::showTime};
    _watching.push_back(boss.Active.Subscribe(show));
    _watching.push_back(boss.TimeOfReset().Subscribe(show));
    _watching.push_back(boss.TimeForNextSessionInSeconds().Subscribe(show));
    Start(countDown());
}

engine::Routine BossTownTimer::countDown() {
    while (true) {
        showTime();
        co_await engine::Seconds(_timerUpdateFrequency);
    }
}

void BossTownTimer::showTime() { _text->SetText(CountdownText(_bossTownService->SecondsLeft(bossTown()))); }

void BossTownTimeProgressBar::OnFrame(float) {
    _progressBar->SetValueAtOnce(float(_bossTownService->ShareOfTimeLeft(bossTown())));
}

void ShowOnNextRegionUnlocked::OnStart() {
    const Observable<bool>& isUnlocked = bossTown().NextSettingUnlocked();
    Keep(isUnlocked.Watch([this, &isUnlocked] { _objectToControl->SetActive(isUnlocked); }));
}

void BossTownNextRegionUnlockedCondition::Activate() {
    const Observable<bool>& isUnlocked = _dataRepository->GetBossTownData(_bossTownType).NextSettingUnlocked();
    keepWhileActive(isUnlocked.Watch(this, [this, &isUnlocked] { setFulfilled(*isUnlocked == _unlock); }));
}
