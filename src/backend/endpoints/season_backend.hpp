#pragma once
#include "client.hpp"

struct Season {
    int seasonID = 0;
    double seasonStart = 0, seasonEnd = 0;  // Unix milliseconds
    int seasonScore = 0;                    // what all players have donated
    std::string reward;                     // its grades and rewards, as JSON
    DESCRIBE(Season, (seasonID, seasonStart, seasonEnd, seasonScore, reward))
};

// A donor's place in a season, from 0.
struct Rank {
    std::string userName, imageURL;
    int score = 0, level = 0, rank = 0;
    std::string chatRoom;  // the player's user id
    DESCRIBE(Rank, (userName, imageURL, score, level, rank, chatRoom))
};

struct AddSeasonRequest {
    int seasonID = 0;
    double seasonStart = 0, seasonEnd = 0;
    std::string reward;
    DESCRIBE(AddSeasonRequest, (seasonID, seasonStart, seasonEnd, reward))
};

struct SeasonResponse : BaseResponse {
    std::vector<Season> seasons;
    DESCRIBE(SeasonResponse, (seasons), BaseResponse)
};
struct GetRankResponse : BaseResponse {
    std::optional<Rank> rank;
    DESCRIBE(GetRankResponse, (rank), BaseResponse)
};
struct GetRanksResponse : BaseResponse {
    std::vector<Rank> ranks;
    DESCRIBE(GetRanksResponse, (ranks), BaseResponse)
};

// The seasons of the wonder, and who has donated to them.
class SeasonBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<SeasonResponse> GetCurrentSeason();
    Request<SeasonResponse> GetSeason(int seasonID);
    Request<SeasonResponse> GetAllSeasons(double seasonStart);
    Request<SeasonResponse> AddSeason(const AddSeasonRequest& season);
    Request<SeasonResponse> UpdateSeason(const AddSeasonRequest& season);
    Request<BaseResponse> AddScore(int seasonID, int score);
    Request<GetRankResponse> GetRank(int seasonID);
    Request<GetRanksResponse> GetRanks(int seasonID, int from, int count);
};
