#include "league_service.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/text_tools.hpp"

namespace SFL::League {

void LeagueService::GetPlayerLeagueData(engine::DeferredCallback<std::optional<MilitaryRank>> onAnswer) {
    const auto onRanks = [onAnswer](const GetMilitaryRanksResponse& answer) {
        if (answer.ranks.empty()) onAnswer(std::nullopt);
        else onAnswer(answer.ranks.front());
    };
    _matches.GetRank(_user.UserId()).Then(onRanks, [onAnswer](const RequestError&) { onAnswer(std::nullopt); });
}

void LeagueService::UpdateLeagueData() { GetPlayerLeagueData({this, &LeagueService::apply}); }

void LeagueService::apply(const std::optional<MilitaryRank>& entry) {
    if (entry && !Section<LeagueLocalizeConfig>(_config)._leagueNames.contains(entry->league)) {
        engine::LogError(Format("The server names league {0}, which does not exist", entry->league));
        _standing.Apply(std::nullopt);
        return;
    }
    _standing.Apply(entry);
    if (!entry) return;
    engine::LogInfo(Format("UpdateLeagueData Rank | ranked {0} | CurrentPlayerRank {1} | CurrentPlayerScore {2}",
                           *_standing.IsRanked ? "True" : "False", *_standing.CurrentPlayerRank,
                           *_standing.CurrentPlayerScore));
}

int LeagueService::GetLeagueThreshold(int league) const {
    return Section<LeagueLocalizeConfig>(_config).ThresholdOf(league);
}

void LeagueDataUpdater::Initialize() {
    _leagues.UpdateLeagueData();
    _fights = _fight.IsInFight.Subscribe({this, &LeagueDataUpdater::onFightChanged});
}

void LeagueDataUpdater::onFightChanged() {
    if (!*_fight.IsInFight) _leagues.UpdateLeagueData();
}

}
