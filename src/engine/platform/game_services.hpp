#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(CloudStatus, Success, TimeoutError, InternalError, AuthenticationError, BadInputError)

struct CloudSave {
    std::string Bytes;  // empty if it was never written
    std::string Description = "";
    double PlayedSeconds = 0;
};

struct PlatformAchievement {
    std::string Id;
    double PercentCompleted = 0;
    bool IsCompleted = false;
};

// The player's account with the device's maker, and what it keeps across the player's devices. Every answer comes
// once, in a later frame.
class GameServices {
public:
    virtual ~GameServices() = default;

    virtual bool IsAuthenticated() const = 0;
    virtual void Authenticate(Callback<bool> whenDone) = 0;
    virtual void SignOut() = 0;

    // The newest save, never an older copy.
    virtual void Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) = 0;
    virtual void Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) = 0;

    // An achievement has 100 steps, and never loses any. If loading fails, the answer is empty.
    virtual void LoadAchievements(Callback<std::optional<std::vector<PlatformAchievement>>> whenDone) = 0;
    virtual void IncrementAchievement(const std::string& id, int steps) = 0;
    virtual void ReportAchievement(const std::string& id, double percent) = 0;
    virtual void ShowAchievements(Callback<> whenClosed) = 0;  // covers the game
};

}
