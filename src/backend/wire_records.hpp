#pragma once
// The records that the server writes and the game reads. Both use these definitions. Times are Unix milliseconds; ranks
// and leagues count from 0, the best.
#include <cstdint>
#include <optional>

#include "engine/core/describe.hpp"

// The payload of a token.
struct TokenData {
    std::string userId;
    std::int64_t iat = 0, exp = 0;  // when the token was made and when it expires, in Unix seconds
    std::string locale, profileImageURL, name;
    DESCRIBE(TokenData, (userId, iat, exp, locale, profileImageURL, name))
};

struct ResponseUserDocument {
    std::string _id, socialProfileId, userName, profileImageURL, socialContext, profileLink, lastLogin;
    DESCRIBE(ResponseUserDocument,
             (_id, socialProfileId, userName, profileImageURL, socialContext, profileLink, lastLogin))
};

struct MatchUser {
    std::string userID, userName, imageURL;
    int level = 0;
    std::string gameData;  // the player's defence, as JSON
    double score = 0;
    int league = 0, rank = 0;
    DESCRIBE(MatchUser, (userID, userName, imageURL, level, gameData, score, league, rank))
};

struct Match {
    std::string matchID;
    MatchUser challenger, opponent;
    std::optional<MatchUser> winner;
    double timeStart = 0, timeEnd = 0;
    double scoreWinner = 0, scoreLoser = 0;  // the changes of their scores
    DESCRIBE(Match, (matchID, challenger, opponent, winner, timeStart, timeEnd, scoreWinner, scoreLoser))
};

struct MatchInfoResponse {
    std::string _id, timestamp, winner, opponentId, challengerId;
    DESCRIBE(MatchInfoResponse, (_id, timestamp, winner, opponentId, challengerId))
};

struct MilitaryRank {
    std::string userName, imageURL;
    int score = 0, level = 0, rank = 0, league = 0;
    std::string chatRoom;  // the player's user id
    DESCRIBE(MilitaryRank, (userName, imageURL, score, level, rank, league, chatRoom))
};

struct Season {
    int seasonID = 0;
    double seasonStart = 0, seasonEnd = 0;
    int seasonScore = 0;  // sum of all players' donations
    std::string reward;   // the season's grades and rewards, as JSON
    DESCRIBE(Season, (seasonID, seasonStart, seasonEnd, seasonScore, reward))
};

// A donor's place in a season.
struct Rank {
    std::string userName, imageURL;
    int score = 0, level = 0, rank = 0;
    std::string chatRoom;  // the player's user id
    DESCRIBE(Rank, (userName, imageURL, score, level, rank, chatRoom))
};

// What other players see of somebody.
struct PublicProfile {
    std::string profileImageURL;
    int level = 0;
    std::string userName;
    std::optional<MilitaryRank> leagueData = {};
    std::optional<Rank> seasonData = {};
    DESCRIBE(PublicProfile, (profileImageURL, level, userName, leagueData, seasonData))
};

struct ChatUser {
    std::string userID, userName, imageURL;
    DESCRIBE(ChatUser, (userID, userName, imageURL))
};

struct ChatRoom {
    static constexpr auto TypeName = "Chat+ChatRoom";
    std::string name;
    DESCRIBE(ChatRoom, (name))
};

struct ChatMessage {
    static constexpr auto TypeName = "Chat+ChatMessage";
    ChatUser user;
    ChatRoom room;
    std::string message;
    double timestamp = 0;
    DESCRIBE(ChatMessage, (user, room, message, timestamp))
};
