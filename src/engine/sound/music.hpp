#pragma once
#include "mixer.hpp"

namespace engine {

// The one piece that plays in the background, round and round. It fades out before another one begins, and steps back
// under sounds that ask for it.
class Music : public Hooks {
public:
    explicit Music(Mixer& mixer);

    bool IsMuted = false;

    void Play(const SoundName& piece);  // one that is playing or paused goes on
    void Stop() { _wanted = nullptr; }
    void Pause() { _isPaused = true; }
    void FadeTo(float volume, float seconds);  // that the whole way from 0 to 1 takes

private:
    // A factor of the volume on its way.
    struct Fader {
        float Value = 1;
        void Move(float target, float step) { Value = std::clamp(target, Value - step, Value + step); }
    };
    struct Bookmark {
        double Second = 0;
        double LeftAt = 0;
    };
    void LastTick(float seconds) override;
    int Order() const override { return 1001; }  // after the mixer

    void change();
    bool isHeld() const;
    void updateSpeaker();

    Mixer& _mixer;
    const Sound* _wanted = nullptr;
    const Sound* _playing = nullptr;
    double _second = 0;
    std::map<const Sound*, Bookmark> _bookmarks;
    bool _isPaused = false;
    Fader _changing, _yielding, _fading;
    float _yielded = 1;  // how far it stepped back last
    float _fadeTarget = 1;
    float _fadeSeconds = 0;
    Subscription _pausing;
};

}
