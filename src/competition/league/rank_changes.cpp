/*
 * Sums up the differences between old and new rank, and restarts at 0 when the league changes.
 */
#include "rank_changes.hpp"

namespace SFL::League {

RankChangeTracker::RankChangeTracker(const LeagueData& standing)
    : _standing(standing),
      _leagues(standing.CurrentPlayerLeague.Subscribe({this, &RankChangeTracker::onLeagueChanged})),
      _ranks(standing.CurrentPlayerRank.Subscribe({this, &RankChangeTracker::onRankChanged})) {}

void RankChangeTracker::onLeagueChanged() {
    _hasLeagueChanged = true;
    _placesGained = 0;
}

void RankChangeTracker::onRankChanged() {
    if (std::exchange(_hasLeagueChanged, false) || _standing.OldPlayerRank < 1) return;
    // A smaller number is a better rank: going from 12 to 9 adds 3, and from 9 to 10 takes 1 away.
    _placesGained += _standing.OldPlayerRank - *_standing.CurrentPlayerRank;
}

}
