#include <gmock/gmock.h>

#include "battle/bridge/fight_observer.hpp"
#include "journal.hpp"
#include "military/league/league_service.hpp"
#include "test_military.hpp"

using namespace SFL::League;

namespace {

void fetch(TestMilitary& game, const ScriptedHttp::Reply& reply) {
    game.Settle();
    game.Server.Replies["GET /user/getMatchRank"] = {reply};
    game.Get<LeagueService>().UpdateLeagueData();
    game.Settle();
}

ScriptedHttp::Reply entry(const std::string& members) { return {R"({"success":true,"ranks":[{)" + members + "}]}"}; }

}

TEST(LeagueStanding, AFetchTellsWhatChangedInOrderAndKeepsThePreviousValues) {
    TestMilitary game;
    LeagueData& standing = game.Get<LeagueData>();
    Journal changes;
    standing.CurrentPlayerScore.addObserver([&] { changes.Write("score"); });
    standing.CurrentPlayerRank.addObserver([&] { changes.Write("rank"); });
    standing.CurrentPlayerLeague.addObserver([&] { changes.Write("league"); });
    standing.IsRanked.addObserver([&] { changes.Write("ranked"); });

    fetch(game, entry(R"("league":2,"rank":39,"score":1490)"));
    EXPECT_EQ(changes.Read(), "ranked league rank score");
    fetch(game, entry(R"("league":1,"rank":6,"score":1490)"));
    EXPECT_EQ(changes.Read(), "league rank");

    TestMilitary later({.Saved = game.Save()});
    const LeagueData& loaded = later.Get<LeagueData>();
    EXPECT_THAT((std::vector{*loaded.CurrentPlayerLeague, *loaded.CurrentPlayerRank, *loaded.CurrentPlayerScore,
                             loaded.OldPlayerLeague, loaded.OldPlayerRank, loaded.OldPlayerScore}),
                testing::ElementsAre(1, 7, 1490, 2, 40, 1200));
}

TEST(LeagueStanding, WithoutAnEntryThePlayerIsNotRankedAndKeepsTheRank) {
    TestMilitary game;
    const LeagueData& standing = game.Get<LeagueData>();
    const ScriptedHttp::Reply failures[] = {{R"({"success":true,"ranks":[]})"},   {R"({"success":true})"},
                                            {R"({"success":true,"ranks":null})"}, {"", 500},
                                            entry(R"("league":4,"rank":9)"),      entry(R"("league":-1,"rank":9)")};
    for (const auto& failure : failures) {
        fetch(game, entry(R"("league":2,"rank":0,"score":1300)"));
        ASSERT_TRUE(*standing.IsRanked);
        fetch(game, failure);
        EXPECT_FALSE(*standing.IsRanked) << failure.Body;
        EXPECT_EQ(*standing.CurrentPlayerRank, 1);
    }
}

TEST(LeagueStanding, IsFetchedAtTheStartAndWhenAFightCloses) {
    TestMilitary game;
    Observable<bool>& isInFight = game.Get<SFL::Communication::GlobalFightObserver>().IsInFight;
    const auto hasFetched = [&] {
        game.Settle();
        return game.Server.Asked().find("GET /user/getMatchRank") != std::string::npos;
    };
    EXPECT_TRUE(hasFetched());
    isInFight = true;
    EXPECT_FALSE(hasFetched());
    isInFight = false;
    EXPECT_TRUE(hasFetched());
}
