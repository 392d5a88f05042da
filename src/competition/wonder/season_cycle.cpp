/*
 * Carries the game from one season to the next and settles the finished ones. The first
 * GetWonder() loads the current season and then the one before it, and setSeasons() publishes
 * both. WonderTimer notices the end of the season and lets the repository poll until the server
 * returns another id. WonderGradeCalculator follows the donation sums of both seasons, while
 * WonderRewardService takes seasons off the participation list as it pays them. The first load and
 * the polling share _loadingData, so they do not overlap.
 */
#include "season_cycle.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/core/log.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/text_tools.hpp"
#include "shop/rewards.hpp"
#include "wonder_service.hpp"

WonderRepository::WonderRepository(const ConfigService& config, WonderDataRepository& data, WonderService& service,
                                   AsyncProcessor& processor)
    : _service(service),
      _processor(processor),
      _wonder{data.Data(), config.WonderConfig()},
      _random(engine::DateTime::UtcNow().Ticks()) {}

Wonder& WonderRepository::GetWonder() {
    // This can be called in every frame, since _loadingData stops further requests during a load.
    // Until the load is done, CurrentSeason is null in the returned object, and callers must check
    // it.
    if (!*_wonder.CurrentSeason && !_loadingData) LoadWonder();
    return _wonder;
}

void WonderRepository::LoadWonder() {
    _loadingData = true;
    _service.GetCurrentSeason({this, &WonderRepository::onFirstSeason});
}

void WonderRepository::onFirstSeason(const WonderSeasonPtr& current) {
    // A season with an id below 1 has no predecessor to load, so the game begins without a former
    // season.
    if (current->SeasionID < 1) begin(nullptr, current);
    else _processor.Start(loadFormerSeason(current));
}

engine::Routine WonderRepository::loadFormerSeason(WonderSeasonPtr current) {
    const auto former = _service.GetSeason(current->SeasionID - 1);
    co_await former;
    if (former->Value) co_return begin(former->Value, current);
    // _loadingData stays true during this wait, so GetWonder() starts no second load. Afterwards
    // the current season is requested again too, as it may have changed meanwhile.
    co_await engine::RealSeconds(WonderService::RetrySeconds);
    LoadWonder();
}

void WonderRepository::begin(const WonderSeasonPtr& former, const WonderSeasonPtr& current) {
    setSeasons(former, current);
    // Only the first load comes through here. A later change of season calls setSeasons()
    // directly.
    _service.FindParticipation(current->SeasionID);
}

void WonderRepository::setSeasons(const WonderSeasonPtr& former, const WonderSeasonPtr& current) {
    // The former season must be set first. WonderGradeCalculator reacts to CurrentSeason and reads
    // both, so in the other order it could pair the new season with an outdated former one.
    _wonder.FormerSeason = former;
    _wonder.CurrentSeason = current;
    _loadingData = false;
}

void WonderRepository::UpdateCurrentSeason(engine::DeferredCallback<> done) {
    // Called only for its exception, so that nothing is requested before the seasons are loaded.
    currentSeason();
    _service.GetCurrentSeason([self = engine::Ref(this), done](const WonderSeasonPtr& loaded) {
        // The repository may be gone when the answer arrives.
        if (!self) return;
        WonderSeason& current = self->currentSeason();
        // If the server has already moved on, its sum belongs to another season and is not copied.
        // The callback runs in both cases.
        if (loaded->SeasionID == current.SeasionID) current.CurrentDonatedCurrency = *loaded->CurrentDonatedCurrency;
        done();
    });
}

void WonderRepository::UpdateWonder() {
    currentSeason();
    // WonderTimer calls this in each tick after the end of a season. The flag lets only the first
    // call through and stays set until setSeasons() clears it.
    if (std::exchange(_loadingData, true)) return;
    engine::LogInfo("Load new Wonder season.");
    askForNextSeason();
}

void WonderRepository::askForNextSeason() { _service.GetCurrentSeason({this, &WonderRepository::onNextSeason}); }

void WonderRepository::onNextSeason(const WonderSeasonPtr& season) {
    const WonderSeasonPtr ended = *_wonder.CurrentSeason;
    // The same id means that the server has not switched yet. The random wait keeps many clients
    // from asking in step.
    if (season->SeasionID == ended->SeasionID) {
        engine::LogInfo("Season did not change, yet. I'll poke again in a few seconds.");
        _processor.Start(after(_random.Between(0.5f, 2.5f), {this, &WonderRepository::askForNextSeason}));
        return;
    }
    // The ended season becomes the former one without being loaded again.
    setSeasons(ended, season);
    engine::LogInfo(
        Format("Finished loading new Wonder season.\nold: {0}\nnew:{1}", ended->SeasionID, season->SeasionID));
}

engine::Routine WonderRepository::after(double seconds, engine::Callback<> call) {
    co_await engine::RealSeconds(seconds);
    call();
}

WonderSeason& WonderRepository::currentSeason() const {
    if (!*_wonder.CurrentSeason) throw std::logic_error("The wonder is not loaded yet");
    return **_wonder.CurrentSeason;
}

void WonderTimer::Initialize() {
    _repository.GetWonder();
    _selection = _viewModel.CurrentSelectedSeason.Subscribe({this, &WonderTimer::checkSelection});
}

void WonderTimer::Tick(float) {
    const WonderSeasonPtr season = *_repository.GetWonder().CurrentSeason;
    if (!season) return;
    // These are two separate checks, because checkRunning() may clear Running. The next season is
    // then requested in the same tick.
    if (season->Running) checkRunning(*season);
    if (!season->Running) _repository.UpdateWonder();
}

void WonderTimer::checkSelection() {
    if (const WonderSeasonPtr season = *_viewModel.CurrentSelectedSeason) checkRunning(*season);
}

void WonderTimer::checkRunning(WonderSeason& season) const {
    // At the exact end time the season no longer counts as running.
    season.Running = *season.SeasionEndDate > _clock.UtcNow();
}

void WonderGradeCalculator::Initialize() {
    _seasons = _repository.GetWonder().CurrentSeason.Watch({this, &WonderGradeCalculator::CheckModel});
}

void WonderGradeCalculator::CheckModel() {
    const auto watch = [this](const WonderSeasonPtr& season) {
        if (!season) return engine::Subscription();
        return season->CurrentDonatedCurrency.Subscribe({this, &WonderGradeCalculator::Calculate});
    };
    const Wonder& wonder = _repository.GetWonder();
    _currentTotal = watch(wonder.CurrentSeason);
    _formerTotal = watch(wonder.FormerSeason);
    // Calculates at once, so that the grades also fit sums that do not change afterwards.
    Calculate();
}

void WonderGradeCalculator::Calculate() {
    const Wonder& wonder = _repository.GetWonder();
    for (const WonderSeasonPtr& season : {*wonder.CurrentSeason, *wonder.FormerSeason})
        if (season) WonderService::CalculateGrade(*season);
}

// The player may have donated to a season after the current one, while the clock was ahead. It has not ended.
std::optional<int> WonderRewardService::NextFinishedSeason() const {
    const WonderSeasonPtr& current = *_wonder.CurrentSeason;
    if (!current) return {};
    // The first match in list order is returned, not the lowest id. If season 7 is running and the
    // list is 8, 6, then 8 is skipped and 6 is returned.
    for (const int id : *_wonder.Data.ParticipatingWonderSeasons)
        if (id < current->SeasionID || (id == current->SeasionID && !current->Running)) return id;
    return {};
}

std::optional<RewardConfig> WonderRewardService::Collect(const WonderSeason& season, int rank) {
    // Taking the season off the list before paying is what prevents a second payment: another call
    // for the same id ends here.
    if (!Forget(season.SeasionID)) return {};
    // The maximum keeps the value from falling when an older season is settled later: after 6,
    // settling 5 leaves 6.
    _wonder.Data.LastSettledSeason = std::max(season.SeasionID, _wonder.Data.LastSettledSeason.value_or(0));

    const WonderRewardConfig* entry = WonderService::GetWonderRewardConfigOfRank(season, rank);
    // A rank without an entry still settles the season, as it is off the list by now.
    if (!entry) return RewardConfig();
    const RewardConfig reward = _rewards.Due(entry->_reward);
    _rewards.ClaimReward(reward);
    return reward;
}

bool WonderRewardService::Forget(int seasonID) {
    std::vector<int> seasons = *_wonder.Data.ParticipatingWonderSeasons;
    if (std::erase(seasons, seasonID) == 0) return false;
    // The changed copy is assigned as a whole, and only if the season was in it.
    _wonder.Data.ParticipatingWonderSeasons = seasons;
    return true;
}
