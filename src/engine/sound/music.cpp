#include "music.hpp"

#include <cmath>

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"

namespace engine {

Music::Music(Mixer& mixer) : _mixer(mixer) {
    _pausing = mixer._application.OnPaused.Subscribe({this, &Music::updateSpeaker});
}

void Music::Play(const SoundName& piece) {
    _wanted = _mixer._sounds.Find(piece);
    _isPaused = false;
}

void Music::FadeTo(float volume, float seconds) {
    _fadeTarget = volume;
    _fadeSeconds = seconds;
}

void Music::LastTick(float) {
    const MixingRules& rules = _mixer.Rules;
    const float passed = _mixer._passed;
    const auto step = [&](float way, float seconds) { return seconds > 0 ? way * passed / seconds : 1; };

    if (!isHeld()) _second += passed;
    _changing.Move(_playing == _wanted, step(1, rules.MusicChanges));
    if (_playing != _wanted && (!_playing || _changing.Value == 0)) change();
    _fading.Move(_fadeTarget, step(1, _fadeSeconds));
    if (const MixingRules::Kind* bold = _mixer.boldest()) {
        _yielded = 1 - bold->MusicVolume;
        _yielding.Move(bold->MusicVolume, step(_yielded, bold->MusicYields));
    } else {
        _yielding.Move(1, step(_yielded, rules.MusicReturns));
    }
    updateSpeaker();
}

void Music::change() {
    const double now = _mixer._world.Clock().Real;
    if (_playing && _mixer.Rules.KindOf(*_playing).GoesOn) _bookmarks[_playing] = {_second, now};
    _playing = _wanted;
    _changing.Value = 0;
    if (!_playing) return _mixer._speaker->StopMusic();

    const Recording& piece = _playing->Variants.front();
    const auto bookmark = _bookmarks.find(_playing);
    const bool goesOn = bookmark != _bookmarks.end() && now - bookmark->second.LeftAt <= _mixer.Rules.MusicRemembered;
    _second = goesOn ? std::fmod(bookmark->second.Second, piece.Seconds) : 0;
    _mixer._speaker->StartMusic(piece.File, _second);
}

bool Music::isHeld() const { return _isPaused || _mixer._application.IsPaused(); }

void Music::updateSpeaker() {
    const float volume = IsMuted ? 0 : _changing.Value * _yielding.Value * _fading.Value;
    if (_playing) _mixer._speaker->AdjustMusic(volume, isHeld());
}

}
