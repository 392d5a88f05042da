#pragma once
// What chooses the season on the wonder's screen, the building, and the screen's entry in the menu.
#include "shell/menu/notifications.hpp"
#include "shell/menu/side_menu.hpp"
#include "status_widgets.hpp"

class PopupHandler;
class WonderRepository;

// A part of the screen that knows the wonder and the selection.
class WonderScreenPart : public engine::Component {
public:
    void Construct(WonderRepository& repository, WonderViewModel& viewModel);

protected:
    bool showsCurrentSeason() const { return **_selected == *_wonder->CurrentSeason; }

    Wonder* _wonder = nullptr;
    Observable<WonderSeasonPtr>* _selected = nullptr;
    engine::Subscription _changes;
    DESCRIBE(WonderScreenPart, ())
};

// Selects the current season when the screen opens, and whenever there is a new one.
class WonderViewModelInitializer : public WonderScreenPart {
    void OnCreated() override;
    DESCRIBE(WonderViewModelInitializer, (), WonderScreenPart)
};

// Keeps the screen on a season that ends before the player's eyes. It hears of the change after the initializer.
class WonderOnCurrentSeasonToFormerSeasonSwitcher : public WonderScreenPart {
    void OnStart() override;
    void onSeasonChange();

    WonderSeasonPtr _currentWonderSeason;  // as it was last seen
    DESCRIBE(WonderOnCurrentSeasonToFormerSeasonSwitcher, (), WonderScreenPart)
};

// Switches between the current season and the one before it.
class WonderLastSeasionButton : public WonderScreenPart {
    void OnStart() override;
    void onClick() { *_selected = showsCurrentSeason() ? _wonder->FormerSeason : _wonder->CurrentSeason; }

    engine::Ref<engine::Button> _button;
    DESCRIBE(WonderLastSeasionButton, (_button), WonderScreenPart)
};

// Shows one node with the current season, and another one with the former.
class WonderSeasonTypeObjectSwitcher : public WonderScreenPart {
    void OnStart() override { _changes = _selected->Watch({this, &WonderSeasonTypeObjectSwitcher::show}); }
    void show();

    engine::Ref<engine::Node> _currentSeasonObject, _formerSeasonObject;
    DESCRIBE(WonderSeasonTypeObjectSwitcher, (_currentSeasonObject, _formerSeasonObject), WonderScreenPart)
};

// Shows one node while the selected season runs, and another one when it is over.
class WonderSeasonRunningObjectSwitcher : public WonderScreenPart {
    void OnFrame(float) override;

    engine::Ref<engine::Node> _runningObject, _notRunningObject;
    DESCRIBE(WonderSeasonRunningObjectSwitcher, (_runningObject, _notRunningObject), WonderScreenPart)
};

// Fetches the total of the current season whenever it is switched on.
class UpdateWonderOnEnable : public engine::Component {
public:
    void Construct(WonderRepository& repository) { _repository = &repository; }

private:
    void OnEnabled() override;

    WonderRepository* _repository = nullptr;
    DESCRIBE(UpdateWonderOnEnable, ())
};

// The building at the grade of the selected season. It waits with a new stage until no popup hides it.
class WonderBuildingView : public WonderSeasonWidget {
public:
    void Construct(WonderRepository& repository, const PopupHandler& popups);

private:
    void OnStart() override;
    void OnFrame(float) override { refresh(); }
    void refresh() override;

    std::vector<engine::Ref<engine::Node>> _grades;  // from grade 1 on; each stage contains those before it
    engine::Ref<engine::Node> _emptySite;
    engine::Event<> OnGrown;
    WonderData* _data = nullptr;
    const PopupHandler* _popups = nullptr;
    const WonderSeason* _shownSeason = nullptr;
    int _shownStages = -1;
    DESCRIBE(WonderBuildingView, (_grades, _emptySite, OnGrown), WonderSeasonWidget)
};

// A plain button that can be used once there is a season.
class WonderMenuButton : public WonderScreenPart {
    void OnStart() override;

    engine::Ref<engine::Button> _button;
    DESCRIBE(WonderMenuButton, (_button), WonderScreenPart)
};

// The wonder's entry in the side menu. It also waits for a season.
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

// The badge of that entry: until the screen was first opened, and while the reward of a season waits.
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
