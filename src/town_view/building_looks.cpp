#include "building_looks.hpp"

#include "engine/motion/animator.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "shell/sound_service.hpp"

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
    _collider->Size.y = height;
    _collider->Centre.y = height / 2;
    _roof->Place({{0, height, 0}});
}
