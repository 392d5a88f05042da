/*
 * Registers the sound components and assets, and binds SoundService under its interface. The
 * constructor of SoundService takes both the database and the mix, so the container needs these
 * assets too.
 */
#include "setup.hpp"

#include "engine/design/register.hpp"
#include "sound_players.hpp"
#include "sound_service.hpp"

void toolkit::sound::Register(engine::Design& design) {
    design.Register<SoundDatabase, SoundMix, SoundClipPlayer, PlaySoundOnStart, InstancedSoundPlayer, MusicPlayer,
                    SceneMusic, ScreenMusic, ToggleSound, ToggleMusic>();
    design.RegisterForDevelopment<SoundPlayer>();
}

void toolkit::sound::Bind(engine::Container& context) {
    context.Asset<SoundDatabase>("SoundDatabase");
    context.Asset<SoundMix>("SoundMix");
    context.Single<SoundService, ISoundService>();
}
