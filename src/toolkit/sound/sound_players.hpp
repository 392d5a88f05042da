#pragma once
#include "engine/sound/sound_source.hpp"
#include "shell/sound_service.hpp"

// What designers put on nodes to have them heard, and the buttons of the player's two switches.

class SoundComponent : public engine::Component {
public:
    void Construct(ISoundService& soundService) { _soundService = &soundService; }

protected:
    ISoundService* _soundService = nullptr;
    DESCRIBE(SoundComponent, ())
};

// Plays its clip whenever it is switched on.
class SoundClipPlayer : public SoundComponent {
    void OnEnabled() override { _soundService->PlayInstancedSound(_clip); }

    engine::SoundName _clip;
    DESCRIBE(SoundClipPlayer, (_clip), SoundComponent)
};

// Plays the clip of its node's source whenever it is switched on, in place of the last such one.
class SoundPlayer : public SoundComponent {
    void OnEnabled() override { _soundService->PlaySound(_source->Sound); }

    engine::Ref<engine::SoundSource> _source;
    DESCRIBE(SoundPlayer, (_source), SoundComponent)
};

// Plays its clip once in its life, where it stands.
class PlaySoundOnStart : public SoundComponent {
    void OnStart() override { _soundService->PlayInstancedSound(_clip, {.Place = &Owner()}); }

    engine::SoundName _clip;
    DESCRIBE(PlaySoundOnStart, (_clip), SoundComponent)
};

// Plays a loose handful of its clips whenever it is switched on.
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
    glm::vec2 playAmount{4, 8};  // least and most
    glm::vec2 playDelay{0.1f, 1};
    float initialDelay = 0.2f;
    float nextSoundStartFactor = 0.5f;  // the share of a clip that passes before the delay begins
    DESCRIBE(InstancedSoundPlayer, (clips, playAmount, playDelay, initialDelay, nextSoundStartFactor), SoundComponent)
};

// Starts and stops the music with the player's switch.
class MusicPlayer : public SoundComponent {
    void OnEnabled() override;
    void OnDisabled() override { _switching.End(); }
    void follow(bool isOn);

    engine::SoundName _overture;  // heard first and once; not before the player's switches are known
    engine::Subscription _switching;
    DESCRIBE(MusicPlayer, (_overture), SoundComponent)
};

// The piece that is heard from the moment in which its scene opens.
class SceneMusic : public SoundComponent {
    void OnEnabled() override { _soundService->ChangeMusic(_clip); }

    engine::SoundName _clip;
    DESCRIBE(SceneMusic, (_clip), SoundComponent)
};

// The piece that is heard while its screen is open. Afterwards the former one returns, unless a third has begun.
// A view ends it before the next view comes:  "View": { "OnHide": { "#Screen": "EndMusic" } }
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

// Shows the one of two buttons that turns a switch the other way. Their clicks call ToggleOn and ToggleOff.
class SwitchButtons : public SoundComponent {
public:
    void ToggleOn() { (_soundService->*_switch.Set)(true); }
    void ToggleOff() { (_soundService->*_switch.Set)(false); }

protected:
    struct Switch {
        bool (ISoundService::*Get)() const;
        void (ISoundService::*Set)(bool);
        engine::Event<bool> ISoundService::*OnChange;
    };
    explicit SwitchButtons(const Switch& which) : _switch(which) {}

private:
    void OnEnabled() override;
    void OnDisabled() override { _switching.End(); }
    void show(bool isOn);

    Switch _switch;
    engine::Ref<engine::Node> _onButton, _offButton;
    engine::Subscription _switching;
    DESCRIBE(SwitchButtons, (_onButton, _offButton, ToggleOn, ToggleOff), SoundComponent)
};

struct ToggleSound : SwitchButtons {
    ToggleSound() : SwitchButtons({&ISoundService::Sound, &ISoundService::SetSound, &ISoundService::OnSoundChange}) {}
    DESCRIBE(ToggleSound, (), SwitchButtons)
};

struct ToggleMusic : SwitchButtons {
    ToggleMusic() : SwitchButtons({&ISoundService::Music, &ISoundService::SetMusic, &ISoundService::OnMusicChange}) {}
    DESCRIBE(ToggleMusic, (), SwitchButtons)
};
