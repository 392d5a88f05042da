#include "locked_site.hpp"

#include "buildings.hpp"
#include "toolkit/input_handler.hpp"

void LockedSite::Construct(InputHandler& input) { Keep(input.ObjectSelected.Subscribe({this, &LockedSite::onTap})); }

void LockedSite::onTap(engine::Node* tapped) {
    if (tapped != &Owner()) return;
    const engine::Ref building = Owner().GetAbove<CivicBuildingViewModel>();
    if (!building->IsSelectable()) return;  // a tutorial blocks the building
    building->MoveCameraToViewModel(0.4f);
    _text->SetParameters(building->FirstLevel());
    _refusal->Play();
}
