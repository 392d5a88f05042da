/*
 * Registers the sound types, and binds the sound service together with its own copies of the two
 * assets that it needs.
 */
#include "engine/design/register.hpp"

#include "sound_players.hpp"
#include "sound_service.hpp"

void RegisterSounds(engine::Design& design) {
    design.Register<SoundDatabase, SoundMix, SoundClipPlayer, SoundPlayer, PlaySoundOnStart, InstancedSoundPlayer,
                    MusicPlayer, SceneMusic, ScreenMusic, ToggleSound, ToggleMusic>();
}

void BindSoundService(engine::Container& context) {
    struct SoundAssets : engine::Assets {};
    SoundAssets assets{context.Get<engine::Design>().CopyAssets({"SoundDatabase", "SoundMix"})};
    // A dynamic_cast to a reference throws if the asset has another type, so a wrong asset ends
    // the setup here.
    context.Instance(dynamic_cast<SoundDatabase&>(*assets.at("SoundDatabase")));
    context.Instance(dynamic_cast<SoundMix&>(*assets.at("SoundMix")));
    context.Instance(std::move(assets));
    context.Single<SoundService, ISoundService>();
}
