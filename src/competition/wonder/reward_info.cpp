/*
 * Runs the popup with a season's rewards. WonderRewardInfoButton opens it for the selected season,
 * and the popup then holds that season and an observable grade index as the state its parts share.
 * The arrow buttons only add to the index; the parts subscribe to it and to the season's level,
 * and redraw themselves in refresh().
 */
#include "reward_info.hpp"

#include "reward_entry.hpp"
#include "status_widgets.hpp"

void WonderRewardInfoPopup::Construct(const WonderSeasonPtr& season, const StartGrade& start) {
    _season = season;
    WonderGradeIndex = start.Index;
}

const WonderRewardDistributionConfig* WonderRewardInfoPopup::CurrentRewardDistributon() const {
    // The index needs this check because it is -1 by default and the arrows add to it without a
    // limit of their own.
    if (!_season->HasGrade(WonderGradeIndex)) return nullptr;
    return &_season->SeasonConfig._grades[*WonderGradeIndex]._rewardsDistribution;
}

void WonderRewardInfoButton::Construct(PopupHandler& popups, const WonderViewModel& viewModel) {
    _popups = &popups;
    _viewModel = &viewModel;
    _button->OnClick.Add({this, &WonderRewardInfoButton::onClick});
}

void WonderRewardInfoButton::onClick() {
    WonderSeasonPtr season = _viewModel->CurrentSelectedSeason;
    if (!season) return;
    // The grade must be read here, because the next line moves the season pointer away.
    const int grade = _slot ? (*_slot)->_index : *season->CurrentLevel;
    _popups->Create(_popupPrefab, std::move(season), WonderRewardInfoPopup::StartGrade{grade}).StartInAnimation();
}

void WonderRewardInfoPart::OnStart() {
    Keep(_popup->Season().CurrentLevel.Subscribe({this, &WonderRewardInfoPart::refresh}));
    Keep(_popup->WonderGradeIndex.Watch({this, &WonderRewardInfoPart::refresh}));
}

void WonderRewardInfoPopupChangeSelectedIndexButton::OnCreated() {
    _button->OnClick.Add([this] { _popup->WonderGradeIndex += _changeAmount; });
}

void WonderRewardInfoPopupChangeSelectedIndexButton::refresh() {
    // With the eleven default grades, index 10 plus 1 gives 11, so the arrow to the next grade is
    // switched off there.
    const bool leadsToGrade = _popup->Season().HasGrade(grade() + _changeAmount);
    _buttonImage->SetActive(leadsToGrade);
    _button->SetInteractable(leadsToGrade);
}

void WonderRewardInfoPopupSelectedGrade::refresh() {
    const WonderSeason& season = _popup->Season();
    _text->SetParameters(grade(),
                         season.HasGrade(grade()) ? season.SeasonConfig._grades[grade()]._currencyForCompletion : 0);
}

void WonderRewardInfoPopupShowOnSelectedGradeActive::refresh() {
    const bool isReached = _popup->Season().CurrentLevel == grade();
    _objectToControl->SetActive(isReached);
    _otherwise->SetActive(!isReached);
}

void WonderRewardEntryContainer::updateEntries() {
    const WonderRewardDistributionConfig* table = _popup->CurrentRewardDistributon();
    // Without a table the entries of the grade shown before stay as they are.
    if (!table) return;
    const std::vector<WonderRewardConfig>& rewards = table->_wonderRewards;
    // Views are added and removed only at the end, so the Position given at creation stays right.
    // With 3 views and 5 rewards, this creates positions 3 and 4.
    while (_entries.size() < rewards.size())
        _entries.push_back(&_entryPrefab.Create(*_hook, WonderRewardEntry::Position{int(_entries.size())}));
    while (_entries.size() > rewards.size()) {
        _entries.back()->Owner().Destroy();
        _entries.pop_back();
    }
    // The views get pointers into the season's config, so its reward vector must not be changed or
    // freed while they show it.
    for (std::size_t i = 0; i < rewards.size(); ++i) _entries[i]->Config = &rewards[i];
}
