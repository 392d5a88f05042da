#pragma once
// The wonder's seasons, and the data that is saved for the player.
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"
#include "season_config.hpp"

struct WonderConfig;

// A season as the server describes it. It is not saved.
struct WonderSeason {
    int SeasionID = 0;
    WonderSeasonConfig SeasonConfig = {};
    Observable<int> CurrentLevel = 0;  // the grade that the season has reached; -1: none
    Observable<double> CurrentDonatedCurrency = 0;
    Observable<engine::DateTime> SeasionStartDate = {}, SeasionEndDate = {};  // in UTC
    Observable<bool> Running = true;

    bool HasGrade(int grade) const { return grade >= 0 && grade < std::ssize(SeasonConfig._grades); }
    // The following methods throw if there is no such grade. If the last grade is reached, it also counts as the next
    // one.
    double CurrencyNeededForCurrentGrade() const;
    double CurrencyNeededForNextGrade() const;
    const WonderRewardDistributionConfig& CurrentRewardDistributionConfig() const;
};
using WonderSeasonPtr = std::shared_ptr<WonderSeason>;

struct WonderData {
    static constexpr auto Version = "WonderData_v1";

    // Ids of seasons to which the player has donated, and whose reward was not paid yet.
    Observable<std::vector<int>> ParticipatingWonderSeasons;
    // The id of the last season that is settled: its reward and all earlier ones are paid, or their seasons are in the
    // list above. Empty in the save game of an older version.
    std::optional<int> LastSettledSeason;
    Observable<bool> _wonderViewOpened;

    bool Participates(int seasonID) const { return std::ranges::count(*ParticipatingWonderSeasons, seasonID) > 0; }
    DESCRIBE(WonderData, (ParticipatingWonderSeasons, LastSettledSeason, _wonderViewOpened))
};

struct WonderDataRepository : GenericDataRepository<WonderData, SaveKey::WonderData> {
    using GenericDataRepository::GenericDataRepository;

private:
    void LoadDataSpecific() override {
        if (!loadStored()) _data.emplace().LastSettledSeason = -1;  // a new player has no season to settle
    }
};

// Both seasons are null until the server has answered. When they change, FormerSeason changes first.
struct Wonder {
    WonderData& Data;
    const WonderConfig& Config;
    Observable<WonderSeasonPtr> CurrentSeason = {}, FormerSeason = {};
};

// The season that is selected on the wonder's screen.
struct WonderViewModel {
    Observable<WonderSeasonPtr> CurrentSelectedSeason;
};
