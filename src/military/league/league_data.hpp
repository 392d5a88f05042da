#pragma once
#include <optional>

#include "engine/core/describe.hpp"
#include "foundation/observable.hpp"

struct MilitaryRank;

namespace SFL::League {

// A player's standing as the server last told it, and each value before its last change. League 0 is the highest.
struct LeagueData {
    static constexpr auto Version = "LeagueData_v1";

    // Change them through Apply, which keeps the previous values.
    Observable<int> CurrentPlayerLeague = 3;
    Observable<int> CurrentPlayerRank = 0;  // from 1; 0 before the first answer
    Observable<int> CurrentPlayerScore = 1200;
    Observable<bool> IsRanked = false;

    int OldPlayerRank = 0;
    int OldPlayerLeague = 0;
    int OldPlayerScore = 0;
    bool OldPlayerIsRanked = false;

    // Notifies in this order: ranked, league, rank, score. Without an entry the player is only marked as not ranked.
    void Apply(const std::optional<MilitaryRank>& entry);

    DESCRIBE(LeagueData, (CurrentPlayerLeague, CurrentPlayerRank, CurrentPlayerScore, IsRanked, OldPlayerRank,
                          OldPlayerLeague, OldPlayerScore, OldPlayerIsRanked))
};

}
