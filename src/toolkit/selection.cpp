/*
 * Changes the selected object if the objects involved allow it, and turns taps on the map into
 * such changes.
 */
#include "selection.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/messaging_service.hpp"
#include "input_handler.hpp"

// A new object decides for itself, whatever was selected before. Only clearing the selection, with
// null, asks the former object.
static bool mayChange(const ISelectableObject* from, const ISelectableObject* to) {
    return to ? to->IsSelectable() : !from || from->IsDeselectable();
}

void ObjectSelectionService::Select(ISelectableObject* selectable, ObjectSelectionData& selection, Blocks blocks) {
    if (blocks == Blocks::Obeyed && !mayChange(selection.SelectedObject->Get(), selectable)) return;
    const std::string id = selectable ? selectable->GetSelectableID() : "";
    // The selection is stored before the broadcast, so listeners already find the new one.
    selection.SelectedObjectSelectableID = id;
    selection.SelectedObject = engine::Ref(selectable);
    _messages.Broadcast(TownEvents::BuildingSelected, id);
    if (selectable) selectable->OnSelection();
}

RegionObjectSelectionHandler::RegionObjectSelectionHandler(InputHandler& input, ObjectSelectionService& selections,
                                                           KingdomData& kingdom)
    : _taps(input.ObjectSelected.Subscribe([&](engine::Node* tapped) {
          // A tap with no selectable object above it passes null, and so tries to clear the
          // selection.
          selections.Select(tapped->GetAbove<ISelectableObject>(), kingdom.ObjectSelectionData);
      })) {}
