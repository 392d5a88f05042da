#pragma once
// The wonder as the screens see it, and what is saved of it.
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"
#include "season_config.hpp"

struct WonderConfig;

// One season as it was loaded from the server. It is never saved.
struct WonderSeason {
    int SeasionID = 0;
    WonderSeasonConfig SeasonConfig = {};
    Observable<int> CurrentLevel = 0;  // the grade that is reached; -1 for none
    Observable<double> CurrentDonatedCurrency = 0;
    Observable<engine::DateTime> SeasionStartDate = {}, SeasionEndDate = {};  // in UTC
    Observable<bool> Running = true;

    bool HasGrade(int grade) const { return grade >= 0 && grade < std::ssize(SeasonConfig._grades); }
    // These throw if there is no such grade. After the last one, the next grade is the last one again.
    double CurrencyNeededForCurrentGrade() const;
    double CurrencyNeededForNextGrade() const;
    const WonderRewardDistributionConfig& CurrentRewardDistributionConfig() const;
};
using WonderSeasonPtr = std::shared_ptr<WonderSeason>;

struct WonderData {
    static constexpr auto Version = "WonderData_v1";

    Observable<std::vector<int>> ParticipatingWonderSeasons;  // donated to, and their reward not yet collected
    Observable<bool> _wonderViewOpened;

    bool Participates(int seasonID) const { return std::ranges::count(*ParticipatingWonderSeasons, seasonID) > 0; }
    DESCRIBE(WonderData, (ParticipatingWonderSeasons, _wonderViewOpened))
};

struct WonderDataRepository : GenericDataRepository<WonderData, SaveKey::WonderData> {
    using GenericDataRepository::GenericDataRepository;
};

// Both seasons are none until the server has answered. When they change, the former one is announced first.
struct Wonder {
    WonderData& Data;
    const WonderConfig& Config;
    Observable<WonderSeasonPtr> CurrentSeason = {}, FormerSeason = {};
};

// The season that the wonder's screen shows.
struct WonderViewModel {
    Observable<WonderSeasonPtr> CurrentSelectedSeason;
};
