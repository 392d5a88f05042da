#pragma once
#include "engine/core/event.hpp"
#include "toolkit/pictures/picture_source.hpp"

namespace SFL::Profile {

// What the game shows about an opponent.
struct ProfileData {
    int KingdomLevelData = 0;
    PictureSource PlayerImage = {};  // for a PlayerPicture
    std::string PlayerName = {};     // the name as it is displayed
};

}

// Asks to show the profile of the player with this user id, which is also the name of that player's chat room.
struct OpenPlayerProfileSignal : engine::Event<std::string> {};
