#include "details.hpp"

#include "shell/conditions/unlocks.hpp"
#include "shell/views/views.hpp"
#include "town_view/buildings.hpp"

using Details = TownSelectedObjectDetailsViewModel;

void Details::OnStart() {
    Keep(_townData->ObjectSelectionData.SelectedObject.Subscribe({this, &Details::onSelectionChange}));
    if (getSelectedObjectViewModel()) onSelectionChange();  // the selection of the last visit was restored already
    else checkPanelShow(_startSecondsOffsetTillShow);
}

void Details::checkPanelShow(float delay) {
    StopRoutines();
    if (isTargetObjectSelected()) Start(activateAfter(delay));
    else _uIElement->Hide();
}

engine::Routine Details::activateAfter(float delay) {
    co_await engine::Seconds(delay);
    if (isTargetObjectSelected()) activatePanel();
}

void Details::activatePanel() {
    _uIElement->HideAtOnce();
    _uIElement->Show();
}

void TownDetailsViewHandler::Construct(BuildingViewModelHandler& buildings, ObjectSelectionService& selections) {
    _buildings = &buildings;
    _selections = &selections;
}

void TownDetailsViewHandler::GoToTownHall() {
    TownHallViewModel& hall = *_buildings->TownHallViewModel;
    ObjectSelectionData& selection = _townData->ObjectSelectionData;
    selection.PlaySelectionSound = selection.FocusBuilding = true;
    _selections->Select(&hall, selection);
    hall.MoveCameraToViewModel();
    hall.ZoomCameraToViewModel();
}

bool NoSelectedDetails::isTargetObjectSelected() const {
    return _townData->ObjectSelectionData.SelectedObjectSelectableID.empty() &&
           _unlocks->IsUnlocked(UnlockConditionType::TownFightButton) &&
           _views->GetStack(ViewStackType::ScreenStack).Has(ViewType::MilitaryScreen);
}

void TownHallDetailsViewHandler::OnStart() {
    Details::OnStart();
    Keep(_townData->Level.Watch([this] {
        if (_levelText) _levelText->SetParameters(*_townData->Level);
    }));
}

bool TownHallDetailsViewHandler::isTargetObjectSelected() const {
    return getSelectedObjectViewModel<TownHallViewModel>() && _townData->TownHallUnlocked;
}

bool WorkerBuildingDetailsViewHandler::isTargetObjectSelected() const {
    return getSelectedObjectViewModel<WorkerBuildingViewModel>();
}
