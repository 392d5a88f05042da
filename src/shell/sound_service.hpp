#pragma once
#include "engine/core/asset.hpp"
#include "engine/sound/mixer.hpp"

// Whether the player wants to hear sounds and music. Saved with the kingdom.
struct SoundSettings {
    static constexpr auto Version = "SoundSettings_v1";

    bool sound = true;
    bool music = true;
    DESCRIBE(SoundSettings, (sound, music))
};

// Plays the game's sounds and music, if they are switched on. An empty clip is silent.
class ISoundService {
public:
    virtual ~ISoundService() = default;

    engine::Event<bool> OnSoundChange, OnMusicChange;

    // Plays the sound together with others, unless too many are playing already.
    virtual void PlayInstancedSound(const engine::SoundName& clip, const engine::Playback& how = {}) = 0;
    // Always plays, and stops the sound that was last played by this method.
    virtual void PlaySound(const engine::SoundName& clip) = 0;
    virtual void StopSound(const engine::SoundName& clip) = 0;

    virtual void PlayMusic() = 0;
    virtual void StopMusic() = 0;
    virtual void PauseMusic() = 0;
    virtual void FadeOutMusic(float seconds) = 0;
    virtual void FadeInMusic(float seconds) = 0;
    virtual engine::SoundName CurrentMusic() const = 0;
    virtual void ChangeMusic(const engine::SoundName& clip) = 0;
    virtual void ChangeMusicAfterSound(const engine::SoundName& sound, const engine::SoundName& music) = 0;

    virtual bool Sound() const = 0;
    virtual bool Music() const = 0;
    virtual void SetSound(bool isOn) = 0;
    virtual void SetMusic(bool isOn) = 0;
    void ToggleSound();
    void ToggleMusic();
};

// The clips that the game's code plays, by their purpose.
class SoundDatabase : public engine::Asset {
public:
    engine::SoundName DefaultMusic, FightMusic, UnitUpgrade, UICardDrop, MatchFound, FightWon, FightWon2, FightLost,
        ChestEarned, CastleAttacked, CardMoved, LockBroken, CardUnlockable, LeagueDownHammer, ThudBright, ThudMedium,
        ThudDark, LeagueUpMusic, LeagueUpSwoosh, LeagueUpHarp, RankUp, RankDown;

private:
    DESCRIBE(SoundDatabase,
             (DefaultMusic, FightMusic, UnitUpgrade, UICardDrop, MatchFound, FightWon, FightWon2, FightLost,
              ChestEarned, CastleAttacked, CardMoved, LockBroken, CardUnlockable, LeagueDownHammer, ThudBright,
              ThudMedium, ThudDark, LeagueUpMusic, LeagueUpSwoosh, LeagueUpHarp, RankUp, RankDown))
};
