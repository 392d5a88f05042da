#pragma once
#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(AdResult, Failed, Skipped, Finished)

// Short films that the player watches for a reward. A placement is the advertiser's name for an occasion.
class RewardedAds {
public:
    virtual ~RewardedAds() = default;

    virtual void Connect(const std::string& gameId) = 0;  // the advertiser's id for this game
    virtual bool IsReady(const std::string& placement) const = 0;
    // Covers the game. The answer comes once, in a later frame; it is Failed if no film was ready.
    virtual void Show(const std::string& placement, Callback<AdResult> whenDone) = 0;
};

}
