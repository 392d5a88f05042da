/*
 * Copies a server entry into the observable league data and keeps each replaced value.
 */
#include "league_data.hpp"

#include "backend/wire_records.hpp"

namespace SFL::League {

template <class T> static void changeKeepingOld(Observable<T>& current, T& old, T value) {
    if (current == value) return;
    // Saved before the assignment, so that observers of the new value can already read the old
    // one.
    old = current;
    current = value;
}

void LeagueData::Apply(const std::optional<MilitaryRank>& entry) {
    // The upper limit keeps rank + 1 below from overflowing.
    const bool hasPlace = entry && entry->rank >= -1 && entry->rank < std::numeric_limits<int>::max();
    changeKeepingOld(IsRanked, OldPlayerIsRanked, hasPlace);
    if (!hasPlace) return;
    changeKeepingOld(CurrentPlayerLeague, OldPlayerLeague, entry->league);
    changeKeepingOld(CurrentPlayerRank, OldPlayerRank, entry->rank + 1);
    changeKeepingOld(CurrentPlayerScore, OldPlayerScore, entry->score);
}

}
