#pragma once
// Parts of the wonder's screen: the selection of a season, the building, and the entry in the side menu.
#include "shell/menu/notifications.hpp"
#include "shell/menu/side_menu.hpp"
#include "status_widgets.hpp"

class PopupHandler;
class WonderRepository;

// Base of parts that need the wonder and the selected season.
class WonderScreenPart : public engine::Component {
public:
    void Construct(WonderRepository& repository, WonderViewModel& viewModel);

protected:
    const WonderSeasonPtr& selectedSeason() const { return **_selected; }
    bool showsCurrentSeason() const { return selectedSeason() == *_wonder->CurrentSeason; }

    Wonder* _wonder = nullptr;
    Observable<WonderSeasonPtr>* _selected = nullptr;
    DESCRIBE(WonderScreenPart, ())
};

// Selects the current season when the screen opens, and again whenever a new season starts.
class WonderViewModelInitializer : public WonderScreenPart {
    void OnCreated() override;
    DESCRIBE(WonderViewModelInitializer, (), WonderScreenPart)
};

// If the current season ends while the screen is open, this keeps it selected. It is notified after the
// WonderViewModelInitializer, which selects the new season.
class WonderOnCurrentSeasonToFormerSeasonSwitcher : public WonderScreenPart {
    void OnStart() override;
    void onSeasonChange();

    WonderSeasonPtr _currentWonderSeason;  // as it was before the latest change
    DESCRIBE(WonderOnCurrentSeasonToFormerSeasonSwitcher, (), WonderScreenPart)
};

// A button that switches between the current and the former season.
class WonderLastSeasionButton : public WonderScreenPart {
    void OnStart() override;
    void onClick() { *_selected = showsCurrentSeason() ? _wonder->FormerSeason : _wonder->CurrentSeason; }

    engine::Ref<engine::Button> _button;
    DESCRIBE(WonderLastSeasionButton, (_button), WonderScreenPart)
};

// Shows one node if the current season is selected, and another one for the former season.
class WonderSeasonTypeObjectSwitcher : public WonderScreenPart {
    void OnStart() override { Keep(_selected->Watch({this, &WonderSeasonTypeObjectSwitcher::show})); }
    void show();

    engine::Ref<engine::Node> _currentSeasonObject, _formerSeasonObject;
    DESCRIBE(WonderSeasonTypeObjectSwitcher, (_currentSeasonObject, _formerSeasonObject), WonderScreenPart)
};

// Shows one node while the selected season is running, and another one when it is over.
class WonderSeasonRunningObjectSwitcher : public WonderScreenPart {
    void OnFrame(float) override;

    engine::Ref<engine::Node> _runningObject, _notRunningObject;
    DESCRIBE(WonderSeasonRunningObjectSwitcher, (_runningObject, _notRunningObject), WonderScreenPart)
};

// Loads the current season's sum of donations whenever it is enabled.
class UpdateWonderOnEnable : public engine::Component {
public:
    void Construct(WonderRepository& repository) { _repository = &repository; }

private:
    void OnEnabled() override;

    WonderRepository* _repository = nullptr;
    DESCRIBE(UpdateWonderOnEnable, ())
};

// Shows the building of the wonder at the grade of the selected season. A new grade is not shown until all popups are
// closed.
class WonderBuildingView : public WonderSeasonWidget {
public:
    void Construct(WonderRepository& repository, const PopupHandler& popups);

private:
    void OnStart() override;
    void OnFrame(float) override { refresh(); }
    void refresh() override;

    // Starts with grade 1; each node has the complete building of its grade.
    std::vector<engine::Ref<engine::Node>> _grades;
    engine::Ref<engine::Node> _emptySite;
    engine::Event<> OnGrown;
    WonderData* _data = nullptr;
    const PopupHandler* _popups = nullptr;
    const WonderSeason* _shownSeason = nullptr;
    int _shownStages = -1;
    DESCRIBE(WonderBuildingView, (_grades, _emptySite, OnGrown), WonderSeasonWidget)
};

// A button that is disabled until the seasons are loaded.
class WonderMenuButton : public WonderScreenPart {
    void OnStart() override;

    engine::Ref<engine::Button> _button;
    DESCRIBE(WonderMenuButton, (_button), WonderScreenPart)
};

// The wonder's entry in the side menu. It is disabled until the seasons are loaded.
class WonderButton : public MenuButton {
public:
    void Construct(WonderRepository& repository, const NavigationService& navigation);

private:
    bool leadsSomewhere() const override { return *_wonder->CurrentSeason != nullptr; }
    void go() override { _navigation->Open(ViewType::WonderView); }

    const Wonder* _wonder = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(WonderButton, (), MenuButton)
};

// The badge on the wonder's menu entry. It is shown until the player has opened the screen once, and while a reward can
// be collected.
class WonderNotification : public MenuNotification {
public:
    void Construct(WonderRepository& repository, UnlockConditionsTemplateRepository& unlocks);
    bool ShouldShowNotification() override;

private:
    void OnStart() override;
    bool isRewardPending() const;

    const Wonder* _wonder = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    DESCRIBE(WonderNotification, (), MenuNotification)
};
