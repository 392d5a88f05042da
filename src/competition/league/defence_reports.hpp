#pragma once
// Reports about fights in which other players have attacked the player's defence.
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"

class BackendUser;
class IBattleExperienceService;
class MatchBackend;
class TimeSyncService;
struct DefenseReportStatus;
struct MatchResultResponse;
struct MilitaryData;

// The results of such fights within a period. It is not saved.
struct OfflineFightsWithinTime {
    engine::DateTime StartDate, EndDate;  // in UTC
    int FightsWon = 0;
    int FightsLost = 0;
    double EarnedExperience = 0;
    double EarnedLeaguePoints = 0;  // only for display, because the server has already added them

    engine::TimeSpan DeltaTime() const { return EndDate - StartDate; }
    int FightsTotal() const { return FightsWon + FightsLost; }
};

// Asks the server for the fights of a period, and adds up their results.
class OfflineFightsService : public engine::Object {
public:
    OfflineFightsService(MatchBackend& matches, const BackendUser& user, const IBattleExperienceService& experience)
        : _matches(matches), _user(user), _experience(experience) {}

    // Calls back in a later frame. The value is empty if the request failed.
    void GetOfflineFights(engine::DateTime startDate, engine::DateTime endDate,
                          engine::DeferredCallback<std::optional<OfflineFightsWithinTime>> onAnswer);

private:
    OfflineFightsWithinTime sumUp(const MatchResultResponse& answer, OfflineFightsWithinTime report) const;

    MatchBackend& _matches;
    const BackendUser& _user;
    const IBattleExperienceService& _experience;
};

// Regularly asks for the fights since the last credited report, and credits each fight once.
class OfflineFightsChecker : public engine::Object, public engine::Hooks {
public:
    static constexpr double SecondsToWaitAfterLastCheck = 60;

    OfflineFightsChecker(OfflineFightsService& fights, MilitaryData& profile, DefenseReportStatus& status,
                         IBattleExperienceService& experience, const TimeSyncService& clock)
        : _fights(fights), _profile(profile), _status(status), _experience(experience), _clock(clock) {}

    const std::optional<OfflineFightsWithinTime>& Unseen() const { return _unseen; }  // empty if there was no fight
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
