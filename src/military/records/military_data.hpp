#pragma once
#include "engine/records/date_time.hpp"
#include "foundation/repository.hpp"
#include "military/league/league_data.hpp"

class TimeSyncService;

// The player's battle experience, league and statistics of fights.
struct MilitaryData {
    static constexpr auto Version = "MilitaryData_v1";

    Observable<double> BattleExperience;  // only changed by BattleExperienceService
    SFL::League::LeagueData LeagueData;
    Observable<int> AttackerWins, DefenderWins;
    Observable<int> LowestChestStreak;  // wins in a row for which the player got the lowest chest
    Observable<int> WinsWithoutDamage;
    Observable<double> MostTimeLeftOverAfterWin;                // in seconds
    Observable<engine::DateTime> LastTimeOfflineFightsChecked;  // in UTC

    void RecordTimeLeftOverAfterWin(double seconds) {
        if (seconds > *MostTimeLeftOverAfterWin) MostTimeLeftOverAfterWin = seconds;
    }

    DESCRIBE(MilitaryData, (BattleExperience, LeagueData, AttackerWins, DefenderWins, LowestChestStreak,
                            WinsWithoutDamage, MostTimeLeftOverAfterWin, LastTimeOfflineFightsChecked))
};

// Stores the profile. For a new player, the report of defended fights starts at the time when the profile is created.
class MilitaryDataRepository : public GenericDataRepository<MilitaryData, SaveKey::MilitaryData> {
public:
    MilitaryDataRepository(Repositories& all, const TimeSyncService& clock)
        : GenericDataRepository(all), _clock(clock) {}

private:
    void LoadDataSpecific() override;

    const TimeSyncService& _clock;
};

// True while the player has not read the report of fights against their defence. It is not saved.
struct DefenseReportStatus {
    Observable<bool> UnseenOfflineFights;
};
