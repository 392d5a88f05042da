#include "dummies.hpp"

#include "engine/core/scenes.hpp"
#include "foundation/config/reward_config.hpp"

MilitaryData DummyMilitaryData() {
    MilitaryData data;
    data.LastTimeOfflineFightsChecked = engine::DateTime::UtcNow();
    data.MostTimeLeftOverAfterWin = 12;
    data.LeagueData.CurrentPlayerLeague = 1;
    data.LeagueData.CurrentPlayerRank = 1;
    data.LeagueData.CurrentPlayerScore = 12;
    return data;
}

namespace SFL::Clashes {

void DummyClashNavigationHandler::NavigateToDeckCreation() { _scenes.Load("DeckCreation"); }

void DummyClashNavigationHandler::NavigateToFight() {
    _scenes.Load("TestFight");
    _scenes.Unload("DeckCreation");
}

void DummyClashNavigationHandler::NavigateBack() { _scenes.LoadAlone("FightBase"); }

namespace Matchmaking {

DummyMatchHandler::DummyMatchHandler(AsyncProcessor& processor) : _processor(processor) {
    MatchData match;
    match.MatchId = "Blubb";
    match.OpponentProfileData = {.KingdomLevelData = 10, .PlayerName = "NAME"};
    match.OpponentLeagueData.CurrentPlayerLeague = 1;
    match.OpponentLeagueData.CurrentPlayerRank = 1;
    match.OpponentLeagueData.CurrentPlayerScore = 1;
    SetCurrentMatchData(std::make_shared<const MatchData>(std::move(match)));
}

static engine::Routine acceptNextFrame(std::shared_ptr<MatchReport> report) {
    co_await engine::NextFrame();
    report->IsDone = true;
}

PendingReport DummyMatchHandler::report() {
    const auto report = std::make_shared<MatchReport>();
    _processor.Start(acceptNextFrame(report));
    return report;
}

}

}
