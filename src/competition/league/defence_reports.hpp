#pragma once
// What other players' attacks on the player's defence have brought.
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"

class BackendUser;
class IBattleExperienceService;
class MatchBackend;
class TimeSyncService;
struct DefenseReportStatus;
struct MatchResultResponse;
struct MilitaryData;

// The report of one period. It is never saved.
struct OfflineFightsWithinTime {
    engine::DateTime StartDate, EndDate;  // in UTC
    int FightsWon = 0;
    int FightsLost = 0;
    double EarnedExperience = 0;
    double EarnedLeaguePoints = 0;  // only shown: the server has counted them already

    engine::TimeSpan DeltaTime() const { return EndDate - StartDate; }
    int FightsTotal() const { return FightsWon + FightsLost; }
};

// Makes the report of a period from the server's matches.
class OfflineFightsService : public engine::Object {
public:
    OfflineFightsService(MatchBackend& matches, const BackendUser& user, const IBattleExperienceService& experience)
        : _matches(matches), _user(user), _experience(experience) {}

    // Answers in a later frame; with none after an error.
    void GetOfflineFights(engine::DateTime startDate, engine::DateTime endDate,
                          engine::DeferredCallback<std::optional<OfflineFightsWithinTime>> onAnswer);

private:
    OfflineFightsWithinTime sumUp(const MatchResultResponse& answer, OfflineFightsWithinTime report) const;

    MatchBackend& _matches;
    const BackendUser& _user;
    const IBattleExperienceService& _experience;
};

// Asks now and then for the fights since the last credited report, and credits each of them once.
class OfflineFightsChecker : public engine::Object, public engine::Hooks {
public:
    static constexpr double SecondsToWaitAfterLastCheck = 60;

    OfflineFightsChecker(OfflineFightsService& fights, MilitaryData& profile, DefenseReportStatus& status,
                         IBattleExperienceService& experience, const TimeSyncService& clock)
        : _fights(fights), _profile(profile), _status(status), _experience(experience), _clock(clock) {}

    const std::optional<OfflineFightsWithinTime>& Unseen() const { return _unseen; }  // has at least one fight
    void Apply(OfflineFightsWithinTime report);

private:
    void Tick(float) override;
    void onAnswer(const std::optional<OfflineFightsWithinTime>& report);
    bool isOutdated(const OfflineFightsWithinTime& report) const;
    void setUnseen(const std::optional<OfflineFightsWithinTime>& report);

    OfflineFightsService& _fights;
    MilitaryData& _profile;
    DefenseReportStatus& _status;
    IBattleExperienceService& _experience;
    const TimeSyncService& _clock;
    std::optional<OfflineFightsWithinTime> _unseen;
    bool _isChecking = false;
    engine::DateTime _checkAllowedDateTime;
};
