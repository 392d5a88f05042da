/*
 * Passes sounds and music on to the engine, and keeps its muting in step with the player's
 * settings. A switch is stored first, then applied, then announced. Tick counts down to music that
 * has to wait for a sound.
 */
#include "sound_service.hpp"

SoundService::SoundService(engine::Mixer& mixer, engine::Music& music, engine::Sounds& clips, SoundSettings& settings,
                           const SoundDatabase& database, const SoundMix& mix)
    : _mixer(mixer), _music(music), _clips(clips), _settings(settings), _piece(database.DefaultMusic) {
    _mixer.Rules = mix;
    applySwitches();
}

void SoundService::PlayInstancedSound(const engine::SoundName& clip, const engine::Playback& how) {
    _mixer.Play(clip, how);
}

void SoundService::PlaySound(const engine::SoundName& clip) {
    const engine::Voice voice = _mixer.Play(clip, {.IsCounted = false});
    // The former sound is stopped only if the new one really plays; otherwise it goes on and stays
    // remembered.
    if (voice.IsPlaying()) std::exchange(_plainSound, voice).Stop();
}

void SoundService::ChangeMusic(const engine::SoundName& clip) {
    _piece = clip;
    PlayMusic();
}

void SoundService::ChangeMusicAfterSound(const engine::SoundName& sound, const engine::SoundName& music) {
    PlayInstancedSound(sound);
    StopMusic();
    // With a sound of 3 seconds, Tick starts the music once 3 seconds of frames have been
    // subtracted.
    _next = {music, _clips.Seconds(sound)};
}

void SoundService::Tick(float seconds) {
    if (_next && (_next->SecondsLeft -= seconds) <= 0) ChangeMusic(std::exchange(_next, {})->Clip);
}

void SoundService::fadeMusic(float volume, float seconds) {
    if (Music()) _music.FadeTo(volume, seconds);
}

void SoundService::flip(bool& setting, bool isOn, const engine::Event<bool>& change) {
    // Setting the same value again raises no event.
    if (std::exchange(setting, isOn) == isOn) return;
    applySwitches();
    change(isOn);
}

void SoundService::applySwitches() {
    _mixer.IsMuted = !Sound();
    _music.IsMuted = !Music();
    // Undoes an earlier fade at once, as music that was faded out would otherwise stay silent.
    _music.FadeTo(1, 0);
}
