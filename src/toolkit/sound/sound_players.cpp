/*
 * Lets nodes start sounds and music through the sound service as they are switched on and off.
 * Components that follow a setting subscribe to its changes and also read its present value, since
 * the event tells only of later changes.
 */
#include "sound_players.hpp"

void InstancedSoundPlayer::Construct(engine::Sounds& sounds, engine::SoundChance& chance) {
    _sounds = &sounds;
    _chance = &chance;
}

void InstancedSoundPlayer::OnEnabled() {
    if (!clips.empty()) Start(playHandful());
}

engine::Routine InstancedSoundPlayer::playHandful() {
    const int count = _chance->Between(playAmount.x, playAmount.y);
    co_await engine::Seconds(initialDelay);
    for (int i = 0; i < count; ++i) {
        const float delay = _chance->Between(playDelay.x, playDelay.y);
        const engine::SoundName& clip = _chance->Pick(clips);
        _soundService->PlayInstancedSound(clip);
        // For a clip of 2 seconds, a delay of 0.4 and a factor of 0.5, the next clip starts after
        // 1.4 seconds, while this one is still playing.
        co_await engine::Seconds(delay + _sounds->Seconds(clip) * nextSoundStartFactor);
    }
}

void MusicPlayer::OnEnabled() {
    _switching = _soundService->OnMusicChange.Subscribe({this, &MusicPlayer::follow});
    follow(_soundService->Music());
    if (_soundService->Music()) _soundService->PlayInstancedSound(_overture, {.IsCounted = false});
}

void MusicPlayer::follow(bool isOn) {
    if (isOn) _soundService->PlayMusic();
    else _soundService->StopMusic();
}

void ScreenMusic::OnEnabled() {
    _former = _soundService->CurrentMusic();
    _soundService->ChangeMusic(_clip);
}

void ScreenMusic::EndMusic() {
    // Emptying _former makes a second call harmless: a view may end the music, and OnDisabled
    // calls this again.
    const std::optional<engine::SoundName> former = std::exchange(_former, std::nullopt);
    if (former && _soundService->CurrentMusic().Name == _clip.Name) _soundService->ChangeMusic(*former);
}

void SoundToggle::OnCreated() {
    _toggle->OnChanged.Add([this](bool isOn) { isOn ? ToggleOn() : ToggleOff(); });
}

void SoundToggle::OnEnabled() {
    // Set silently, so that showing a setting does not write it back through OnChanged.
    const engine::Callback<bool> show{_toggle.Get(), &engine::Toggle::SetCheckedSilently};
    _changes = (_soundService->*_setting.OnChange).Subscribe(show);
    show((_soundService->*_setting.Get)());
}
