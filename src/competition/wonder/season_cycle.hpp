#pragma once
// The change from one season to the next, and the rewards of finished seasons.
#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "engine/core/routine.hpp"
#include "wonder.hpp"

class AsyncProcessor;
class ConfigService;
class RewardService;
class TimeSyncService;
class WonderService;

// Owns the only Wonder object, and loads the seasons from the server.
class WonderRepository : public engine::Object {
public:
    WonderRepository(const ConfigService& config, WonderDataRepository& data, WonderService& service,
                     AsyncProcessor& processor);

    // The first call starts to load the seasons. This is repeated until it succeeds. Then CurrentSeason changes.
    Wonder& GetWonder();

    // The next two methods throw if the seasons are not loaded yet.
    void UpdateCurrentSeason(engine::DeferredCallback<> done = {});  // loads the sum of all donations
    void UpdateWonder();  // asks the server repeatedly until it has a new season; does nothing if that is in progress

private:
    void LoadWonder();
    void onFirstSeason(const WonderSeasonPtr& current);
    engine::Routine loadFormerSeason(WonderSeasonPtr current);
    void begin(const WonderSeasonPtr& former, const WonderSeasonPtr& current);
    void setSeasons(const WonderSeasonPtr& former, const WonderSeasonPtr& current);
    void askForNextSeason();
    void onNextSeason(const WonderSeasonPtr& season);
    engine::Routine after(double seconds, engine::Callback<> call);
    WonderSeason& currentSeason() const;

    WonderService& _service;
    AsyncProcessor& _processor;
    Wonder _wonder;
    engine::RandomGenerator _random;
    bool _loadingData = false;
};

// Marks the current season as ended, by the server's clock. Then it starts to load the next season.
class WonderTimer : public engine::Hooks {
public:
    WonderTimer(WonderRepository& repository, const WonderViewModel& viewModel, const TimeSyncService& clock)
        : _repository(repository), _viewModel(viewModel), _clock(clock) {}

private:
    void Initialize() override;
    void Tick(float) override;
    void checkSelection();
    void checkRunning(WonderSeason& season) const;

    WonderRepository& _repository;
    const WonderViewModel& _viewModel;
    const TimeSyncService& _clock;
    engine::Subscription _selection;
};

// Updates the grades of the current and the former season whenever their sum of donations changes.
class WonderGradeCalculator : public engine::Hooks {
public:
    explicit WonderGradeCalculator(WonderRepository& repository) : _repository(repository) {}

private:
    void Initialize() override;
    void CheckModel();
    void Calculate();

    WonderRepository& _repository;
    engine::Subscription _seasons, _currentTotal, _formerTotal;
};

// Knows the finished seasons for which the player has not got a reward yet, and pays each reward once.
class WonderRewardService {
public:
    WonderRewardService(WonderRepository& repository, RewardService& rewards)
        : _wonder(repository.GetWonder()), _rewards(rewards) {}

    std::optional<int> NextFinishedSeason() const;
    // Returns the reward that was paid for the rank, which starts at 0. It is empty if no entry has that rank. Returns
    // nothing if the reward was collected before.
    std::optional<RewardConfig> Collect(const WonderSeason& season, int rank);
    // Takes a season from the list without a reward. Returns whether it was there.
    bool Forget(int seasonID);

private:
    Wonder& _wonder;
    RewardService& _rewards;
};
