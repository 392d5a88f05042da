#include "local_ads.hpp"

#include <cmath>

namespace engine {

void LocalAdScreen::OnFrame(float seconds) {
    _played = std::min(_played + seconds, _seconds);
    const bool isOver = _played == _seconds;
    _progress->SetValueAtOnce(isOver ? 1 : _played / _seconds);
    _countdown->SetText(isOver ? "" : std::to_string(int(std::ceil(_seconds - _played))));
    _collect->SetInteractable(isOver);
}

void LocalAds::Show(const std::string& placement, Callback<AdResult> whenDone) {
    if (!IsReady(placement)) return later([=] { whenDone(AdResult::Failed); });
    _screen = &Template<LocalAdScreen>{"LocalAd"}.Create(Scenes::Overlay(_world));
    _screen->OnEnded.Add([this, whenDone](AdResult result) {
        _screen->Owner().Destroy();
        later([=] { whenDone(result); });
    });
}

}
