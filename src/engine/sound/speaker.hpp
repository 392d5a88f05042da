#pragma once
#include <string>

namespace engine {

// Where sounds and music come out. This one is silent; the device has one that is heard.
class Speaker {
public:
    struct Level {
        float Volume = 1;
        float Side = 0;  // -1 is left, 1 is right
        bool IsPaused = false;
    };
    virtual ~Speaker() = default;

    // Sounds are told apart by numbers that the caller gives them. One that does not loop ends by itself.
    virtual void Start(int /*voice*/, const std::string& /*file*/, float /*pitch*/, bool /*loops*/, const Level&) {}
    virtual void Adjust(int /*voice*/, const Level&) {}
    virtual void Stop(int /*voice*/) {}

    // One piece at a time, round and round. It is silent until it is adjusted.
    virtual void StartMusic(const std::string& /*file*/, double /*fromSecond*/) {}
    virtual void AdjustMusic(float /*volume*/, bool /*isPaused*/) {}
    virtual void StopMusic() {}
};

}
