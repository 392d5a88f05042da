#pragma once
#include "engine/core/container.hpp"
#include "league_data.hpp"

class BackendUser;
class ConfigService;
class MatchBackend;

namespace SFL::League {

// Asks the server where the player stands.
class LeagueService : public engine::Object {
public:
    LeagueService(LeagueData& standing, const ConfigService& config, MatchBackend& matches, const BackendUser& user)
        : _standing(standing), _config(config), _matches(matches), _user(user) {}

    // Answers in a later frame; with none after an error or an empty list.
    void GetPlayerLeagueData(engine::DeferredCallback<std::optional<MilitaryRank>> onAnswer);
    void UpdateLeagueData();  // fetches the entry and writes it into the standing

    int GetLeagueThreshold(int league) const;  // the score that it takes; -1 for the lowest league

private:
    void apply(const std::optional<MilitaryRank>& entry);

    LeagueData& _standing;
    const ConfigService& _config;
    MatchBackend& _matches;
    const BackendUser& _user;
};

}
