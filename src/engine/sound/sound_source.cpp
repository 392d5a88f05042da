#include "sound_source.hpp"

#include "engine/core/application.hpp"
#include "engine/ui/interface.hpp"
#include "music.hpp"

namespace engine {

void SoundSource::OnEnabled() {
    if (PlaysWhenEnabled) PlaySound();
}

void SoundSource::OnDisabled() {
    if (Loops) StopSound();
}

void SoundSource::play(const SoundName& name) {
    if (Loops) StopSound();
    _voice = _mixer->Play(
        name, {.Place = HasPlace ? &Owner() : nullptr, .Volume = Volume, .Loops = Loops, .IsCounted = HasPlace});
}

}
