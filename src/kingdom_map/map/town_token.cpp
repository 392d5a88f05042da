#include "town_token.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/motion/animator.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/popups.hpp"

void TownTokenViewModel::Construct(ISoundService& sounds, BlockableService& blockables) {
    _soundService = &sounds;
    _blockables = &blockables;
}

void TownTokenViewModel::SetTownData(TownData& town) {
    _townData = &town;
    Keep(_blockables->Watch(TapTownID(town.LocationID),
                            [this] { engine::CanvasGroup::In(*_flag).IsGrey = isBlocked(); }));
}

bool TownTokenViewModel::isBlocked() const {
    return _blockables->IsBlockableIDBlocked(TapTownID(_townData->LocationID));
}

void TownTokenViewModel::Show(bool immediately) {
    setShown(true, immediately);
    _tappableFrom = Owner().GetWorld().Clock().Now + (immediately ? 0 : _appearSeconds);
}

void TownTokenViewModel::Hide(bool immediately) {
    setShown(false, immediately);
    _tappableFrom.reset();
}

void TownTokenViewModel::setShown(bool isShown, bool immediately) {
    _collider->SetEnabled(isShown);
    _tokenAnimator->Set("Immediately", immediately);
    _tokenAnimator->Set("Show", isShown);
}

bool TownTokenViewModel::IsSelectable() const {
    return _tappableFrom && Owner().GetWorld().Clock().Now >= *_tappableFrom;
}

void TownTokenViewModel::OnSelection() {
    PlayOnClickSound();
    if (!_townData || _currentPopup || isBlocked()) return;
    _tokenAnimator->Trigger("Tap");
    onTap();
}

void TownTokenViewModel::PlayOnClickSound() { _soundService->PlayInstancedSound(onClickSound); }
