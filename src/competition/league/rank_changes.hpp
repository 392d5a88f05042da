#pragma once
#include "engine/core/container.hpp"
#include "military/league/league_data.hpp"

namespace SFL::League {

// Adds up the places that the player gains or loses, until they are shown on the league tab. The tab is closed during
// fights, so it would miss the changes. The first rank of all, and the first one in a new league, do not count.
class RankChangeTracker : public engine::Hooks {
public:
    explicit RankChangeTracker(const LeagueData& standing);

    int TakePlacesGained() { return std::exchange(_placesGained, 0); }  // negative if the player has lost places

private:
    void Tick(float) override { _hasLeagueChanged = false; }
    void onLeagueChanged();
    void onRankChanged();

    const LeagueData& _standing;
    int _placesGained = 0;
    bool _hasLeagueChanged = false;  // if true, the next change of the rank is caused by the new league, and is ignored
    engine::Subscription _leagues, _ranks;
};

}
