#pragma once
// The defence report on the screen, and the menu entry that leads to it.
#include "defence_reports.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/views/popups.hpp"

class UIParticleSpawner;

// A gain with its plus, or a loss in its own colour.
class OfflineFightEarnings : public engine::Component {
public:
    void Show(double value);

private:
    engine::Ref<engine::Label> _text;
    engine::Colour _defaultColor{1}, _negativeColor{1, 0, 0, 1};
    int _maximalDigits = 6;
    DESCRIBE(OfflineFightEarnings, (_text, _defaultColor, _negativeColor, _maximalDigits))
};

// Shows a report. Every way of closing it credits that report.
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

// Opens the waiting report, or lets the advisor say that there is none.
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

// The badge of a waiting report, once the player has reached the reports.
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
