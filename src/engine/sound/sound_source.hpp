#pragma once
#include "engine/core/node.hpp"
#include "mixer.hpp"

namespace engine {

// A sound that design data hang on an event or on a call of a clip:
//     "SoundSource": { "Sound": "click" }, "Button": { "OnPress": { "#Button": "PlaySound" } }
//     "SoundSource": { "Sound": "on", "OffSound": "off" }, "Toggle": { "OnChanged": { "#Toggle": "PlayOnOrOff" } }
//     "Calls": [[0.2, "PlaySound"], [0.5, "PlayNamedSound", "thud"]]
class SoundSource : public Component {
public:
    void Construct(Mixer& mixer) { _mixer = &mixer; }

    SoundName Sound;
    SoundName OffSound;  // for PlayOffSound and PlayOnOrOff
    float Volume = 1;
    bool Loops = false;     // until it is stopped or switched off
    bool HasPlace = false;  // is heard from the place of its node, and may be left out when too many sounds play
    bool PlaysWhenEnabled = false;

    void PlaySound() { play(Sound); }
    void PlayOffSound() { play(OffSound); }
    void PlayOnOrOff(bool isOn) { play(isOn ? Sound : OffSound); }
    void PlayNamedSound(const std::string& name) { play({name}); }
    void StopSound() { _voice.Stop(); }

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void play(const SoundName& name);

    Mixer* _mixer = nullptr;
    Voice _voice;
    DESCRIBE(SoundSource, (Sound, OffSound, Volume, Loops, HasPlace, PlaysWhenEnabled, PlaySound, PlayOffSound,
                           PlayOnOrOff, PlayNamedSound, StopSound))
};

}
