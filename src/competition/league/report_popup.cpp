/*
 * Leads an unseen report from the menu to the player's account. The menu button fetches it from
 * the OfflineFightsChecker and hands it to the popup, which shows it and passes it back to the
 * checker on closing. The badge in the menu depends on the same kind of report, but also on an
 * unlock condition.
 */
#include "report_popup.hpp"

#include "foundation/currency_formatting.hpp"
#include "military/records/military_data.hpp"
#include "toolkit/effects/flying_icons.hpp"

void OfflineFightEarnings::Show(double value) {
    // Zero counts as a gain, so it gets the plus sign and the default colour.
    const bool isGain = value >= 0;
    _text->SetText((isGain ? "+ " : " ") + AmountText(value, _maximalDigits));
    _text->Fill = isGain ? _defaultColor : _negativeColor;
}

void OfflineFightsPopup::Construct(OfflineFightsChecker& reports) {
    _reports = &reports;
    OnClose.Add({this, &OfflineFightsPopup::applyEarnings});
}

void OfflineFightsPopup::ShowReport(const OfflineFightsWithinTime& report) {
    // A copy, so that closing the popup credits exactly the report that was shown, even if the
    // checker has a different one by then.
    _offlineFights = report;
    _fightsWon->SetText(std::to_string(report.FightsWon));
    _fightsLost->SetText(std::to_string(report.FightsLost));
    _experience->Show(report.EarnedExperience);
    _leaguePoints->Show(report.EarnedLeaguePoints);
}

void OfflineFightsPopup::applyEarnings() {
    // The popup can close before ShowReport has given it anything to credit.
    if (!_offlineFights) return;
    _reports->Apply(*_offlineFights);
    _experienceIcons->SpawnParticles(_offlineFights->EarnedExperience);
}

void MilitaryReportsMenuButton::Construct(const OfflineFightsChecker& reports, PopupHandler& popups) {
    _reports = &reports;
    _popups = &popups;
}

void MilitaryReportsMenuButton::go() {
    if (!_reports->Unseen()) {
        _popups->Create(_noOfflineFightsPopupPrefab).StartInAnimation();
        return;
    }
    // The popup is reused while the reference to it holds, so ShowReport must fill it anew at each
    // opening.
    if (!_currentPopup) _currentPopup = &_popups->Create(_offlineFightsPopupPrefab);
    _currentPopup->ShowReport(*_reports->Unseen());
    _currentPopup->StartInAnimation();
}

void MilitaryReportsNotification::Construct(const DefenseReportStatus& status,
                                            UnlockConditionsTemplateRepository& unlocks) {
    _status = &status;
    _unlocks = &unlocks;
}

void MilitaryReportsNotification::OnStart() {
    // Either event alone can turn the badge on: a report may come in after the unlock, or already
    // be waiting when the unlock happens.
    Keep(_status->UnseenOfflineFights.Subscribe({this, &MenuNotification::update}));
    Keep(_unlocks->Watch(UnlockConditionType::MilitaryReports, {this, &MenuNotification::update}));
}

bool MilitaryReportsNotification::ShouldShowNotification() {
    return *_status->UnseenOfflineFights && _unlocks->IsUnlocked(UnlockConditionType::MilitaryReports);
}
