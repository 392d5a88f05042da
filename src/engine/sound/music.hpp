#pragma once
#include "mixer.hpp"

namespace engine {

// Plays one piece in the background, again and again. It fades out before another one begins, and gets quieter during
// sounds that ask for it.
class Music : public Hooks {
public:
    explicit Music(Mixer& mixer);

    bool IsMuted = false;

    void Play(const SoundName& piece);  // if this piece is playing or paused already, it goes on
    void Stop() { _wanted = nullptr; }
    void Pause() { _isPaused = true; }
    void FadeTo(float volume, float seconds);  // the time is that for the whole way from 0 to 1

private:
    // A factor of the volume that moves steadily to a target.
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
    float _yielded = 1;  // by how much the music got quieter for the last sound
    float _fadeTarget = 1;
    float _fadeSeconds = 0;
    Subscription _pausing;
};

}
