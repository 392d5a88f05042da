#pragma once
#include "engine/core/container.hpp"
#include "engine/core/shape_random.hpp"
#include "mixing_rules.hpp"
#include "speaker.hpp"

namespace engine {

class Application;
class Interface;
class Node;
class Screen;
class World;

// The chance by which the sounds of a world are chosen and varied: the same in every run.
struct SoundChance : ShapeRandom {
    SoundChance() : ShapeRandom(1) {}
};

// How a sound is to be played.
struct Playback {
    Ref<Node> Place = {};  // in the world or on the screen. A loop ends with it, any other sound rings out
    float Volume = 1;
    bool Loops = false;
    bool IsCounted = true;            // among the few that are heard at once
    std::optional<int> Variant = {};  // from 0, and the last one for higher numbers; else by chance
};

// A sound that was asked for. Once it is over, or if it was turned away, changing it does no harm.
class Voice {
public:
    bool IsPlaying() const;  // or paused
    void Stop();
    void SetPaused(bool paused);
    void SetVolume(float volume);

private:
    friend class Mixer;
    struct State;
    std::weak_ptr<State> _state;
};

// Plays all sounds but the music, and keeps them from becoming a din. What is asked for begins at the end of the frame.
class Mixer : public Hooks {
public:
    Mixer(Sounds& sounds, SoundChance& chance, World& world, Application& application, Interface& interface,
          Screen& screen);

    MixingRules Rules;
    bool IsMuted = false;

    Voice Play(const SoundName& name, const Playback& how = {});
    void Stop(const SoundName& name);  // wherever it is playing

    void Connect(std::unique_ptr<Speaker> speaker) { _speaker = std::move(speaker); }

private:
    friend class Music;
    struct Last {
        double At = 0;
        int Variant = 0;
    };
    void LastTick(float seconds) override;
    int Order() const override { return 1000; }  // after the layout

    bool makeRoom(const Sound& sound, const Playback& how, const Last* last);
    int chooseVariant(const Sound& sound, const Playback& how, const Last* last);
    void follow(Voice::State& voice) const;
    void updateSpeaker();
    const MixingRules::Kind* boldest() const;  // of what is heard: the kind that leaves least room for music

    Sounds& _sounds;
    ShapeRandom& _random;
    World& _world;
    Application& _application;
    const Interface& _interface;
    const Screen& _screen;
    std::unique_ptr<Speaker> _speaker = std::make_unique<Speaker>();
    std::vector<std::shared_ptr<Voice::State>> _voices;  // the oldest first
    std::map<std::string, Last> _last;                   // by family
    int _voicesSoFar = 0;
    double _tickedAt = 0;
    float _passed = 0;  // real seconds of this frame
    Subscription _pausing;
};

}
