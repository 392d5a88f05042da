#pragma once
#include "engine/records/date_time.hpp"
#include "foundation/repository.hpp"
#include "military/league/league_data.hpp"

class TimeSyncService;

// The player's battle profile: his experience, his league and his records.
struct MilitaryData {
    static constexpr auto Version = "MilitaryData_v1";

    Observable<double> BattleExperience;  // changed only by the BattleExperienceService
    SFL::League::LeagueData LeagueData;
    Observable<int> AttackerWins, DefenderWins;
    Observable<int> LowestChestStreak;  // wins in a row that gave the lowest chest
    Observable<int> WinsWithoutDamage;
    Observable<double> MostTimeLeftOverAfterWin;                // in seconds
    Observable<engine::DateTime> LastTimeOfflineFightsChecked;  // in UTC

    void RecordTimeLeftOverAfterWin(double seconds) {
        if (seconds > *MostTimeLeftOverAfterWin) MostTimeLeftOverAfterWin = seconds;
    }

    DESCRIBE(MilitaryData, (BattleExperience, LeagueData, AttackerWins, DefenderWins, LowestChestStreak,
                            WinsWithoutDamage, MostTimeLeftOverAfterWin, LastTimeOfflineFightsChecked))
};

// A new player's defence reports begin at the moment in which his profile is made.
class MilitaryDataRepository : public GenericDataRepository<MilitaryData, SaveKey::MilitaryData> {
public:
    MilitaryDataRepository(Repositories& all, const TimeSyncService& clock)
        : GenericDataRepository(all), _clock(clock) {}

private:
    void LoadDataSpecific() override;

    const TimeSyncService& _clock;
};

// Whether a report of fights against the player's defence waits to be read. It is not saved.
struct DefenseReportStatus {
    Observable<bool> UnseenOfflineFights;
};
