/*
 * Draws the state of a season: its grade, donations and remaining time. WonderSeasonWidget follows
 * the selected season and calls refresh() when the selection, the level or the sum changes, and
 * the derived widgets redraw themselves there from season().
 */
#include "status_widgets.hpp"

#include "backend/time_sync_service.hpp"

void WonderSeasonWidget::OnStart() {
    Keep(_viewModel->CurrentSelectedSeason.Watch({this, &WonderSeasonWidget::follow}));
}

void WonderSeasonWidget::follow() {
    // The old subscriptions end first, so a season that is no longer selected cannot cause a
    // refresh, even if nothing is selected now.
    _level.End();
    _total.End();
    _season = *_viewModel->CurrentSelectedSeason;
    if (_season) {
        _level = _season->CurrentLevel.Subscribe({this, &WonderSeasonWidget::refresh});
        _total = _season->CurrentDonatedCurrency.Subscribe({this, &WonderSeasonWidget::refresh});
    }
    // This also runs without a season, so each refresh() must cope with a null season().
    refresh();
}

void WonderGradeView::refresh() {
    if (!season()) return;
    const bool isReached = season()->CurrentLevel == _slot->_index;
    for (const auto& node : _whenActive) node->SetActive(isReached);
    for (const auto& node : _whenInactive) node->SetActive(!isReached);
}

void WonderGradeColorChecker::refresh() {
    if (!season()) return;
    // With level 3, slot 2 gets the inactive colour, slot 3 the active and slot 4 the neutral one.
    engine::Colour colour = _activeColor;
    if (_slot->_index < *season()->CurrentLevel) colour = _inactiveColor;
    if (_slot->_index > *season()->CurrentLevel) colour = _neutralColor;
    for (const auto& image : _images) image->Tint = colour;
}

static double neededForNextGrade(const WonderSeason* season) {
    // HasGrade(0) rules out a season whose config has no grades. The result 0 tells callers that
    // there is no amount to reach.
    return season && season->HasGrade(0) ? season->CurrencyNeededForNextGrade() : 0;
}

void WonderCurrencyText::refresh() {
    const double total = season() ? *season()->CurrentDonatedCurrency : 0;
    const double needed = neededForNextGrade(season());
    const int next = season() ? *season()->CurrentLevel + 1 : 0;
    const bool isLast = season() && !season()->HasGrade(next);
    // The remainder is rounded up, so that donating the shown amount is enough: 500 needed and
    // 130.5 given show 370, not 369.
    _text->Show(isLast ? _lastGradeKey : _key, total, needed, std::ceil(needed - total), next);
}

void WonderProgressBar::refresh() {
    if (!season()) return;
    const double needed = neededForNextGrade(season());
    // Without an amount to reach the bar is full, which also avoids a division by zero. A sum of
    // 250 out of 500 gives 0.5.
    _bar->SetValue(needed > 0 ? float(*season()->CurrentDonatedCurrency / needed) : 1);
}

engine::DateTime WonderTimeWidget::now() const { return _clock->UtcNow(); }

void WonderTimeProgressBar::refresh() {
    if (!season()) return;
    const engine::DateTime start = season()->SeasionStartDate;
    const double length = (end() - start).TotalSeconds();
    // A season without a positive length gets a full bar instead of a division by zero.
    _bar->SetValueAtOnce(length > 0 ? float((now() - start).TotalSeconds() / length) : 1);
}

void CurrentWonderGradeLocalizable::OnStart() {
    Keep(_season->CurrentLevel.Watch([this] { _text->SetParameters(*_season->CurrentLevel); }));
}

void WonderSeasionEndDateLocalizable::Construct(const WonderSeasonPtr& season, const TimeSyncService& clock) {
    // Without a season the end is the current time of the clock service.
    _end = season ? *season->SeasionEndDate : clock.UtcNow();
}

void WonderLevelView::show(bool isCurrent, engine::Colour colour, float lineAlpha) {
    levelDotImage->Sprite = isCurrent ? levelDotActiveSprite : levelDotInactiveSprite;
    rewardImage->Sprite = isCurrent ? rewardActiveSprite : rewardInactiveSprite;
    levelDotImage->Tint = colour;
    rewardImage->Tint = colour;
    // Only the alpha of the line changes; it keeps its own colour, unlike the two images above.
    dotLineImage->Tint.a = lineAlpha;
    infoButton->SetActive(isCurrent);
}
