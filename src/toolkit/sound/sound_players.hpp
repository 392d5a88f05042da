#pragma once
#include "engine/sound/sound_source.hpp"
#include "engine/ui/button.hpp"
#include "shell/sound_service.hpp"

// Components that play sounds and music, and that switch both on and off.

class SoundComponent : public engine::Component {
public:
    void Construct(ISoundService& soundService) { _soundService = &soundService; }

protected:
    ISoundService* _soundService = nullptr;
    DESCRIBE(SoundComponent, ())
};

// Plays its clip whenever its node is switched on.
class SoundClipPlayer : public SoundComponent {
    void OnEnabled() override { _soundService->PlayInstancedSound(_clip); }

    engine::SoundName _clip;
    DESCRIBE(SoundClipPlayer, (_clip), SoundComponent)
};

// Plays the clip of its node's SoundSource whenever its node is switched on. This stops the sound that was last played
// in this way.
class SoundPlayer : public SoundComponent {
    void OnEnabled() override { _soundService->PlaySound(_source->Sound); }

    engine::Ref<engine::SoundSource> _source;
    DESCRIBE(SoundPlayer, (_source), SoundComponent)
};

// Plays its clip once, at the position of its node.
class PlaySoundOnStart : public SoundComponent {
    void OnStart() override { _soundService->PlayInstancedSound(_clip, {.Place = &Owner()}); }

    engine::SoundName _clip;
    DESCRIBE(PlaySoundOnStart, (_clip), SoundComponent)
};

// Plays some of its clips in random order whenever its node is switched on.
class InstancedSoundPlayer : public SoundComponent {
public:
    void Construct(engine::Sounds& sounds, engine::SoundChance& chance);

protected:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    engine::Routine playHandful();

    engine::Sounds* _sounds = nullptr;
    engine::ShapeRandom* _chance = nullptr;
    std::vector<engine::SoundName> clips;
    glm::vec2 playAmount{4, 8};  // the least and the greatest number of clips
    glm::vec2 playDelay{0.1f, 1};
    float initialDelay = 0.2f;
    float nextSoundStartFactor = 0.5f;  // the share of a clip that is played before the delay to the next one begins
    DESCRIBE(InstancedSoundPlayer, (clips, playAmount, playDelay, initialDelay, nextSoundStartFactor), SoundComponent)
};

// Plays music while the player has it switched on.
class MusicPlayer : public SoundComponent {
    void OnEnabled() override;
    void OnDisabled() override { _switching.End(); }
    void follow(bool isOn);

    engine::SoundName _overture;  // played once at first; waits until the player's settings are loaded
    engine::Subscription _switching;
    DESCRIBE(MusicPlayer, (_overture), SoundComponent)
};

// The music of a scene. It begins when the scene opens.
class SceneMusic : public SoundComponent {
    void OnEnabled() override { _soundService->ChangeMusic(_clip); }

    engine::SoundName _clip;
    DESCRIBE(SceneMusic, (_clip), SoundComponent)
};

// Music that plays while its screen is open. Afterwards the former music returns, unless other music has begun
// meanwhile. A View must end it before the next view opens:  "View": { "OnHide": { "#Screen": "EndMusic" } }
class ScreenMusic : public SoundComponent {
public:
    void EndMusic();

private:
    void OnEnabled() override;
    void OnDisabled() override { EndMusic(); }

    engine::SoundName _clip;
    std::optional<engine::SoundName> _former;
    DESCRIBE(ScreenMusic, (_clip, EndMusic), SoundComponent)
};

// Connects a switch with sound or music. It also shows changes that were made elsewhere.
class SoundToggle : public SoundComponent {
public:
    void ToggleOn() { (_soundService->*_setting.Set)(true); }
    void ToggleOff() { (_soundService->*_setting.Set)(false); }

protected:
    struct Setting {
        bool (ISoundService::*Get)() const;
        void (ISoundService::*Set)(bool);
        engine::Event<bool> ISoundService::* OnChange;
    };
    explicit SoundToggle(const Setting& setting) : _setting(setting) {}

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _changes.End(); }

    Setting _setting;
    engine::Ref<engine::Toggle> _toggle;
    engine::Subscription _changes;
    DESCRIBE(SoundToggle, (_toggle), SoundComponent)
};

struct ToggleSound : SoundToggle {
    ToggleSound() : SoundToggle({&ISoundService::Sound, &ISoundService::SetSound, &ISoundService::OnSoundChange}) {}
    DESCRIBE(ToggleSound, (), SoundToggle)
};

struct ToggleMusic : SoundToggle {
    ToggleMusic() : SoundToggle({&ISoundService::Music, &ISoundService::SetMusic, &ISoundService::OnMusicChange}) {}
    DESCRIBE(ToggleMusic, (), SoundToggle)
};
