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

// The random numbers by which the sounds of a world are chosen and varied. They are the same in every run.
struct SoundChance : ShapeRandom {
    SoundChance() : ShapeRandom(1) {}
};

// How a sound is to be played.
struct Playback {
    // The node from which the sound is heard, in the world or on the screen. When it is destroyed, a loop ends; any
    // other sound plays to its end.
    Ref<Node> Place = {};
    float Volume = 1;
    bool Loops = false;
    bool IsCounted = true;            // counts towards MixingRules::MaxVoices
    std::optional<int> Variant = {};  // index of a variant, at most the last one; empty: a random one
};

// A sound that was asked for. Changes have no effect after its end, or if it was refused.
class Voice {
public:
    bool IsPlaying() const;
    void Stop();

private:
    friend class Mixer;
    struct State;
    std::weak_ptr<State> _state;
};

// Plays all sounds but the music, and limits how many are heard at once. A sound begins at the end of the frame in
// which it was asked for.
class Mixer : public Hooks {
public:
    Mixer(Sounds& sounds, SoundChance& chance, World& world, Application& application, Interface& interface,
          Screen& screen);

    MixingRules Rules;
    bool IsMuted = false;

    Voice Play(const SoundName& name, const Playback& how = {});
    void Stop(const SoundName& name);  // stops all that are playing it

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
    // Of the sounds that are heard, the kind with the lowest MusicVolume; null if none is below 1.
    const MixingRules::Kind* boldest() const;

    Sounds& _sounds;
    ShapeRandom& _random;
    World& _world;
    Application& _application;
    const Interface& _interface;
    const Screen& _screen;
    std::unique_ptr<Speaker> _speaker = std::make_unique<Speaker>();
    std::vector<std::shared_ptr<Voice::State>> _voices;  // the oldest first
    std::map<std::string, Last> _last;                   // the last sound of each family
    int _voicesSoFar = 0;
    double _tickedAt = 0;
    float _passed = 0;  // real seconds that this frame took
    Subscription _pausing;
};

}
