#pragma once
#include "engine/core/container.hpp"
#include "military/league/league_data.hpp"

namespace SFL::League {

// Adds up the places that the player has gained or lost since that was last shown. Fights end while the league's tab
// is closed, so the tab cannot watch the standing itself. A first place and a place in a new league are no change.
class RankChangeTracker : public engine::Hooks {
public:
    explicit RankChangeTracker(const LeagueData& standing);

    int TakePlacesGained() { return std::exchange(_placesGained, 0); }  // negative for a fall

private:
    void Tick(float) override { _hasLeagueChanged = false; }
    void onLeagueChanged();
    void onRankChanged();

    const LeagueData& _standing;
    int _placesGained = 0;
    bool _hasLeagueChanged = false;  // in this frame; the place of the same answer follows it
    engine::Subscription _leagues, _ranks;
};

}
