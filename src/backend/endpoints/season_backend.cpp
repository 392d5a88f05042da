#include "season_backend.hpp"

#include "engine/records/record_members.hpp"

struct AddScoreRequest {
    int seasonID, score;
    DESCRIBE(AddScoreRequest, (seasonID, score))
};

Request<SeasonResponse> SeasonBackend::GetCurrentSeason() { return get("/ranking/getCurrentSeason"); }

Request<SeasonResponse> SeasonBackend::GetSeason(int seasonID) {
    return get("/ranking/getSeason", {{"seasonID", seasonID}});
}
Request<SeasonResponse> SeasonBackend::GetAllSeasons(double seasonStart) {
    return get("/ranking/getAllSeasons", {{"seasonStart", seasonStart}});
}
Request<SeasonResponse> SeasonBackend::AddSeason(const AddSeasonRequest& season) {
    return put("/ranking/addSeason", season);
}
Request<SeasonResponse> SeasonBackend::UpdateSeason(const AddSeasonRequest& season) {
    return put("/ranking/updateSeason", season);
}
Request<BaseResponse> SeasonBackend::AddScore(int seasonID, int score) {
    return post("/user/addSeasonScore", AddScoreRequest{seasonID, score});
}
Request<GetRankResponse> SeasonBackend::GetRank(int seasonID) {
    return get("/user/getSeasonRank", {{"seasonID", seasonID}});
}
Request<GetRanksResponse> SeasonBackend::GetRanks(int seasonID, int from, int count) {
    return get("/ranking/getSeasonRanks", {{"seasonID", seasonID}, {"from", from}, {"count", count}});
}
