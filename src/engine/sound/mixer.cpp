#include "mixer.hpp"

#include <glm/geometric.hpp>

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/interface.hpp"

namespace engine {

const MixingRules::Kind& MixingRules::KindOf(const Sound& sound) const {
    static const Kind Plain;
    for (const auto& [name, kind] : Kinds)
        if (std::ranges::count(kind.Sounds, sound.Family, &SoundName::Name)) return kind;
    return Plain;
}

struct Voice::State {
    int Number;
    const Sound& Of;
    const Recording& Heard;
    Playback How;
    bool HasPlace;
    float Pitch = 1;
    float Chance = 1;  // a random factor of the volume
    float Nearness = 1;
    float Side = 0;
    float Played = 0;  // seconds
    bool HasBegun = false, IsStopped = false;
};

bool Voice::IsPlaying() const {
    const auto state = _state.lock();
    return state && !state->IsStopped;
}
void Voice::Stop() {
    if (const auto state = _state.lock()) state->IsStopped = true;
}

Mixer::Mixer(Sounds& sounds, SoundChance& chance, World& world, Application& application, Interface& interface,
             Screen& screen)
    : _sounds(sounds),
      _random(chance),
      _world(world),
      _application(application),
      _interface(interface),
      _screen(screen) {
    _pausing = application.OnPaused.Subscribe({this, &Mixer::updateSpeaker});
}

Voice Mixer::Play(const SoundName& name, const Playback& how) {
    const Sound* sound = IsMuted ? nullptr : _sounds.Find(name);
    if (!sound) return {};
    const auto known = _last.find(sound->Family);
    const Last* last = known == _last.end() ? nullptr : &known->second;
    if (!makeRoom(*sound, how, last)) return {};

    const double now = _world.Clock().Real;
    const int variant = chooseVariant(*sound, how, last);
    const auto voice =
        std::make_shared<Voice::State>(++_voicesSoFar, *sound, sound->Variants[variant], how, bool(how.Place));
    if (last && now - last->At < Rules.RepeatedWithin && !Rules.KindOf(*sound).IsTuned) {
        voice->Pitch += _random.Between(-1, 1) * Rules.PitchSpread;
        voice->Chance -= _random.Next() * Rules.VolumeSpread;
    }
    follow(*voice);  // at once, because the node may be gone at the end of the frame
    _last[sound->Family] = {now, variant};
    Voice handle;
    handle._state = _voices.emplace_back(voice);
    return handle;
}

void Mixer::Stop(const SoundName& name) {
    const Sound* sound = _sounds.Find(name);
    for (const auto& voice : _voices)
        if (sound && (&voice->Of == sound || voice->Of.Family == name.Name)) voice->IsStopped = true;
}

bool Mixer::makeRoom(const Sound& sound, const Playback& how, const Last* last) {
    const auto rankOf = [&](const Sound& each) { return Rules.KindOf(each).Rank; };
    int alike = 0, counted = 0;
    Voice::State* min = nullptr;
    for (const auto& voice : _voices) {
        if (voice->IsStopped) continue;
        alike += voice->Of.Family == sound.Family;
        counted += voice->How.IsCounted;
        if (voice->How.IsCounted && (!min || rankOf(voice->Of) < rankOf(min->Of))) min = voice.get();
    }
    if (alike > 0 && _world.Clock().Real - last->At < Rules.MinInterval) return false;
    if (alike > 0 && alike >= Rules.MaxVoicesPerSound) {  // the oldest of them ends early
        const auto isAlike = [&](const auto& voice) { return !voice->IsStopped && voice->Of.Family == sound.Family; };
        (*std::ranges::find_if(_voices, isAlike))->IsStopped = true;
        return makeRoom(sound, how, last);
    }
    if (!how.IsCounted || counted < Rules.MaxVoices) return true;
    if (!min || rankOf(min->Of) >= rankOf(sound)) return false;
    min->IsStopped = true;
    return true;
}

int Mixer::chooseVariant(const Sound& sound, const Playback& how, const Last* last) {
    const int count = sound.Variants.size();
    if (how.Variant) return std::clamp(*how.Variant, 0, count - 1);
    if (!last) return _random.Next() * count;
    return (last->Variant + 1 + int(_random.Next() * (count - 1))) % count;  // any variant but the last one
}

void Mixer::follow(Voice::State& voice) const {
    const Node* place = voice.How.Place.Get();
    if (!place || voice.Heard.IsStereo) return;
    const glm::vec2 screen = _screen.Size;
    glm::vec2 pixel;
    if (const Rect* rect = Rect::Of(*place)) {
        pixel = rect->ToPixels()[2];
        voice.Nearness = 1;
    } else {
        if (!_interface.World) return;
        const auto seen = _interface.World->ToScreen(place->Position());
        if (!seen) {
            voice.Nearness = 0;
            return;
        }
        pixel = *seen;
        voice.Nearness = Rules.ByMetresSeen(screen.x / seen->z);
    }
    voice.Nearness *= Rules.ByWidthsOutside(glm::distance(pixel, glm::clamp(pixel, glm::vec2(0), screen)) / screen.x);
    voice.Side = std::clamp(pixel.x / screen.x * 2 - 1, -1.f, 1.f) * Rules.MaxPan;
}

void Mixer::LastTick(float) {
    const double now = _world.Clock().Real;
    _passed = now - std::exchange(_tickedAt, now);
    for (const auto& voice : _voices) {
        if (voice->HasBegun && !_application.IsPaused()) voice->Played += _passed * voice->Pitch;
        if (voice->How.Loops && voice->HasPlace && !voice->How.Place) voice->IsStopped = true;
        follow(*voice);
    }
    updateSpeaker();
    std::erase_if(_voices, [](const auto& voice) {
        return voice->IsStopped || (!voice->How.Loops && voice->Played >= voice->Heard.Seconds);
    });
}

void Mixer::updateSpeaker() {
    for (const auto& voice : _voices) {
        const Speaker::Level level{IsMuted ? 0 : voice->How.Volume * voice->Chance * voice->Nearness, voice->Side,
                                   _application.IsPaused()};
        if (voice->IsStopped) _speaker->Stop(voice->Number);
        else if (std::exchange(voice->HasBegun, true)) _speaker->Adjust(voice->Number, level);
        else _speaker->Start(voice->Number, voice->Heard.File, voice->Pitch, voice->How.Loops, level);
    }
}

const MixingRules::Kind* Mixer::boldest() const {
    const MixingRules::Kind* boldest = nullptr;
    for (const auto& voice : _voices) {
        const MixingRules::Kind& kind = Rules.KindOf(voice->Of);
        if (!IsMuted && kind.MusicVolume < (boldest ? boldest->MusicVolume : 1)) boldest = &kind;
    }
    return boldest;
}

}
