/*
 * Ties the wonder's seasons to the parts of its screen and to its menu entry. One shared
 * observable holds the selected season: the initializer sets it whenever the current season
 * changes, and the switcher and the season button may overwrite it. Other parts follow the
 * selection or the loaded seasons, by subscription or on each frame. The switcher relies on being
 * notified after the initializer, or its choice would be lost.
 */
#include "wonder_screen.hpp"

#include "season_cycle.hpp"
#include "shell/views/popups.hpp"

void WonderScreenPart::Construct(WonderRepository& repository, WonderViewModel& viewModel) {
    _wonder = &repository.GetWonder();
    _selected = &viewModel.CurrentSelectedSeason;
}

void WonderViewModelInitializer::OnCreated() {
    Keep(_wonder->CurrentSeason.Watch(this, [this] { *_selected = _wonder->CurrentSeason; }));
}

void WonderOnCurrentSeasonToFormerSeasonSwitcher::OnStart() {
    _currentWonderSeason = _wonder->CurrentSeason;
    Keep(_wonder->CurrentSeason.Subscribe({this, &WonderOnCurrentSeasonToFormerSeasonSwitcher::onSeasonChange}));
}

void WonderOnCurrentSeasonToFormerSeasonSwitcher::onSeasonChange() {
    const WonderSeasonPtr ended = std::exchange(_currentWonderSeason, *_wonder->CurrentSeason);
    // FormerSeason has already changed here, so the ended season is recognised by its pointer. On
    // the first load `ended` is null and the selection stays.
    if (ended && ended == *_wonder->FormerSeason) *_selected = ended;
}

void WonderLastSeasionButton::OnStart() {
    _button->OnClick.Add({this, &WonderLastSeasionButton::onClick});
    _button->SetInteractable(*_wonder->FormerSeason != nullptr);
}

void WonderSeasonTypeObjectSwitcher::show() {
    _currentSeasonObject->SetActive(showsCurrentSeason());
    _formerSeasonObject->SetActive(!showsCurrentSeason());
}

void WonderSeasonRunningObjectSwitcher::OnFrame(float) {
    const bool isRunning = selectedSeason() && selectedSeason()->Running;
    _runningObject->SetActive(isRunning);
    _notRunningObject->SetActive(!isRunning);
}

void UpdateWonderOnEnable::OnEnabled() {
    if (*_repository->GetWonder().CurrentSeason) _repository->UpdateCurrentSeason();
}

void WonderBuildingView::Construct(WonderRepository& repository, const PopupHandler& popups) {
    _data = &repository.GetWonder().Data;
    _popups = &popups;
}

void WonderBuildingView::OnStart() {
    _data->_wonderViewOpened = true;
    WonderSeasonWidget::OnStart();
}

void WonderBuildingView::refresh() {
    const int stages = season() ? std::clamp(*season()->CurrentLevel, 0, int(_grades.size())) : 0;
    // Growth counts only within the season already shown, so opening the screen or selecting
    // another season does not raise OnGrown.
    const bool hasGrown = season() && season() == _shownSeason && stages > _shownStages;
    // Returns before the shown state is stored, so that the growth is still found on a later
    // frame, once the popups are closed.
    if (hasGrown && _popups->IsBusy()) return;
    _shownSeason = season();
    _shownStages = stages;
    // Level 2 shows only `_grades[1]`; levels 0 and -1 both leave the empty site.
    for (int i = 0; i < std::ssize(_grades); ++i) _grades[i]->SetActive(i + 1 == stages);
    _emptySite->SetActive(stages == 0);
    if (hasGrown) OnGrown();
}

void WonderMenuButton::OnStart() {
    Keep(_wonder->CurrentSeason.Watch(this, [this] { _button->SetInteractable(*_wonder->CurrentSeason != nullptr); }));
}

void WonderButton::Construct(WonderRepository& repository, const NavigationService& navigation) {
    _wonder = &repository.GetWonder();
    _navigation = &navigation;
    Keep(_wonder->CurrentSeason.Subscribe({this, &WonderButton::checkActiveState}));
}

void WonderNotification::Construct(WonderRepository& repository, UnlockConditionsTemplateRepository& unlocks) {
    _wonder = &repository.GetWonder();
    _unlocks = &unlocks;
}

void WonderNotification::OnStart() {
    const engine::Callback<> onChange{this, &MenuNotification::update};
    Keep(_wonder->Data._wonderViewOpened.Subscribe(onChange));
    Keep(_wonder->Data.ParticipatingWonderSeasons.Subscribe(onChange));
    Keep(_wonder->CurrentSeason.Subscribe(onChange));
    Keep(_unlocks->Watch(UnlockConditionType::Wonder, onChange));
}

bool WonderNotification::ShouldShowNotification() {
    const bool hasNews = !_wonder->Data._wonderViewOpened || isRewardPending();
    return hasNews && _unlocks->IsUnlocked(UnlockConditionType::Wonder);
}

bool WonderNotification::isRewardPending() const {
    const WonderSeasonPtr& current = *_wonder->CurrentSeason;
    const auto isOver = [&](int id) { return id < current->SeasionID; };
    // The null check comes first, since `isOver` reads the current season. With season 7 running,
    // a listed 6 is pending and a listed 7 is not.
    return current && std::ranges::any_of(*_wonder->Data.ParticipatingWonderSeasons, isOver);
}
