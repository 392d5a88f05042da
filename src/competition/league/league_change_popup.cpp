/*
 * Announces a change of league and controls the music around it. The handler only notes the change
 * when it happens, and checks each frame until the view is clear before it opens the popup for a
 * rise or a fall. The popup closes itself after its time is up. The sound control fades the music
 * out at its start and back in when it is destroyed or when the clip asks for it.
 */
#include "league_change_popup.hpp"

#include "battle/bridge/fight_observer.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/sound_service.hpp"

namespace SFL::League {

engine::Routine LeagueChangedPopupView::leaveLater() {
    co_await engine::Seconds(_timeAlive);
    StartOutAnimation();
}

void LeagueChangedPopupHandler::Construct(const LeagueData& standing, PopupHandler& popups,
                                          const Celebrations& celebrations, LoadingSceneDataRepository& loading,
                                          const Communication::GlobalFightObserver& fight) {
    _standing = &standing;
    _popups = &popups;
    _celebrations = &celebrations;
    _loading = &loading.Data();
    _fight = &fight;
    // Only sets a mark, because the league can change during a fight or a loading screen. Several
    // changes before the view is clear lead to one popup.
    Keep(standing.CurrentPlayerLeague.Subscribe([this] { _isDue = true; }));
}

void LeagueChangedPopupHandler::OnFrame(float) {
    if (!_isDue || !isViewClear()) return;
    _isDue = false;
    // A lower number is a higher league, so a move from 3 to 2 is a rise.
    const bool hasRisen = *_standing->CurrentPlayerLeague < _standing->OldPlayerLeague;
    _popups->Show(hasRisen ? _leagueUpPopup : _leagueDownPopup);
}

bool LeagueChangedPopupHandler::isViewClear() const {
    // All three conditions must hold in the same frame. Until then the mark stays set and nothing
    // is lost.
    return !_loading->IsLoading() && !*_fight->IsInFight && _celebrations->MayBegin();
}

}

namespace SFL::Sound {

static constexpr float musicFadeSeconds = 0.25f;

void LeagueUpSoundControl::Construct(ISoundService& sounds, const SoundDatabase& clips) {
    _sounds = &sounds;
    _clips = &clips;
}

void LeagueUpSoundControl::OnStart() {
    // The answer is kept, because it may be different when the popup goes. This way the fade-in in
    // OnDestroyed happens only if there was a fade-out here.
    _hasFadedMusic = _sounds->Sound();
    if (_hasFadedMusic) _sounds->FadeOutMusic(musicFadeSeconds);
}

void LeagueUpSoundControl::OnDestroyed() {
    // Brings the music back even if the popup closes before the clip has called
    // ResumeMusicAfterDelay.
    if (_hasFadedMusic) _sounds->FadeInMusic(musicFadeSeconds);
}

void LeagueUpSoundControl::LogoMoveCallsback() { _sounds->PlayInstancedSound(_clips->LeagueUpSwoosh); }
void LeagueUpSoundControl::LeagueAnimationCallback() { _sounds->PlayInstancedSound(_clips->LeagueUpMusic); }
void LeagueUpSoundControl::LeagueUpSparklesCallback() { _sounds->PlayInstancedSound(_clips->LeagueUpHarp); }

engine::Routine LeagueUpSoundControl::resumeMusic() {
    // Waits without blocking the frame, so the clip and its sounds go on during the delay.
    co_await engine::Seconds(_musicDelay);
    _sounds->PlayMusic();
    _sounds->FadeInMusic(musicFadeSeconds);
}

}
