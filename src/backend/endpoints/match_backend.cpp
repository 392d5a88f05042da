/*
 * Maps fights and league tables to the server's endpoints, one request for each method.
 * MatchBackend uses paths under /match, /user and /ranking; the two services below it use
 * /matchFinding and /matchManagement. The methods keep no state between calls, so the caller has
 * to hold on to match ids.
 */
#include "match_backend.hpp"

#include "engine/records/record_members.hpp"

struct FinishMatchRequest {
    std::string matchID, winnerID;
    DESCRIBE(FinishMatchRequest, (matchID, winnerID))
};
struct UpdateGameDataRequest {
    std::string gameData;
    DESCRIBE(UpdateGameDataRequest, (gameData))
};

Request<FindMatchResponse> MatchBackend::FindMatch() { return get<FindMatchResponse>("/match/find"); }

// The requestId becomes the Id of the call. Use the same id again when repeating the report of one
// match, because a new id makes it a new request for the server.
Request<FinishMatchResponse> MatchBackend::FinishMatch(const std::string& matchID, const std::string& winnerID,
                                                       const std::string& requestId) {
    return put<FinishMatchResponse>("/match/finish", FinishMatchRequest{matchID, winnerID}, requestId);
}
// Names the match in the query and sends no body. The send helper would serialize one, so the call
// is built here.
Request<BaseResponse> MatchBackend::CancelMatch(const std::string& matchID) {
    return _requests.Execute<BaseResponse>({RequestType::Delete, Query("/match/cancel", {{"matchID", matchID}})});
}
Request<MatchResultResponse> MatchBackend::GetMatches(double fromTime, double toTime, int skip, int limit) {
    return get<MatchResultResponse>("/match/results",
                                    {{"fromTime", fromTime}, {"toTime", toTime}, {"skip", skip}, {"limit", limit}});
}
Request<GetGameDataResponse> MatchBackend::GetGameData(const std::string& userID) {
    return get<GetGameDataResponse>("/user/getGameData", {{"userID", userID}});
}
// The data is a string member of the body, so JSON inside it travels as quoted text, and
// GetGameData hands it back as a string too.
Request<BaseResponse> MatchBackend::UpdateGameData(const std::string& gameData) {
    return put<BaseResponse>("/user/updateGameData", UpdateGameDataRequest{gameData});
}
Request<GetMilitaryRanksResponse> MatchBackend::GetRank(const std::string& userID) {
    return get<GetMilitaryRanksResponse>("/user/getMatchRank", {{"userID", userID}});
}
Request<GetMilitaryRanksResponse> MatchBackend::GetRanks(int league, int skip, int limit) {
    return get<GetMilitaryRanksResponse>("/ranking/getMatchRanks",
                                         {{"league", league}, {"skip", skip}, {"limit", limit}});
}

Request<FindOpponentResponse> MatchFindingService::FindOpponent() {
    return get<FindOpponentResponse>("/matchFinding/findOpponent");
}

Request<GetMatchInfoResponse> MatchManagementService::GetMatchInfos() {
    return get<GetMatchInfoResponse>("/matchManagement");
}

// Uses the same path as GetMatchInfos; only the request type separates storing from listing.
Request<PostMatchInfoResponse> MatchManagementService::SaveMatch(const MatchInfoRequest& match) {
    return post<PostMatchInfoResponse>("/matchManagement", match);
}
