/*
 * Turns taps and the back key into selections of buildings, and reports each change. Both inputs
 * go through ObjectSelectionService; the change of SelectedObject then calls announce, which holds
 * or releases the back key and broadcasts the producer. The deselectors below work on a town found
 * by its id.
 */
#include "town_selection.hpp"

#include "buildings.hpp"
#include "economy/kingdom_data.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/views/back_actions.hpp"
#include "toolkit/input_handler.hpp"

TownObjectSelectionHandler::TownObjectSelectionHandler(InputHandler& input, ObjectSelectionService& selections,
                                                       TownData& town, MessagingService& messages,
                                                       BackActionService& backActions)
    : _selections(selections),
      _town(town),
      _messages(messages),
      _backActions(backActions),
      _taps(input.ObjectSelected.Subscribe({this, &TownObjectSelectionHandler::onTap})),
      _changes(town.ObjectSelectionData.SelectedObject.Subscribe({this, &TownObjectSelectionHandler::announce})) {}

void TownObjectSelectionHandler::onTap(engine::Node* tapped) {
    ObjectSelectionData& selection = _town.ObjectSelectionData;
    ISelectableObject* building = tapped->Get<ISelectableObject>();
    // A second tap on the selected building deselects it, as does a tap on something that cannot
    // be selected.
    if (building == selection.SelectedObject->Get()) building = nullptr;
    // Set before Select, so that whatever reacts to the new selection finds the flags ready.
    selection.FocusBuilding = selection.PlaySelectionSound = building != nullptr;
    _selections.Select(building, selection);
}

// Holds the back key again before the action: if a tutorial keeps the building selected, the next press comes here,
// too.
void TownObjectSelectionHandler::onBackKey() {
    holdBackKey();
    _selections.Select(nullptr, _town.ObjectSelectionData);
}

void TownObjectSelectionHandler::holdBackKey() {
    _back = _backActions.Hold({this, &TownObjectSelectionHandler::onBackKey});
}

void TownObjectSelectionHandler::announce() {
    // The back key is held only while something is selected; otherwise it is free for other
    // actions.
    if (_town.ObjectSelectionData.SelectedObject->Get()) holdBackKey();
    else _back.End();
    // The cast gives null if nothing is selected or the building is no producer, so listeners must
    // expect a null producer.
    auto* producer = dynamic_cast<ProducerViewModel*>(_town.ObjectSelectionData.SelectedObject->Get());
    _messages.Broadcast(ProducerEvents::ProducerSelectionChange, producer, _town);
}

ObjectSelectionData* TownDeselector::selection() const {
    TownData* town = _kingdom->GetTownDataOfLocation(_townID);
    // An id without a town gives null, and the callers then do nothing.
    return town ? &town->ObjectSelectionData : nullptr;
}

void DeselectBuildingInTownOnStart::OnStart() {
    if (selection()) selection()->Clear();
}

void DeselectProducerOnDestroy::OnDestroyed() {
    // Replaces only the selected object and leaves the other selection fields to their owners.
    if (selection()) selection()->SelectedObject = engine::Ref<ISelectableObject>();
}
