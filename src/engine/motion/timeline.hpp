#pragma once
#include "clip_player.hpp"

namespace engine {

// Plays a clip on its node, and on what is beneath it, when it is told to: by code, by a button, or whenever the node
// is switched on. If the node is switched off meanwhile, everything is left as at the end of the clip.
//     { "name": "Coin", "Timeline": { "Clip": "Bump" } }
//     { "name": "Buy", "Button": { "OnClick": { "#Coin": "Play" } } }
//     { "name": "Rays", "Timeline": { "Clip": "Turning", "PlaysAtOnce": true } }
class Timeline : public Component {
public:
    enum class Stage { Stopped, Playing, Paused };
    void Construct(const Design& design);

    void Play();                              // plays its own clip from the beginning
    void PlayClip(const engine::Clip& clip);  // plays another clip once, in place of the one that plays
    void Pause();
    void Resume();
    void Stop();               // everything stays where it is
    void Seek(float seconds);  // shows this moment of the clip at once

    Stage State() const { return _stage; }
    float Seconds() const { return float(_player->Seconds()); }

    Ref<const engine::Clip> Clip;
    bool PlaysAtOnce = false;
    float Speed = 1;
    Event<> OnEnd;  // raised at the end of a clip that does not loop

private:
    void OnEnabled() override;
    void OnFrame(float seconds) override;
    void OnDisabled() override;
    int Order() const override { return 1000; }  // after the components that set parameters, as for animators

    std::optional<Puppet> _puppet;
    std::optional<ClipPlayer> _player;
    Ref<const engine::Clip> _playing;
    Stage _stage = Stage::Stopped;
    DESCRIBE(Timeline, (Clip, PlaysAtOnce, Speed, OnEnd, Play, Pause, Resume, Stop))
};

}
