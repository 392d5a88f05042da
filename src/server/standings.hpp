#pragma once
#include <string>

#include "engine/describe.hpp"

namespace server {

// A player as others see him. Ranks count from 0, the best; his chat room is called like his id.

struct Rank {
    std::string userName, imageURL;
    int score = 0, level = 0, rank = 0;
    std::string chatRoom;
    DESCRIBE(Rank, (userName, imageURL, score, level, rank, chatRoom))
};

struct MilitaryRank {
    std::string userName, imageURL;
    int score = 0, level = 0, rank = 0, league = 0;
    std::string chatRoom;
    DESCRIBE(MilitaryRank, (userName, imageURL, score, level, rank, league, chatRoom))
};

struct MatchUser {
    std::string userID, userName, imageURL;
    int level = 0;
    std::string gameData;
    double score = 0;
    int league = 0, rank = 0;
    DESCRIBE(MatchUser, (userID, userName, imageURL, level, gameData, score, league, rank))
};

}
