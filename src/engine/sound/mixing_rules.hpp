#pragma once
#include "engine/core/describe.hpp"
#include "engine/motion/curve.hpp"
#include "sounds.hpp"

namespace engine {

// How the sounds of a game get along with each other and with the music. Volumes are factors, times are seconds.
struct MixingRules {
    // Sounds that are treated alike.
    struct Kind {
        std::vector<SoundName> Sounds;
        int Rank = 0;               // in a crowd it takes the place of one with a lower rank
        bool IsTuned = false;       // sounds the same however often it is repeated
        float MusicVolume = 1;      // while it is heard
        float MusicYields = 0.15f;  // the time in which the music steps back
        bool GoesOn = false;        // music that is taken up where it stopped, if that was not long ago
        DESCRIBE(Kind, (Sounds, Rank, IsTuned, MusicVolume, MusicYields, GoesOn))
    };
    std::map<std::string, Kind> Kinds;
    const Kind& KindOf(const Sound& sound) const;

    int MaxVoices = 8;
    int MaxVoicesPerSound = 3;
    float MinInterval = 0.001f;  // between two starts of one sound: not within one frame

    float RepeatedWithin = 4;  // then its pitch and volume differ by chance, by at most these shares
    float PitchSpread = 0;
    float VolumeSpread = 0;

    float MaxPan = 1;          // of what is at the edge of the screen
    Curve ByWidthsOutside{1};  // the volume of what is so many widths of the screen away from it
    Curve ByMetresSeen{1};     // of what is in the world while the screen is so many metres wide there

    float MusicChanges = 0.4f;  // out, and in again
    float MusicReturns = 0.8f;
    float MusicRemembered = 60;

    DESCRIBE(MixingRules, (Kinds, MaxVoices, MaxVoicesPerSound, MinInterval, RepeatedWithin, PitchSpread, VolumeSpread,
                           MaxPan, ByWidthsOutside, ByMetresSeen, MusicChanges, MusicReturns, MusicRemembered))
};

}
