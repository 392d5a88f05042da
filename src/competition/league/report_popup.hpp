#pragma once
// The popup with the report of defended fights, and its entry in the menu.
#include "defence_reports.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/views/popups.hpp"

class UIParticleSpawner;

// Shows a gain with a plus sign, and a loss in another colour.
class OfflineFightEarnings : public engine::Component {
public:
    void Show(double value);

private:
    engine::Ref<engine::Label> _text;
    engine::Colour _defaultColor{1}, _negativeColor{1, 0, 0, 1};
    int _maximalDigits = 6;
    DESCRIBE(OfflineFightEarnings, (_text, _defaultColor, _negativeColor, _maximalDigits))
};

// Shows a report. The report is credited when the popup closes, however that happens.
class OfflineFightsPopup : public PopupViewModel {
public:
    void Construct(OfflineFightsChecker& reports);
    void ShowReport(const OfflineFightsWithinTime& report);

private:
    void applyEarnings();

    engine::Ref<engine::Label> _fightsWon, _fightsLost;
    engine::Ref<OfflineFightEarnings> _experience, _leaguePoints;
    engine::Ref<UIParticleSpawner> _experienceIcons;
    std::optional<OfflineFightsWithinTime> _offlineFights;
    OfflineFightsChecker* _reports = nullptr;
    DESCRIBE(OfflineFightsPopup, (_fightsWon, _fightsLost, _experience, _leaguePoints, _experienceIcons),
             PopupViewModel)
};

// Opens the unread report. If there is none, the advisor says so.
class MilitaryReportsMenuButton : public MenuButton {
public:
    void Construct(const OfflineFightsChecker& reports, PopupHandler& popups);

private:
    bool leadsSomewhere() const override { return true; }
    void go() override;

    engine::Template<OfflineFightsPopup> _offlineFightsPopupPrefab;
    engine::Template<PopupViewModel> _noOfflineFightsPopupPrefab;
    engine::Ref<OfflineFightsPopup> _currentPopup;
    const OfflineFightsChecker* _reports = nullptr;
    PopupHandler* _popups = nullptr;
    DESCRIBE(MilitaryReportsMenuButton, (_offlineFightsPopupPrefab, _noOfflineFightsPopupPrefab), MenuButton)
};

// A badge for an unread report. It is hidden until reports are unlocked.
class MilitaryReportsNotification : public MenuNotification {
public:
    void Construct(const DefenseReportStatus& status, UnlockConditionsTemplateRepository& unlocks);
    bool ShouldShowNotification() override;

private:
    void OnStart() override;

    const DefenseReportStatus* _status = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    DESCRIBE(MilitaryReportsNotification, (), MenuNotification)
};
