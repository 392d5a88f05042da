#pragma once
#include "economy/kingdom_data.hpp"
#include "engine/ui/show_hide.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/selection.hpp"

class BuildingViewModelHandler;
class UnlockConditionsTemplateRepository;
class ViewService;

// A panel at the lower edge of the screen that is shown while an object of a certain type is selected. Each panel
// decides that for itself. It hides at once but appears a frame later, so that the former panel is gone first.
class TownSelectedObjectDetailsViewModel : public engine::Component {
public:
    void Construct(TownData& town) { _townData = &town; }
    bool IsDisplayed() const { return _uIElement->IsVisible(); }

protected:
    void OnStart() override;
    virtual bool isTargetObjectSelected() const = 0;
    virtual void onSelectionChange() { checkPanelShow(); }
    virtual void activatePanel();
    void checkPanelShow(float delay = 0);

    template <class T = ISelectableObject> T* getSelectedObjectViewModel() const {
        return dynamic_cast<T*>(_townData->ObjectSelectionData.SelectedObject->Get());
    }

    TownData* _townData = nullptr;

private:
    engine::Routine activateAfter(float delay);

    engine::Ref<engine::ShowHide> _uIElement;
    float _startSecondsOffsetTillShow = 3;
    DESCRIBE(TownSelectedObjectDetailsViewModel, (_uIElement, _startSecondsOffsetTillShow))
};

// Shown while nothing is selected: a button that leads to the town hall.
class TownDetailsViewHandler : public TownSelectedObjectDetailsViewModel {
public:
    void Construct(BuildingViewModelHandler& buildings, ObjectSelectionService& selections);
    void GoToTownHall();

private:
    bool isTargetObjectSelected() const override { return !getSelectedObjectViewModel(); }

    BuildingViewModelHandler* _buildings = nullptr;
    ObjectSelectionService* _selections = nullptr;
    DESCRIBE(TownDetailsViewHandler, (GoToTownHall), TownSelectedObjectDetailsViewModel)
};

// Shown while nothing is selected: a button that leads to a fight, once fights are unlocked.
class NoSelectedDetails : public TownSelectedObjectDetailsViewModel {
public:
    void Construct(UnlockConditionsTemplateRepository& unlocks, const ViewService& views) {
        _unlocks = &unlocks;
        _views = &views;
    }

private:
    bool isTargetObjectSelected() const override;

    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    const ViewService* _views = nullptr;
    DESCRIBE(NoSelectedDetails, (), TownSelectedObjectDetailsViewModel)
};

class TownHallDetailsViewHandler : public TownSelectedObjectDetailsViewModel {
    void OnStart() override;
    bool isTargetObjectSelected() const override;

    engine::Ref<Localize> _levelText;
    DESCRIBE(TownHallDetailsViewHandler, (_levelText), TownSelectedObjectDetailsViewModel)
};

class WorkerBuildingDetailsViewHandler : public TownSelectedObjectDetailsViewModel {
    bool isTargetObjectSelected() const override;
    DESCRIBE(WorkerBuildingDetailsViewHandler, (), TownSelectedObjectDetailsViewModel)
};
