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

Request<FindMatchResponse> MatchBackend::FindMatch() { return get("/match/find"); }

Request<FinishMatchResponse> MatchBackend::FinishMatch(const std::string& matchID, const std::string& winnerID) {
    return put("/match/finish", FinishMatchRequest{matchID, winnerID});
}
Request<BaseResponse> MatchBackend::CancelMatch(const std::string& matchID) {
    return ask({RequestType::Delete, Query("/match/cancel", {{"matchID", matchID}})});
}
Request<MatchResultResponse> MatchBackend::GetMatches(double fromTime, double toTime, int skip, int limit) {
    return get("/match/results", {{"fromTime", fromTime}, {"toTime", toTime}, {"skip", skip}, {"limit", limit}});
}
Request<GetGameDataResponse> MatchBackend::GetGameData(const std::string& userID) {
    return get("/user/getGameData", {{"userID", userID}});
}
Request<BaseResponse> MatchBackend::UpdateGameData(const std::string& gameData) {
    return put("/user/updateGameData", UpdateGameDataRequest{gameData});
}
Request<GetMilitaryRanksResponse> MatchBackend::GetRank(const std::string& userID) {
    return get("/user/getMatchRank", {{"userID", userID}});
}
Request<GetMilitaryRanksResponse> MatchBackend::GetRanks(int league, int skip, int limit) {
    return get("/ranking/getMatchRanks", {{"league", league}, {"skip", skip}, {"limit", limit}});
}

Request<FindOpponentResponse> MatchFindingService::FindOpponent() { return get("/matchFinding/findOpponent"); }

Request<GetMatchInfoResponse> MatchManagementService::GetMatchInfos() { return get("/matchManagement"); }

Request<PostMatchInfoResponse> MatchManagementService::SaveMatch(const MatchInfoRequest& match) {
    return post("/matchManagement", match);
}
