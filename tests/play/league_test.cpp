#include "game.hpp"
#include "server/database.hpp"

namespace {

// A player with a name, who looks at the leagues.
class ALeaguePlayer : public testing::Test {
protected:
    ALeaguePlayer() {
        play(R"(until Lots shown 30
            until LoadingScreen/Cover gone 30
            tap MenuButton
            tap Drawer/Account
            tap Editor/Done
            tap MenuButton
            tap Drawer/Account
            until LeagueFact/Text text="Copper League"
            key Escape)");
        openLeagues();
        play("until OwnLeaguePanel/Place text~Place");
    }

    void play(const std::string& script) { _game.Play(script); }
    void openLeagues() { play("tap MenuButton\ntap Drawer/League"); }
    server::Database database() { return server::Database(_machine / "data/server/server.sqlite"); }
    void returnWithScore(int score) {
        play("key Escape\nuntil MilitaryScreen gone");
        database().Run("UPDATE players SET score = ? WHERE id IN (SELECT id FROM accounts)", score);
        openLeagues();
    }

    const Scratch _machine;
    Game _game{_machine, {"--data", _machine / "data"}};
};

}

TEST(APlayerWithoutAName, HasNoPlaceInALeague) {
    const Scratch machine;
    Game(machine).Play(R"(until Lots shown 30
        until LoadingScreen/Cover gone 30
        tap MenuButton
        tap Drawer/League
        until Anchor3 text~"Choose a name"
        key Escape
        until MilitaryScreen gone
        tap MenuButton
        tap Military/Entry
        until LeagueNews text="No place yet")");
}

TEST_F(ALeaguePlayer, ClimbsRisesAndFalls) {
    returnWithScore(1270);
    play("until Anchor3/OwnLeaguePanel/Delta text~+");
    returnWithScore(1310);
    play(R"(until LeagueUpPopup/LeagueName text="Silver League"
        until LeagueUpPopup/NewLeague text=1300+
        until LeagueUpPopup/Before text~"Copper League"
        until LeagueUpPopup gone 8
        until Anchor2/OwnLeaguePanel shown
        resize 1280x720
        until OwnPlace/OwnLeaguePanel shown
        resize 540x960
        until LeagueRow[2]/OwnLeaguePanel shown
        until Delta text="" 0)");
    returnWithScore(1290);
    play(R"(until LeagueDownPopup/LeagueName text="Copper League"
        tap LeagueDownPopup
        until LeagueDownPopup gone 1
        tap Gifts
        until Gifts0 text~2800
        until Gifts3/OwnLeague shown)");
}

TEST_F(ALeaguePlayer, ScrollsARankingPastHimselfIntoItsSecondPage) {
    returnWithScore(1299);
    play(R"(tap LeagueRow[0]/Ranking
        until Banner/LeagueName text="Crown League"
        until Banner/Points text=1750+
        key Escape
        tap OwnLeaguePanel/PlayerName
        until Banner/LeagueName text="Copper League"
        until Banner/Threshold gone 0
        until Players/LeagueRankingRow shown
        until LeagueRankingRow/Own shown
        drag Players 0 -100)");
    for (int turn = 0; turn < 60 && !_game.Ask("until Players text~\"110 \" 0.5").starts_with("ok"); ++turn)
        play("wheel -8");
    play("until Players text~\"110 \" 0");
}

TEST_F(ALeaguePlayer, CollectsTheBonusAndTheReportOfADayOnce) {
    play(R"(key Escape
        tap MenuButton
        tap Reports/Entry
        tap NoOfflineFightsPopup
        until NoOfflineFightsPopup gone
        clock 90000
        tap MenuButton
        until Drawer/League/Badge shown
        until Reports/Badge shown
        until Military/Badge text=!
        tap Drawer/League
        until DailyLeagueBonusPopup/Collect shown
        wait 1)");
    EXPECT_THAT(_game.Ask("text DailyLeagueBonusPopup/Header"),
                testing::StartsWith(_game.Ask("text OwnLeaguePanel/Place") + '.'));
    play(R"(key Escape
        key Escape
        tap DailyLeagueBonusPopup/Collect
        until DailyLeagueBonusPopup gone
        until MilitaryLeagueView/ExperienceCounter text=1000
        key Escape
        tap MenuButton
        until Drawer/League/Badge gone
        tap Reports/Entry
        until OfflineFightsPopup/Experience text~+
        key Escape
        until OfflineFightsPopup gone
        clock 59
        wait 2
        tap MenuButton
        until Reports/Badge gone 0
        until Military/Badge gone)");
}
