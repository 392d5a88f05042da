#pragma once
#include "engine/core/describe.hpp"
#include "engine/motion/curve.hpp"
#include "sounds.hpp"

namespace engine {

// How loud sounds and music are when they are heard together, and which sounds are left out. Volumes are factors, times
// are seconds.
struct MixingRules {
    // Sounds with the same rules.
    struct Kind {
        std::vector<SoundName> Sounds;
        int Rank = 0;               // when MaxVoices play already, it replaces one with a lower rank
        bool IsTuned = false;       // keeps its pitch and volume when it is repeated
        float MusicVolume = 1;      // factor for the music while such a sound is heard
        float MusicYields = 0.15f;  // time in which the music gets quieter
        bool GoesOn = false;        // for music: continues where it stopped, if that was less than MusicRemembered ago
        DESCRIBE(Kind, (Sounds, Rank, IsTuned, MusicVolume, MusicYields, GoesOn))
    };
    std::map<std::string, Kind> Kinds;
    const Kind& KindOf(const Sound& sound) const;

    int MaxVoices = 8;
    int MaxVoicesPerSound = 3;
    float MinInterval = 0.001f;  // seconds between two starts of the same sound, so that only one starts in a frame

    float RepeatedWithin = 4;  // a sound that is repeated within this time varies at random, by at most these shares:
    float PitchSpread = 0;
    float VolumeSpread = 0;

    float MaxPan = 1;          // how far a sound at the edge of the screen is heard from that side, 0 to 1
    Curve ByWidthsOutside{1};  // volume of a sound that is so many screen widths outside of the screen
    Curve ByMetresSeen{1};  // volume of a sound in the world, while the width of the screen shows so many metres there

    float MusicChanges = 0.4f;  // time for fading out one piece, and for fading in the next
    float MusicReturns = 0.8f;
    float MusicRemembered = 60;

    DESCRIBE(MixingRules, (Kinds, MaxVoices, MaxVoicesPerSound, MinInterval, RepeatedWithin, PitchSpread, VolumeSpread,
                           MaxPan, ByWidthsOutside, ByMetresSeen, MusicChanges, MusicReturns, MusicRemembered))
};

}
