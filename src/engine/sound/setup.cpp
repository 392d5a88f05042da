#include "setup.hpp"

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/interface.hpp"
#include "music.hpp"
#include "sound_source.hpp"

namespace engine {

void sound::Bind(Container& context) {
    context.Single<Sounds>();
    context.Single<SoundChance>();
    context.Single<Mixer>();
    context.Single<Music>();
}

void sound::Register(Design& design) { design.Register<SoundSource>(); }

}
