#pragma once
#include "engine/core/routine.hpp"
#include "foundation/config/kinds.hpp"
#include "military/league/league_data.hpp"
#include "military/records/deck_data.hpp"
#include "profile/profile_data.hpp"
#include "shell/texts/localizer.hpp"

namespace SFL::Clashes::Matchmaking {

// The opponent and the decks of a match. After SetCurrentMatchData it does not change any more.
struct MatchData {
    // True if the server has found the opponent; MatchId and OpponentId are empty for a scripted fight.
    bool MatchmakingFight = false;
    std::string MatchId, OpponentId;
    Profile::ProfileData OpponentProfileData;
    std::string OpponentPictureKey;
    TextId OpponentIntroduction;  // only for scripted enemies
    League::LeagueData OpponentLeagueData;
    OpponentDeckData OpponentDefenderDeck;
    MilitaryDeckData AttackerDeck;
};
using MatchDataEvent = engine::Event<MatchData>;

enum class MatchResult { UNDETERMINED, WIN, LOSS };

// The report of a fight to the server. IsDone is true when the server has accepted it.
struct MatchReport : engine::Operation {
    double Points = 0;  // the change of the player's league score
};
using PendingReport = std::shared_ptr<const MatchReport>;

// Manages the current match: searches for an opponent, and reports the result at the end.
class IMatchHandler {
public:
    virtual ~IMatchHandler() = default;

    const MatchData* CurrentMatchData() const { return _currentMatchData.get(); }  // null before the first match
    void SetCurrentMatchData(std::shared_ptr<const MatchData> match) {
        _currentMatchData = std::move(match);
        OnMatchChanged();
    }

    virtual void SearchForMatch(RiggedFightType kind) = 0;  // Unset: a fight against another player
    virtual void CancelMatch() = 0;
    virtual void HurrySearch() {}  // asks for an opponent at once, without the usual pause
    virtual PendingReport SubmitResult(MatchResult result, bool isReportingAbortedMatch) = 0;
    virtual PendingReport SendMatchReport(MatchResult result, const std::string& winnerId,
                                          const std::string& matchId) = 0;

    engine::Event<RiggedFightType&> OnFightRequested;  // a listener may start another kind of fight instead
    engine::Event<> OnSearchStarted;
    engine::Event<> OnMatchChanged;  // also raised if the same match is set again

private:
    std::shared_ptr<const MatchData> _currentMatchData;
};

}
