#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/event.hpp"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(CloudStatus, Success, TimeoutError, InternalError, AuthenticationError, BadInputError)

struct CloudSave {
    std::string Bytes;  // none if it was never written
    std::string Description = "";
    double PlayedSeconds = 0;
};

// The player's account with the device's maker, and what it keeps across the player's devices. Every answer comes
// once, in a later frame.
class GameServices {
public:
    virtual ~GameServices() = default;

    virtual bool IsAuthenticated() const = 0;
    virtual void Authenticate(Callback<bool> whenDone) = 0;
    virtual void SignOut() = 0;

    virtual void Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) = 0;  // the latest, no copy
    virtual void Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) = 0;
};

}
