#pragma once
// How one season follows the other, and what a finished one pays.
#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "engine/core/routine.hpp"
#include "wonder.hpp"

class AsyncProcessor;
class ConfigService;
class RewardService;
class TimeSyncService;
class WonderService;

// Owns the one wonder of the run, and fills it with the server's seasons.
class WonderRepository : public engine::Object {
public:
    WonderRepository(const ConfigService& config, WonderDataRepository& data, WonderService& service,
                     AsyncProcessor& processor);

    // The first call starts to load the seasons, which goes on until they are there. Watch CurrentSeason for them.
    Wonder& GetWonder();

    // Both throw while the seasons are not loaded.
    void UpdateCurrentSeason(engine::DeferredCallback<> done = {});  // takes over the server's total
    void UpdateWonder();  // asks until the server names another season; nothing if it is at it already

private:
    void LoadWonder();
    void onFirstSeason(const WonderSeasonPtr& current);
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

// Ends the current season by the server's clock, and starts the switch to the next one.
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

// Keeps the grades of the current and the former season in step with their totals.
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

// Knows which finished seasons still owe the player a reward, and pays each once.
class WonderRewardService {
public:
    WonderRewardService(WonderRepository& repository, RewardService& rewards)
        : _wonder(repository.GetWonder()), _rewards(rewards) {}

    std::optional<int> NextFinishedSeason() const;
    // What the rank, counted from 0, was paid: an empty reward if no entry covers it, none if it was collected before.
    std::optional<RewardConfig> Collect(const WonderSeason& season, int rank);

private:
    Wonder& _wonder;
    RewardService& _rewards;
};
