#pragma once
#include <optional>

#include "engine/core/describe.hpp"
#include "foundation/observable.hpp"

struct MilitaryRank;

namespace SFL::League {

// The player's league, rank and score from the server's latest answer, and the value that each had before. League 0 is
// the highest.
struct LeagueData {
    static constexpr auto Version = "LeagueData_v1";

    // Only change the following values through Apply, which keeps the previous ones.
    Observable<int> CurrentPlayerLeague = 3;
    Observable<int> CurrentPlayerRank = 0;  // starts at 1; 0 before the first answer
    Observable<int> CurrentPlayerScore = 1200;
    Observable<bool> IsRanked = false;

    int OldPlayerRank = 0;
    int OldPlayerLeague = 0;
    int OldPlayerScore = 0;
    bool OldPlayerIsRanked = false;

    // Notifies the observers of IsRanked, league, rank and score, in this order. Without an entry it only sets IsRanked
    // to false.
    void Apply(const std::optional<MilitaryRank>& entry);

    DESCRIBE(LeagueData, (CurrentPlayerLeague, CurrentPlayerRank, CurrentPlayerScore, IsRanked, OldPlayerRank,
                          OldPlayerLeague, OldPlayerScore, OldPlayerIsRanked))
};

}
