#include "wonder_service.hpp"

#include "backend/endpoints/season_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/text_forms.hpp"
#include "economy/wallets.hpp"
#include "engine/core/log.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/text_tools.hpp"
#include "shop/daily_uses.hpp"

static RequestError unusableAnswer(std::string reason) {
    return {.message = std::move(reason), .errorType = RequestError::InternalError};
}

static WonderSeasonPtr makeSeason(const Season& record) {
    const auto season = std::make_shared<WonderSeason>();
    season->SeasionID = record.seasonID;
    season->SeasonConfig = engine::FromJson<WonderSeasonConfig>(record.reward);
    season->SeasionStartDate = engine::DateTime::FromUnixMilliseconds(record.seasonStart);
    season->SeasionEndDate = engine::DateTime::FromUnixMilliseconds(record.seasonEnd);
    season->CurrentDonatedCurrency = record.seasonScore;
    return season;
}

// Returns the season in the server's answer. If there is none, it logs `sentence` and the reason, and returns null.
static WonderSeasonPtr seasonOrLog(const Request<SeasonResponse>& request, const std::string& requestName,
                                   const std::string& sentence) {
    std::optional<RequestError> failure = request->Failure;
    if (!failure && request->Answer.seasons.empty())
        failure = unusableAnswer(Format("The {0} request returned no season data", requestName));
    try {
        if (!failure) return makeSeason(request->Answer.seasons.front());
    } catch (const std::exception& error) {
        failure = unusableAnswer(error.what());
    }
    engine::LogError(sentence + ' ' + ToText(*failure));
    return nullptr;
}

void WonderService::GetCurrentSeason(SeasonCallback done) { _processor.Start(loadCurrentSeason(done)); }

engine::Routine WonderService::loadCurrentSeason(SeasonCallback done) {
    while (true) {
        const auto request = _backend.GetCurrentSeason();
        co_await request;
        if (const auto season = seasonOrLog(request, "GetCurrentSeason", "Failed to load current wonderSeason.")) {
            done(season);
            co_return;
        }
        co_await engine::RealSeconds(RetrySeconds);
    }
}

void WonderService::GetSeason(int seasonID, SeasonCallback done) { _processor.Start(loadSeason(seasonID, done)); }

engine::Routine WonderService::loadSeason(int seasonID, SeasonCallback done) {
    const auto request = _backend.GetSeason(seasonID);
    co_await request;
    done(seasonOrLog(request, "GetSeason", Format("Failed to load season with ID {0}.", seasonID)));
}

void WonderService::GetUserRankOfSeason(int seasonID, engine::DeferredCallback<std::optional<Rank>> done) {
    _processor.Start(loadRank(seasonID, done));
}

engine::Routine WonderService::loadRank(int seasonID, engine::DeferredCallback<std::optional<Rank>> done) {
    const auto request = _backend.GetRank(seasonID);
    co_await request;
    std::optional<Rank> rank;
    if (!request->Failure) rank = request->Answer.rank;
    if (!rank) {
        const RequestError failure = request->Failure.value_or(unusableAnswer("The answer holds no rank"));
        engine::LogError(Format("Failed to load user rank of Season with ID {0}. {1}", seasonID, ToText(failure)));
    }
    done(rank);
}

void WonderService::Donate(double amount, Wonder& wonder, engine::DeferredCallback<> done) {
    const WonderSeasonPtr season = *wonder.CurrentSeason;
    if (!season) throw std::logic_error("The wonder is not loaded yet");
    if (!_material.RequestMaterial(amount)) throw std::invalid_argument("Not enough Building Material to donate!");
    _uses.CountUse(UsageType::WonderDonate);
    OnDonatingStarted();
    _processor.Start(sendDonation(amount, season, &wonder.Data, done));
}

// Returns the sum of the player's donations to a season, or nothing if the request has failed.
static std::optional<double> countedDonations(const Request<GetRankResponse>& request) {
    if (!request->IsDone || request->Failure || !request->Answer.success) return {};
    return request->Answer.rank ? request->Answer.rank->score : 0;
}

// The donation counts for the season in which it was sent, even if another one begins meanwhile. If the answer to the
// request gets lost, the player's sum of donations shows whether it was counted. So the sum must be known before.
engine::Routine WonderService::sendDonation(double amount, WonderSeasonPtr season, WonderData* data,
                                            engine::DeferredCallback<> done) {
    const int id = season->SeasionID;
    const int score = int(std::min<double>(amount, std::numeric_limits<int>::max()));
    const auto before = _backend.GetRank(id);
    co_await before;  // the donation is sent after this request, so that its answer does not include the donation
    const std::optional<double> formerTotal = countedDonations(before);
    std::optional<RequestError> failure = before->Failure;
    bool hasArrived = false;
    if (formerTotal) {
        const auto request = _backend.AddScore(id, score);
        co_await request;
        failure = request->Failure;
        hasArrived = !failure && request->Answer.success;
        if (failure && failure->errorType == RequestError::NetworkError) {
            const auto after = _backend.GetRank(id);
            co_await after;
            hasArrived = countedDonations(after) >= *formerTotal + score;
        }
    }
    if (!hasArrived) {
        const RequestError reason = failure.value_or(unusableAnswer("The server has not counted it"));
        engine::LogError(Format("Failed to donate to wonder of season {0}. {1}", id, ToText(reason)));
    }
    OnDonatingFinished(hasArrived);

    if (hasArrived) {
        season->CurrentDonatedCurrency += amount;
        std::vector<int> seasons = *data->ParticipatingWonderSeasons;
        if (!data->Participates(id)) seasons.push_back(id);
        data->ParticipatingWonderSeasons = seasons;
        // Saved now; otherwise the player would have the material again after a crash.
        _saves.SilentSave(DataSaveHandler::When::Now);
    } else {
        _material.AddMaterial(amount);
        _uses.RefundUse(UsageType::WonderDonate);
    }
    done();
}

int WonderService::UsesLeft() const { return _uses.UsesLeft(UsageType::WonderDonate); }

ManagerUseData& WonderService::GetManagerUseData() const { return _uses.GetUseDataOf(UsageType::WonderDonate); }

void WonderService::CalculateGrade(WonderSeason& season) {
    const auto& grades = season.SeasonConfig._grades;
    const auto firstAhead = std::ranges::find_if(grades, [&](const WonderGradeConfig& grade) {
        return *season.CurrentDonatedCurrency < grade._currencyForCompletion;
    });
    season.CurrentLevel = int(firstAhead - grades.begin()) - 1;
}

const WonderRewardConfig* WonderService::GetWonderRewardConfigOfRank(const WonderRewardDistributionConfig& table,
                                                                     int rank) {
    for (const WonderRewardConfig& entry : table._wonderRewards)
        if (entry._rankRange.Covers(rank)) return &entry;
    return nullptr;
}

const WonderRewardConfig* WonderService::GetWonderRewardConfigOfRank(const WonderSeason& season, int rank) {
    if (!season.HasGrade(season.CurrentLevel)) return nullptr;
    return GetWonderRewardConfigOfRank(season.CurrentRewardDistributionConfig(), rank);
}
