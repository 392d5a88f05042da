#include "building_looks.hpp"

#include "engine/motion/animator.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "shell/sound_service.hpp"

// The height of the box that receives taps, as a share of the building's height. Seen from above, it covers the roof; a
// higher box would cover the buildings behind it.
static constexpr float BulkShare = 0.62f;

void BuildingLooks::Show(int look) {
    _look = look;
    Swap();
}

void BuildingLooks::GrowTo(int look) {
    if (look == _look) return;
    if (look < _look) return Show(look);
    _soundService->PlayInstancedSound(_look == 0 ? _buildingAnimationAudio : _newLookAudio, {.Place = &Owner()});
    _look = look;
    _animator->Trigger("Rebuild");
    _dust.Create(Owner());
}

void BuildingLooks::Swap() {
    const bool isBuilt = _look > 0;
    _site->SetActive(!isBuilt);
    _building->SetLook(_look);
    _building->Owner().SetActive(isBuilt);

    const float height = isBuilt ? _building->Height() : _siteHeight;
    _collider->SetEnabled(isBuilt || _isSiteTappable);
    _collider->Size.y = height * BulkShare;
    _collider->Centre.y = _collider->Size.y / 2;
    _roof->Place({{0, height, 0}});
}
