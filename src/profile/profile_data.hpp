#pragma once
#include "engine/core/event.hpp"
#include "toolkit/pictures/picture_source.hpp"

namespace SFL::Profile {

// What is shown of an opponent.
struct ProfileData {
    int KingdomLevelData = 0;
    PictureSource PlayerImage = {};  // for a PlayerPicture
    std::string PlayerName = {};     // as it is displayed
};

}

// Asks for the profile of the player with this user id, which is also the name of that player's chat room.
struct OpenPlayerProfileSignal : engine::Event<std::string> {};
