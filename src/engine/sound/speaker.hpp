#pragma once
#include <string>

namespace engine {

// Plays sounds and music. This one is silent; the device has one that can be heard.
class Speaker {
public:
    struct Level {
        float Volume = 1;
        float Side = 0;  // -1 is left, 1 is right
        bool IsPaused = false;
    };
    virtual ~Speaker() = default;

    // The caller numbers the sounds, to tell them apart. One that does not loop ends by itself.
    virtual void Start(int /*voice*/, const std::string& /*file*/, float /*pitch*/, bool /*loops*/, const Level&) {}
    virtual void Adjust(int /*voice*/, const Level&) {}
    virtual void Stop(int /*voice*/) {}

    // Plays one piece at a time, again and again. It is silent until the first AdjustMusic.
    virtual void StartMusic(const std::string& /*file*/, double /*fromSecond*/) {}
    virtual void AdjustMusic(float /*volume*/, bool /*isPaused*/) {}
    virtual void StopMusic() {}
};

}
