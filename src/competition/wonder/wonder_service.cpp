/*
 * Loads seasons and ranks, and carries a donation from the taken material to a known result.
 * Requests run as routines on the AsyncProcessor and hand over their result by callback or in a
 * shared Loading. Donate takes the material and begins a deed, which sendGift sends and finish
 * closes, with either a credit or a refund. LastSettledSeason guards the list of participations:
 * gifts and server queries add a season only if it is later than this mark, apart from one case in
 * sendGift where an old number is in use again.
 */
#include "wonder_service.hpp"

#include "backend/endpoints/season_backend.hpp"
#include "backend/text_forms.hpp"
#include "economy/wallets.hpp"
#include "engine/core/log.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/text_tools.hpp"
#include "shop/daily_uses.hpp"

template struct engine::RecordText<WonderGift>;

WonderService::WonderService(BuildingMaterialService& material, DailyUseService& uses, WonderDataRepository& data,
                             SeasonBackend& backend, DeedService& deeds, AsyncProcessor& processor)
    : _material(material), _uses(uses), _data(data.Data()), _backend(backend), _deeds(deeds), _processor(processor) {
    deeds.Register(*this, &WonderService::sendGift);
}

static RequestError unusableAnswer(std::string reason) {
    return {.message = std::move(reason), .errorType = RequestError::InternalError};
}

// CurrentLevel keeps its default of 0 here; CalculateGrade derives it from the donated sum.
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
    // An exception from the conversion is turned into a failure, so that loadCurrentSeason tries
    // again and loadSeason still reaches IsDone.
    try {
        if (!failure) return makeSeason(request->Answer.seasons.front());
    } catch (const std::exception& error) {
        failure = unusableAnswer(error.what());
    }
    // `failure` is set on each path that gets here, as a successful conversion has already
    // returned.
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

PendingValue<WonderSeasonPtr> WonderService::GetSeason(int seasonID) {
    const auto season = std::make_shared<Loading<WonderSeasonPtr>>();
    _processor.Start(loadSeason(seasonID, season));
    return season;
}

engine::Routine WonderService::loadSeason(int seasonID, std::shared_ptr<Loading<WonderSeasonPtr>> season) {
    const auto request = _backend.GetSeason(seasonID);
    co_await request;
    season->Value = seasonOrLog(request, "GetSeason", Format("Failed to load season with ID {0}.", seasonID));
    // Set last, since a caller that sees IsDone goes on to read Value, which is null after a
    // failure.
    season->IsDone = true;
}

PendingValue<std::optional<Rank>> WonderService::GetUserRankOfSeason(int seasonID) {
    const auto rank = std::make_shared<Loading<std::optional<Rank>>>();
    _processor.Start(loadRank(seasonID, rank));
    return rank;
}

engine::Routine WonderService::loadRank(int seasonID, std::shared_ptr<Loading<std::optional<Rank>>> rank) {
    const auto request = _backend.GetRank(seasonID);
    co_await request;
    if (!request->Failure) rank->Value = request->Answer.rank;
    // An answer without a rank is logged like a failure, and Value stays empty in both cases.
    if (!rank->Value) {
        const RequestError failure = request->Failure.value_or(unusableAnswer("The answer holds no rank"));
        engine::LogError(Format("Failed to load user rank of Season with ID {0}. {1}", seasonID, ToText(failure)));
    }
    rank->IsDone = true;
}

void WonderService::Donate(double amount, const Wonder& wonder) {
    const WonderSeasonPtr season = *wonder.CurrentSeason;
    // Both checks come before the use is counted and the deed begins, so a throw leaves no
    // half-made donation.
    if (!season) throw std::logic_error("The wonder is not loaded yet");
    if (!_material.RequestMaterial(amount)) throw std::invalid_argument("Not enough Building Material to donate!");
    _uses.CountUse(UsageType::WonderDonate);
    _givenTo = season;
    _deeds.Begin(WonderGift{season->SeasionID, amount});
    OnDonatingStarted();
}

// Returns the sum of the player's gifts to a season, or nothing if the request has failed.
static std::optional<double> totalOf(const Request<GetRankResponse>& request) {
    if (request->Failure || !request->Answer.success) return {};
    // Success without a rank is a known sum of 0, which callers must tell apart from the empty
    // result of a failure.
    return request->Answer.rank ? request->Answer.rank->score : 0;
}

void WonderService::FindParticipation(int currentSeason) {
    // For current season 7, an empty mark becomes 6, so only season 7 is queried. A mark of 5 has
    // both 6 and 7 queried, a mark of 9 neither.
    if (!_data.LastSettledSeason) _data.LastSettledSeason = currentSeason - 1;
    if (_data.LastSettledSeason > currentSeason) _processor.Start(checkLastSettled(currentSeason));
    for (const int id : {currentSeason - 1, currentSeason})
        if (id > _data.LastSettledSeason) _processor.Start(findParticipation(id));
}

// A season after the current one was paid while the server's clock was ahead. As soon as the server has dropped it, its
// number and those before it are given to new seasons. Until then it can come again, and must not be paid twice.
engine::Routine WonderService::checkLastSettled(int currentSeason) {
    const auto request = _backend.GetRank(*_data.LastSettledSeason);
    co_await request;
    // A failed request gives an empty total, which does not equal 0, so the mark stays.
    if (totalOf(request) == 0) _data.LastSettledSeason = currentSeason;
}

engine::Routine WonderService::findParticipation(int seasonID) {
    // Checked again after each wait, because a gift may have listed the season in the meantime.
    while (!_data.Participates(seasonID)) {
        const auto request = _backend.GetRank(seasonID);
        co_await request;
        if (const std::optional<double> total = totalOf(request)) {
            if (*total > 0) addParticipation(seasonID);
            co_return;
        }
        co_await engine::RealSeconds(RetrySeconds);
    }
}

// The last answer about a gift may come after the season's reward was paid.
void WonderService::addParticipation(int seasonID) {
    // An empty LastSettledSeason compares as less than any id, so the season is then listed.
    if (seasonID > _data.LastSettledSeason) listParticipation(seasonID);
}

void WonderService::listParticipation(int seasonID) {
    if (_data.Participates(seasonID)) return;
    _data.ParticipatingWonderSeasons.Change([seasonID](std::vector<int>& seasons) { seasons.push_back(seasonID); });
}

// Whenever the answer to the gift is missing, the player's sum of gifts shows whether it was counted.
engine::Routine WonderService::sendGift(Deed<WonderGift> gift) {
    // Capped before the cast, since a double beyond the range of int has no defined conversion.
    const int score = int(std::min<double>(gift.Amount, std::numeric_limits<int>::max()));
    const auto before = _backend.GetRank(gift.SeasonID);
    co_await before;
    const std::optional<double> total = totalOf(before);
    if (gift.FormerTotal) {
        // The gift may have been sent before. Without a total its fate is unknown, so the deed
        // stays open, with neither credit nor refund.
        if (!total) co_return;
        if (*total >= *gift.FormerTotal + score) co_return finish(gift, true);
    } else {
        // Nothing was sent yet, so a refund cannot double a counted gift.
        if (!total) co_return finish(gift, false);
        // Who has given nothing was not paid. If the number is settled, it belonged to a season that the server has
        // dropped.
        if (*total == 0 && gift.SeasonID <= _data.LastSettledSeason) listParticipation(gift.SeasonID);
        gift.FormerTotal = total;
        // The former total must be saved before AddScore. Otherwise a gift interrupted after
        // sending would look unsent when resumed, and could be refunded although it was counted.
        const auto saving = _deeds.Save(gift);
        co_await saving;
        if (saving->Failure) co_return finish(gift, false);
    }

    const auto request = _backend.AddScore(gift.SeasonID, score, gift.Id);
    co_await request;
    if (!request->Failure && request->Answer.success) co_return finish(gift, true);
    const RequestError reason = request->Failure.value_or(unusableAnswer("The server has not counted it"));
    engine::LogError(Format("Failed to donate to wonder of season {0}. {1}", gift.SeasonID, ToText(reason)));
    const auto after = _backend.GetRank(gift.SeasonID);
    co_await after;
    // With a former total of 100 and a score of 20, a new total of 120 means counted and 100 means
    // refund. If this request fails too, the deed stays open.
    if (const std::optional<double> newTotal = totalOf(after)) finish(gift, *newTotal >= *gift.FormerTotal + score);
}

void WonderService::finish(const Deed<WonderGift>& gift, bool hasCounted) {
    if (hasCounted) {
        // `_givenTo` is null if nothing was donated in this run, and may be a different season
        // than that of a resumed gift.
        if (_givenTo && _givenTo->SeasionID == gift.SeasonID) _givenTo->CurrentDonatedCurrency += gift.Amount;
        addParticipation(gift.SeasonID);
    } else {
        _material.AddMaterial(gift.Amount);
        _uses.RefundUse(UsageType::WonderDonate);
    }
    _deeds.Finish(gift.Id, !hasCounted && gift.IsFromEarlierRun ? "cameBack" : "");
    OnDonatingFinished(hasCounted);
}

int WonderService::UsesLeft() const { return _uses.UsesLeft(UsageType::WonderDonate); }

ManagerUseData& WonderService::GetManagerUseData() const { return _uses.GetUseDataOf(UsageType::WonderDonate); }

void WonderService::CalculateGrade(WonderSeason& season) {
    const auto& grades = season.SeasonConfig._grades;
    const auto firstAhead = std::ranges::find_if(grades, [&](const WonderGradeConfig& grade) {
        return *season.CurrentDonatedCurrency < grade._currencyForCompletion;
    });
    // Needs ascending sums. For grades at 50, 100 and 250, a donated 100 finds index 2 as the
    // first one ahead and gives level 1. Below 50 the result is -1; from 250 on it is 2, as the
    // search ends past the last grade.
    season.CurrentLevel = int(firstAhead - grades.begin()) - 1;
}

const WonderRewardConfig* WonderService::GetWonderRewardConfigOfRank(const WonderRewardDistributionConfig& table,
                                                                     int rank) {
    for (const WonderRewardConfig& entry : table._wonderRewards)
        if (entry._rankRange.Covers(rank)) return &entry;
    return nullptr;
}

const WonderRewardConfig* WonderService::GetWonderRewardConfigOfRank(const WonderSeason& season, int rank) {
    // At level -1 there is no table, and CurrentRewardDistributionConfig would throw.
    if (!season.HasGrade(season.CurrentLevel)) return nullptr;
    return GetWonderRewardConfigOfRank(season.CurrentRewardDistributionConfig(), rank);
}
