/*
 * Maps seasons, scores and ranks to the server's endpoints. The seasons and their tables lie under
 * /ranking. The player's own score and rank lie under /user and name no player, so they concern
 * the account for which the request is sent.
 */
#include "season_backend.hpp"

#include "engine/records/record_members.hpp"

struct AddScoreRequest {
    int seasonID, score;
    DESCRIBE(AddScoreRequest, (seasonID, score))
};

Request<SeasonResponse> SeasonBackend::GetCurrentSeason() { return get<SeasonResponse>("/ranking/getCurrentSeason"); }

Request<SeasonResponse> SeasonBackend::GetSeason(int seasonID) {
    return get<SeasonResponse>("/ranking/getSeason", {{"seasonID", seasonID}});
}
Request<SeasonResponse> SeasonBackend::GetAllSeasons(double seasonStart) {
    return get<SeasonResponse>("/ranking/getAllSeasons", {{"seasonStart", seasonStart}});
}
Request<SeasonResponse> SeasonBackend::AddSeason(const AddSeasonRequest& season) {
    return put<SeasonResponse>("/ranking/addSeason", season);
}
// Sends the same record as AddSeason with the same request type; only the path tells a change from
// a new season.
Request<SeasonResponse> SeasonBackend::UpdateSeason(const AddSeasonRequest& season) {
    return put<SeasonResponse>("/ranking/updateSeason", season);
}
// A score repeated with the same requestId is carried out once, but with a fresh id it would be
// carried out again.
Request<BaseResponse> SeasonBackend::AddScore(int seasonID, int score, const std::string& requestId) {
    return post<BaseResponse>("/user/addSeasonScore", AddScoreRequest{seasonID, score}, requestId);
}
Request<GetRankResponse> SeasonBackend::GetRank(int seasonID) {
    return get<GetRankResponse>("/user/getSeasonRank", {{"seasonID", seasonID}});
}
Request<GetRanksResponse> SeasonBackend::GetRanks(int seasonID, int from, int count) {
    return get<GetRanksResponse>("/ranking/getSeasonRanks", {{"seasonID", seasonID}, {"from", from}, {"count", count}});
}
