/*
 * Declares the clients for fights between players and the answers they read. With MatchBackend a
 * fight starts with FindMatch, whose answer brings a matchID, and ends with FinishMatch or
 * CancelMatch, which take one. MatchFindingService and MatchManagementService split finding an
 * opponent and storing the result between them. The clients hold the RequestHandler by reference,
 * so it must outlive them.
 */
#pragma once
#include "client.hpp"

struct FindMatchResponse : BaseResponse {
    std::string matchID;
    MatchUser challenger, opponent;
    DESCRIBE(FindMatchResponse, (matchID, challenger, opponent), BaseResponse)
};
struct FinishMatchResponse : BaseResponse {
    Match match;
    DESCRIBE(FinishMatchResponse, (match), BaseResponse)
};
struct MatchResultResponse : BaseResponse {
    std::vector<Match> matches;
    DESCRIBE(MatchResultResponse, (matches), BaseResponse)
};
struct GetGameDataResponse : BaseResponse {
    std::string gameData;
    DESCRIBE(GetGameDataResponse, (gameData), BaseResponse)
};
// Serves both GetRank and GetRanks. It is a list even for one player, so check that it is not
// empty before reading the first entry.
struct GetMilitaryRanksResponse : BaseResponse {
    std::vector<MilitaryRank> ranks;
    DESCRIBE(GetMilitaryRanksResponse, (ranks), BaseResponse)
};

// Opponents, the results of fights, defence decks and the league tables.
class MatchBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<FindMatchResponse> FindMatch();
    Request<FinishMatchResponse> FinishMatch(const std::string& matchID, const std::string& winnerID,
                                             const std::string& requestId = "");
    Request<BaseResponse> CancelMatch(const std::string& matchID);
    Request<MatchResultResponse> GetMatches(double fromTime, double toTime, int skip, int limit);
    Request<GetGameDataResponse> GetGameData(const std::string& userID);
    // Names no player, unlike GetGameData, so it can only concern the account for which the
    // request is sent.
    Request<BaseResponse> UpdateGameData(const std::string& gameData);
    Request<GetMilitaryRanksResponse> GetRank(const std::string& userID);  // the player's own entry comes first
    Request<GetMilitaryRanksResponse> GetRanks(int league, int skip, int limit);
};

// Describes the opponent but has no match id, unlike FindMatchResponse.
struct FindOpponentResponse : BaseResponse {
    std::string opponentId, name, profileImageURL;
    DESCRIBE(FindOpponentResponse, (opponentId, name, profileImageURL), BaseResponse)
};
// Although this is sent, it describes BaseResponse as its base, so the members of that base are
// part of the body as well.
struct MatchInfoRequest : BaseResponse {
    std::string _id, winner, opponentId, challengerId;
    DESCRIBE(MatchInfoRequest, (_id, winner, opponentId, challengerId), BaseResponse)
};
struct GetMatchInfoResponse : BaseResponse {
    std::vector<MatchInfoResponse> matchInfos;
    DESCRIBE(GetMatchInfoResponse, (matchInfos), BaseResponse)
};
// Holds one entry of the same type that GetMatchInfos lists, so both answers can be handled by the
// same code.
struct PostMatchInfoResponse : BaseResponse {
    MatchInfoResponse matchInfo;
    DESCRIBE(PostMatchInfoResponse, (matchInfo), BaseResponse)
};

// Another set of endpoints for finding opponents and storing results, without scores.
class MatchFindingService : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<FindOpponentResponse> FindOpponent();
};
class MatchManagementService : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<GetMatchInfoResponse> GetMatchInfos();
    Request<PostMatchInfoResponse> SaveMatch(const MatchInfoRequest& match);
};
