#pragma once
#include "engine/core/container.hpp"
#include "league_data.hpp"

class BackendUser;
class ConfigService;
class MatchBackend;

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::League {

// Asks the server for the player's league, rank and score.
class LeagueService : public engine::Object {
public:
    LeagueService(LeagueData& standing, const ConfigService& config, MatchBackend& matches, const BackendUser& user)
        : _standing(standing), _config(config), _matches(matches), _user(user) {}

    // Calls back in a later frame. The value is empty if the request failed or the server has no entry for the player.
    void GetPlayerLeagueData(engine::DeferredCallback<std::optional<MilitaryRank>> onAnswer);
    void UpdateLeagueData();  // fetches the entry, and stores it in LeagueData

    int GetLeagueThreshold(int league) const;  // the lowest score of the league; -1 for the lowest league

private:
    void apply(const std::optional<MilitaryRank>& entry);

    LeagueData& _standing;
    const ConfigService& _config;
    MatchBackend& _matches;
    const BackendUser& _user;
};

// Fetches the league standing at the start and after every fight.
class LeagueDataUpdater : public engine::Hooks {
public:
    LeagueDataUpdater(LeagueService& leagues, Communication::GlobalFightObserver& fight)
        : _leagues(leagues), _fight(fight) {}

private:
    void Initialize() override;
    void onFightChanged();

    LeagueService& _leagues;
    Communication::GlobalFightObserver& _fight;
    engine::Subscription _fights;
};

}
