/*
 * Declares the client for seasons, and the records it sends and reads. The methods that read or
 * change seasons all answer with a SeasonResponse, while ranks have answers of their own: GetRank
 * for a single one, GetRanks for a part of the table.
 */
#pragma once
#include "client.hpp"

struct AddSeasonRequest {
    int seasonID = 0;
    double seasonStart = 0, seasonEnd = 0;
    std::string reward;
    DESCRIBE(AddSeasonRequest, (seasonID, seasonStart, seasonEnd, reward))
};

// This is a list even when one season is asked for, so check that it is not empty before taking
// the first.
struct SeasonResponse : BaseResponse {
    std::vector<Season> seasons;
    DESCRIBE(SeasonResponse, (seasons), BaseResponse)
};
struct GetRankResponse : BaseResponse {
    // Test this before use, because an answer can come without a rank.
    std::optional<Rank> rank;
    DESCRIBE(GetRankResponse, (rank), BaseResponse)
};
struct GetRanksResponse : BaseResponse {
    std::vector<Rank> ranks;
    DESCRIBE(GetRanksResponse, (ranks), BaseResponse)
};

// The seasons of the wonder, and the players who have donated to them.
class SeasonBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<SeasonResponse> GetCurrentSeason();
    Request<SeasonResponse> GetSeason(int seasonID);
    Request<SeasonResponse> GetAllSeasons(double seasonStart);
    Request<SeasonResponse> AddSeason(const AddSeasonRequest& season);
    Request<SeasonResponse> UpdateSeason(const AddSeasonRequest& season);
    Request<BaseResponse> AddScore(int seasonID, int score, const std::string& requestId = "");
    Request<GetRankResponse> GetRank(int seasonID);
    Request<GetRanksResponse> GetRanks(int seasonID, int from, int count);
};
