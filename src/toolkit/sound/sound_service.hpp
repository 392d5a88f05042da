/*
 * Declares the sound service and the asset with its mixing rules. The service holds references to
 * the engine's sound objects and to the settings, so these must outlive it. Its own state is
 * small: the chosen piece of music, a piece that may be waiting, and the last sound of PlaySound.
 */
#pragma once
#include "engine/sound/music.hpp"
#include "shell/sound_service.hpp"

// The rules for mixing this game's sounds.
class SoundMix : public engine::Asset, public engine::MixingRules {
    DESCRIBE(SoundMix, (), engine::MixingRules)
};

// Connects the engine's mixer with the player's settings and the game's SoundMix. The mixer queues and limits the
// sounds.
class SoundService : public ISoundService, public engine::Hooks {
public:
    SoundService(engine::Mixer& mixer, engine::Music& music, engine::Sounds& clips, SoundSettings& settings,
                 const SoundDatabase& database, const SoundMix& mix);

    void PlayInstancedSound(const engine::SoundName& clip, const engine::Playback& how = {}) override;
    void PlaySound(const engine::SoundName& clip) override;
    void StopSound(const engine::SoundName& clip) override { _mixer.Stop(clip); }

    // Starts the piece from _piece even if the player has music off; it is then muted, not
    // stopped.
    void PlayMusic() override { _music.Play(_piece); }
    void StopMusic() override { _music.Stop(); }
    void PauseMusic() override { _music.Pause(); }
    // Fades do nothing while music is switched off.
    void FadeOutMusic(float seconds) override { fadeMusic(0, seconds); }
    void FadeInMusic(float seconds) override { fadeMusic(1, seconds); }
    engine::SoundName CurrentMusic() const override { return _piece; }
    void ChangeMusic(const engine::SoundName& clip) override;
    void ChangeMusicAfterSound(const engine::SoundName& sound, const engine::SoundName& music) override;

    bool Sound() const override { return _settings.sound; }
    bool Music() const override { return _settings.music; }
    // Writes straight into the shared settings, and raises the event only if the value differs.
    void SetSound(bool isOn) override { flip(_settings.sound, isOn, OnSoundChange); }
    void SetMusic(bool isOn) override { flip(_settings.music, isOn, OnMusicChange); }

private:
    struct NextPiece {
        engine::SoundName Clip;
        float SecondsLeft;
    };
    void Tick(float seconds) override;

    void fadeMusic(float volume, float seconds);
    void flip(bool& setting, bool isOn, const engine::Event<bool>& change);
    void applySwitches();

    engine::Mixer& _mixer;
    engine::Music& _music;
    engine::Sounds& _clips;
    SoundSettings& _settings;
    // Kept when the music stops or pauses, so CurrentMusic names the chosen piece even in silence.
    engine::SoundName _piece;
    // Set by ChangeMusicAfterSound, and emptied by Tick when the time is up.
    std::optional<NextPiece> _next;
    engine::Voice _plainSound;
};
