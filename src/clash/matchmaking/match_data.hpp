#pragma once
#include "engine/core/routine.hpp"
#include "military/league/league_data.hpp"
#include "military/records/deck_data.hpp"
#include "profile/profile_data.hpp"
#include "shell/texts/localizer.hpp"

namespace SFL::Clashes::Matchmaking {

// Who the player fights, and with which cards. It never changes once it is published.
struct MatchData {
    bool MatchmakingFight = false;  // found by the server; a scripted fight has neither of the two ids
    std::string MatchId, OpponentId;
    Profile::ProfileData OpponentProfileData;
    std::string OpponentPictureKey;
    TextId OpponentIntroduction;  // of a scripted enemy
    League::LeagueData OpponentLeagueData;
    OpponentDeckData OpponentDefenderDeck;
    MilitaryDeckData AttackerDeck;
};
using MatchDataEvent = engine::Event<MatchData>;

enum class MatchResult { UNDETERMINED, WIN, LOSS };

// The report of a fight. It is done once the server has accepted it.
struct MatchReport : engine::Operation {
    double Points = 0;  // by which the player's league score has changed
};
using PendingReport = std::shared_ptr<const MatchReport>;

// Owns the current match, from the search for an opponent to the report of the result.
class IMatchHandler {
public:
    virtual ~IMatchHandler() = default;

    const MatchData* CurrentMatchData() const { return _currentMatchData.get(); }  // none before the first match
    void SetCurrentMatchData(std::shared_ptr<const MatchData> match) {
        _currentMatchData = std::move(match);
        OnMatchChanged();
    }

    virtual void SearchForMatch() = 0;
    virtual void CancelMatch() = 0;
    virtual PendingReport SubmitResult(MatchResult result, bool isReportingAbortedMatch) = 0;
    virtual PendingReport SendMatchReport(MatchResult result, const std::string& winnerId,
                                          const std::string& matchId) = 0;

    engine::Event<> OnFightRequested;  // the last moment to set the kind of the fight
    engine::Event<> OnSearchStarted;
    engine::Event<> OnMatchChanged;  // also when the same match is set again

private:
    std::shared_ptr<const MatchData> _currentMatchData;
};

}
