#include <gmock/gmock.h>

#include <set>

#include "caller.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/player_sections.hpp"
#include "server/database.hpp"

using testing::AllOf;
using testing::Ge;
using testing::Le;

static constexpr double hour = 3'600'000;

struct Rivalry : testing::Test, ServerWithPlayer {
    static std::string defence(const std::string& cards = R"({"Id":"Tank","Level":2})") {
        return R"({"gameData":)" + engine::ToJson(R"({"Deck":[)" + cards + "]}") + '}';
    }
    static Said finish(Caller& caller, const Said& match, const std::string& winner) {
        return caller("PUT /match/finish", R"({"matchID":")" + match["matchID"] + R"(","winnerID":")" + winner + "\"}");
    }
    Said rankOf(const std::string& id) { return player("GET /user/getMatchRank?userID=" + id).Each("ranks").at(0); }
    std::vector<Said> league(int number, int skip = 0, int limit = 1000) {
        return player("GET /ranking/getMatchRanks?league=" + std::to_string(number) + "&skip=" + std::to_string(skip) +
                      "&limit=" + std::to_string(limit))
            .Each("ranks");
    }
    std::vector<Said> results(const std::string& since) {
        return player("GET /match/results?skip=0&limit=1000&fromTime=" + since + ",0&toTime=" + Now()).Each("matches");
    }
    Said season() { return player("GET /ranking/getCurrentSeason").Each("seasons").at(0); }
    Said donate(const std::string& season, int amount) {
        return player("POST /user/addSeasonScore",
                      R"({"seasonID":)" + season + R"(,"score":)" + std::to_string(amount) + '}');
    }

    const Config config = TestConfig(Balance::Shipped).Numbers;
};

TEST_F(Rivalry, HasAClockThatMovesForGood) {
    const auto lead = [&] { return std::stod(Now()) - engine::DateTime::UtcNow().ToUnixMilliseconds(); };
    EXPECT_NEAR(lead(), 0, 5000);
    PassHours(3);
    options.IsClockMovable = true;
    Restart();
    EXPECT_NEAR(lead(), 3 * hour, 5000);
    player("POST /clock?seconds=3600");
    for (const std::string seconds : {"-1", "1e300", "nan"})
        EXPECT_EQ(player("POST /clock?seconds=" + seconds).Status, 400);
    EXPECT_NEAR(lead(), 4 * hour, 5000);
}

TEST_F(Rivalry, CountsARequestThatComesAgainOnlyOnceForEachPlayer) {
    Caller other = NewPlayer();
    const std::string now = season()["seasonID"];
    const auto given = [&](Caller& caller) { return caller("GET /user/getSeasonRank?seasonID=" + now)["rank/score"]; };
    const std::string gift = R"({"seasonID":)" + now + R"(,"score":5})";
    for (Caller* caller : {&player, &other}) caller->Headers = {{"Idempotency-Key", "gift 1"}};
    EXPECT_EQ(player("POST /user/addSeasonScore", R"({"seasonID":99,"score":5})").Status, 400);
    for (int time = 0; time < 3; ++time) {
        EXPECT_EQ(player("POST /user/addSeasonScore", gift)["success"], "true");
        EXPECT_EQ(other("POST /user/addSeasonScore", gift)["success"], "true");
        if (time == 1) Restart();
    }
    EXPECT_EQ(given(player) + given(other), "55");
    player.Headers = {{"Idempotency-Key", "gift 2"}};
    player("POST /user/addSeasonScore", gift);
    EXPECT_EQ(given(player), "10");
}

TEST_F(Rivalry, RanksEverybodyAlikeInListsAndAlone) {
    EXPECT_EQ(rankOf(player.Id)["league"] + ' ' + rankOf(player.Id)["score"], "3 1200");
    const LeagueLocalizeConfig& leagues = config.leagueLocalizeConfig;
    std::set<std::string> names;
    for (int number = 0; number < 4; ++number) {
        const std::vector<Said> ranks = league(number);
        ASSERT_GT(ranks.size(), 10);
        double above = number == 0 ? 100'000 : leagues.ThresholdOf(number - 1) - 1;
        for (int place = 0; const Said& each : ranks) {
            EXPECT_EQ(each.Number("rank"), place++);
            EXPECT_THAT(each.Number("score"), AllOf(Ge(leagues.ThresholdOf(number)), Le(above)));
            EXPECT_EQ(rankOf(each["chatRoom"]).Text, each.Text);
            EXPECT_TRUE(names.insert(each["userName"]).second);
            above = each.Number("score");
        }
        EXPECT_EQ(league(number, 7, 2).at(1).Text, ranks[8].Text);
        EXPECT_TRUE(league(number, int(ranks.size())).empty());
    }
}

TEST_F(Rivalry, RanksPlayersFromTheirFirstLevelsOnButNoAccountsThatWereLeftAtOnce) {
    const auto listed = [&] { return league(3).size(); };
    const std::size_t before = listed();
    const std::pair<const char*, std::string> cases[] = {
        {"POST /user/update", R"({"name":"","imageURL":"","level":1})"},
        {"POST /user/update", R"({"name":"","imageURL":"","level":2})"},
        {"POST /user/update", R"({"name":"Ann"})"},
        {"PUT /user/updateGameData", defence()},
    };
    for (const auto& [call, body] : cases) {
        const std::size_t others = listed();
        NewPlayer()(call, body);
        EXPECT_EQ(listed(), others + (&call != &cases[0].first)) << body;
    }
    for (const Said& each : league(3)) EXPECT_EQ(rankOf(each["chatRoom"]).Text, each.Text);
    EXPECT_EQ(listed(), before + 3);
}

TEST_F(Rivalry, HasOnlyRivalsThatTheGameCanShow) {
    const auto portraits = Said{200, engine::Files(options.DesignFolder).Read("settings/portraits.json")}.Each(
        "PortraitDatabase/Portraits");
    server.emplace(options);  // on another port, where the pictures must be found, too
    player.Address = server->Address();
    for (int number = 0; number < 4; ++number) {
        for (const Said& rival : league(number)) {
            if (rival["chatRoom"] == player.Id) continue;
            const auto deck =
                Said{200, player("GET /user/getGameData?userID=" + rival["chatRoom"])["gameData"]}.Each("Deck");
            EXPECT_EQ(deck.size(), 8);
            for (const Said& card : deck) {
                EXPECT_TRUE(config.unitLevelDataConfig._unitLevelData.Find(card["Id"])) << card["Id"];
                EXPECT_THAT(card.Number("Level"), AllOf(Ge(0), Le(8)));
            }
            const std::string picture = rival["imageURL"];
            if (picture.starts_with('/'))
                EXPECT_EQ(Caller(server->Address() + picture)("GET ").Text.substr(1, 3), "PNG");
            else
                EXPECT_EQ(std::ranges::count(portraits, picture, [](const Said& each) { return each["Id"]; }), 1)
                    << picture;
        }
    }
}

TEST_F(Rivalry, LeavesTheNamesOnTheWheelsToPlayersAlsoOnAnOlderServer) {
    const std::string wheels = "account.wheel.names.4;account.wheel.surnames.4";
    server.reset();
    server::Database data(options.DataFolder / "server.sqlite");
    data.Run("UPDATE players SET name = ? WHERE id = 'rival7'", wheels);
    data.Run(
        "INSERT INTO messages (room, time, sender, name, picture, text) VALUES ('sfl', 5, 'rival7', 'Former Name', '', "
        "'1')");
    player.Address = server.emplace(options).Address();

    std::set<std::string> taken{wheels};
    for (const char* language : {"en", "de"}) {
        const Said texts{200, engine::Files(options.DesignFolder / "texts" / language).Read("account.json")};
        const auto text = [&](const char* wheel, int place) {
            return texts["account.wheel." + std::string(wheel) + '.' + std::to_string(place)];
        };
        for (int first = 1; first <= 9; ++first)
            for (int last = 1; last <= 9; ++last) taken.insert(text("names", first) + ' ' + text("surnames", last));
    }
    for (int number = 0; number < 4; ++number)
        for (const Said& rival : league(number)) EXPECT_FALSE(taken.contains(rival["userName"])) << rival["userName"];
    EXPECT_EQ(player("GET /chat/getChatMessages?count=1&room=sfl&timestamp=5")["messages/0/user/userName"],
              *data.First<std::string>("SELECT name FROM players WHERE id = 'rival7'"));
}

TEST_F(Rivalry, MovesPointsOnceForEachMatchAndOnlyForItsChallenger) {
    const Said match = player("GET /match/find");
    Caller other = NewPlayer();
    EXPECT_EQ(finish(other, match, other.Id).Number("match/scoreWinner"), 0);

    const Said won = finish(player, match, player.Id);
    EXPECT_THAT(won.Number("match/scoreWinner"), AllOf(Ge(25), Le(35)));
    EXPECT_EQ(finish(player, match, match["opponent/userID"])["match/winner/userID"], player.Id);
    const double score = rankOf(player.Id).Number("score");
    EXPECT_EQ(score, 1200 + won.Number("match/scoreWinner"));

    const Said cancelled = player("GET /match/find");
    player("DELETE /match/cancel?matchID=" + cancelled["matchID"]);
    EXPECT_EQ(finish(player, cancelled, player.Id)["success"], "true");
    const double loss = finish(player, player("GET /match/find"), "the other").Number("match/scoreLoser");
    EXPECT_LT(loss, 0);
    EXPECT_EQ(rankOf(player.Id).Number("score"), score + loss);
    EXPECT_EQ(results("0").size(), 2);
}

TEST_F(Rivalry, ListsOnlyMatchesThatTheServerHasOpened) {
    Caller other = NewPlayer();
    const auto tell = [&](const std::string& opponent) {
        return player("POST /matchManagement", R"({"winner":")" + opponent + R"(","opponentId":")" + opponent +
                                                   R"(","challengerId":")" + player.Id + "\"}")
            .Status;
    };
    EXPECT_EQ(tell(other.Id), 400);
    const std::string opponent = player("GET /matchFinding/findOpponent")["opponentId"];
    EXPECT_EQ(tell(other.Id), 400);
    EXPECT_EQ(tell(opponent), 200);
    EXPECT_EQ(tell(opponent), 400);
    EXPECT_EQ(player("GET /matchManagement").Each("matchInfos").size(), 1);
    EXPECT_EQ(other("GET /matchManagement").Each("matchInfos").size(), 0);
    EXPECT_EQ(rankOf(player.Id)["score"], "1200");
    for (int i = 0; i < 200; ++i) player("GET /match/find");
    EXPECT_EQ(player("GET /match/find").Status, 429);
}

TEST_F(Rivalry, LetsAWinnerClimbAgainstChangingOpponents) {
    std::string last;
    for (int i = 0; i < 25; ++i) {
        const Said match = player("GET /match/find");
        EXPECT_NE(std::exchange(last, match["opponent/userID"]), match["opponent/userID"]);
        EXPECT_NEAR(match.Number("opponent/score"), match.Number("challenger/score"), 300);
        finish(player, match, player.Id);
    }
    EXPECT_EQ(rankOf(player.Id)["league"], "0");
}

TEST_F(Rivalry, LetsFriendsWhoFightEachOtherRiseOnlySoFar) {
    const std::string other = NewPlayer().Id;
    server::Database data(options.DataFolder / "server.sqlite");
    const struct {
        std::string Opponent;
        int ScoreOfBoth;
        bool HasWon;
        int Gain, Loss;
    } cases[] = {
        {other, 1200, true, 30, -6},   {other, 2050, true, 30, -6}, {other, 2450, true, 5, -1},
        {other, 2450, false, 11, -55}, {other, 2700, true, 1, -1},  {"rival0", 2450, true, 30, -6},
    };
    for (const auto& [opponent, score, hasWon, gain, loss] : cases) {
        data.Run("UPDATE players SET score = ? WHERE id IN (?, ?)", score, player.Id, opponent);
        data.Run("REPLACE INTO matches (id, challenger, opponent) VALUES ('fight', ?, ?)", player.Id, opponent);
        const Said fight = finish(player, {200, R"({"matchID":"fight"})"}, hasWon ? player.Id : opponent);
        EXPECT_EQ(fight.Number("match/scoreWinner"), gain) << opponent << ' ' << score;
        EXPECT_EQ(fight.Number("match/scoreLoser"), loss) << opponent << ' ' << score;
    }
}

TEST_F(Rivalry, LetsPeopleMeetInEveryThirdSearchIfTheyAreNearInPoints) {
    Caller other = NewPlayer();
    other("PUT /user/updateGameData", defence());
    server::Database data(options.DataFolder / "server.sqlite");
    const std::pair<int, testing::Matcher<int>> cases[] = {{1400, AllOf(Ge(20), Le(45))}, {1800, 0}};
    for (const auto& [score, times] : cases) {
        data.Run("UPDATE players SET score = ? WHERE id = ?", score, other.Id);
        int meetings = 0;
        bool wasOther = false;
        for (int i = 0; i < 90; ++i) {
            const bool isOther = player("GET /match/find")["opponent/userID"] == other.Id;
            EXPECT_FALSE(isOther && wasOther);
            wasOther = isOther;
            meetings += isOther;
        }
        EXPECT_THAT(meetings, times) << score;
        PassHours(1);
    }
}

TEST_F(Rivalry, AttacksOnlyThoseWhoHaveADefenceAndAreAway) {
    std::string many = R"({"Id":"Tank","Level":1})";
    for (int i = 0; i < 8; ++i) many += R"(,{"Id":"Tank","Level":1})";
    for (const std::string& broken :
         {std::string(), std::string(R"({"Id":"Tank","Level":-1})"), std::string(R"({"Id":"Tank","Level":11})"),
          std::string(R"({"Id":"Dragon","Level":1})"), std::string(R"({"Level":1})"), std::string("7"), many})
        EXPECT_EQ(player("PUT /user/updateGameData", defence(broken)).Status, 400) << broken;
    PassHours(24);
    EXPECT_TRUE(results("0").empty());

    player("PUT /user/updateGameData", defence());
    for (int i = 0; i < 36; ++i) {
        player("POST /savegame", SaveOf("1"));
        PassHours(1. / 6);
    }
    EXPECT_TRUE(results("0").empty());

    const std::string left = Now();
    PassHours(24);
    Restart();
    double points = 0;
    for (const Said& match : results(left)) {
        EXPECT_EQ(match["opponent/userID"], player.Id);
        points += match.Number(match["winner/userID"] == player.Id ? "scoreWinner" : "scoreLoser");
    }
    EXPECT_THAT(results(left).size(), AllOf(Ge(4), Le(5)));
    EXPECT_EQ(rankOf(player.Id).Number("score"), 1200 + points);
    EXPECT_TRUE(results(Now()).empty());

    PassHours(24 * 6);
    EXPECT_THAT(results(left).size(), AllOf(Ge(13), Le(15))) << "of the first three days";
}

TEST_F(Rivalry, EndsASeasonAndKeepsItsDonors) {
    const Said first = season();
    const std::string id = first["seasonID"];
    const auto donors = [&](const std::string& season) {
        return player("GET /ranking/getSeasonRanks?from=0&count=1000&seasonID=" + season).Each("ranks");
    };
    EXPECT_GT(player("GET /ranking/getSeason?seasonID=0").Number("seasons/0/seasonScore"), 2000);
    EXPECT_EQ(player("GET /user/getSeasonRank?seasonID=" + id).Number("rank/rank"), donors(id).size());

    EXPECT_EQ(donate(id, -5).Status, 400);
    donate(id, 600);
    donate(id, 400);
    EXPECT_GE(season().Number("seasonScore"), first.Number("seasonScore") + 1000);

    PassHours((first.Number("seasonEnd") - std::stod(Now())) / hour + 0.01);
    EXPECT_EQ(season().Number("seasonID"), first.Number("seasonID") + 1);
    EXPECT_EQ(season()["seasonStart"], first["seasonEnd"]);
    EXPECT_EQ(donate(id, 5).Status, 400);
    const Said own = player("GET /user/getSeasonRank?seasonID=" + id);
    EXPECT_EQ(own["rank/score"] + ' ' + own["rank/rank"], "1000 0");
    EXPECT_EQ(donors(id).at(0).Text, engine::ToJson(own.At("rank")));

    PassHours(24 * 3650);
    player.Become(player.LogIn());
    EXPECT_THAT(std::stod(Now()), AllOf(Ge(season().Number("seasonStart")), Le(season().Number("seasonEnd"))));
}

TEST_F(Rivalry, RanksEqualDonorsInTheOrderInWhichTheyReachedTheirAmount) {
    const std::string id = season()["seasonID"];
    std::vector<Caller> donors;
    for (int i = 0; i < 5; ++i) donors.push_back(NewPlayer());
    const auto give = [&](Caller& donor, int amount) {
        donor("POST /user/addSeasonScore", R"({"seasonID":)" + id + R"(,"score":)" + std::to_string(amount) + '}');
    };
    give(donors[4], 999);
    for (Caller& donor : donors) give(donor, &donor == &donors[4] ? 1 : 1000);
    const auto ranks = player("GET /ranking/getSeasonRanks?from=0&count=5&seasonID=" + id).Each("ranks");
    for (int place = 0; place < 5; ++place) {
        const Said own = donors[place]("GET /user/getSeasonRank?seasonID=" + id);
        EXPECT_EQ(own.Number("rank/rank"), place);
        EXPECT_EQ(ranks[place].Text, engine::ToJson(own.At("rank")));
    }
}

TEST_F(Rivalry, HasSeasonsOfEveryZealInWhichAFewGiftsCount) {
    EXPECT_GT(league(3).size(), 100) << "a ranking's second page";
    const Said grades{200, season()["reward"]};
    std::set<int> reached;
    double sumOfFiftieth = 0;
    constexpr int seasons = 7;
    for (int id = 0; id < seasons; ++id) {
        const std::string query = "?seasonID=" + std::to_string(id);
        const double total = player("GET /ranking/getSeason" + query).Number("seasons/0/seasonScore");
        const auto isReached = [&](const Said& grade) { return grade.Number("_currencyForCompletion") <= total; };
        reached.insert(int(std::ranges::count_if(grades.Each("_grades"), isReached)) - 1);
        sumOfFiftieth += player("GET /ranking/getSeasonRanks" + query + "&from=49&count=1").Number("ranks/0/score");
        PassHours(5 * 24);
        player.Become(player.LogIn());
        season();
    }
    EXPECT_EQ(*reached.begin(), 4);
    EXPECT_GE(*reached.rbegin(), 9);
    EXPECT_GE(reached.size(), 4);
    EXPECT_NEAR(sumOfFiftieth / seasons, 27, 6);
}

TEST_F(Rivalry, DonatesToASeasonUntilItsEndHoweverLongThePlayerIsAway) {
    for (const double days : {4., 9., 400.}) {
        ServerWithPlayer world;  // its second season has run for two of its five days
        const auto total = [&] {
            return world.player("GET /ranking/getSeason?seasonID=1").Number("seasons/0/seasonScore");
        };
        const double before = total();
        world.PassHours(24 * days);
        world.player.Become(world.player.LogIn());
        EXPECT_NEAR(total() / before, 2.5, 0.5) << days;
    }
}

TEST_F(Rivalry, GoesOnAfterItsClockWasAYearAhead) {
    const Said first = season();
    PassHours(24 * 365);
    player.Become(player.LogIn());
    EXPECT_EQ(donate(season()["seasonID"], 5).Status, 200);
    server.reset();
    server::Database(scratch / "data/server.sqlite").Keep("clock lead", 24 * 30 * hour);
    server.emplace(options);
    player.Address = server->Address();
    player.Become(player.LogIn());
    EXPECT_EQ(season().Number("seasonID"), first.Number("seasonID") + 1);
    EXPECT_LE(season().Number("seasonStart"), std::stod(Now()));
    const double total = season().Number("seasonScore");
    PassHours(24);
    EXPECT_GT(season().Number("seasonScore"), total) << "the rivals donate again";
}

TEST_F(Rivalry, HasTheSeasonsThatAnAdministratorPlans) {
    server->Appoint(player.Id);
    const double now = std::stod(Now());
    const auto plan = [&](const std::string& how, int id, double begins, double ends,
                          const std::string& reward = "{}") {
        return player("PUT /ranking/" + how, R"({"seasonID":)" + std::to_string(id) + R"(,"seasonStart":)" +
                                                 std::to_string(now + begins * hour) + R"(,"seasonEnd":)" +
                                                 std::to_string(now + ends * hour) + R"(,"reward":")" + reward + "\"}")
            .Status;
    };
    EXPECT_EQ(plan("addSeason", 3, 2, 3), 400);
    EXPECT_EQ(plan("addSeason", 2, 3, 2), 400);
    EXPECT_EQ(plan("addSeason", 2, 2, 4, "{"), 400);
    EXPECT_EQ(plan("addSeason", 2, 2, 4), 200);
    EXPECT_EQ(plan("updateSeason", 1, -5, 0.5), 200);
    std::string seen;
    for (int i = 0; i < 3; ++i, PassHours(1.5)) seen += season()["seasonID"];
    EXPECT_EQ(seen + season()["seasonID"], "1123");
    EXPECT_EQ(player("GET /ranking/getAllSeasons?seasonStart=" + std::to_string(now)).Each("seasons").size(), 2);

    EXPECT_EQ(plan("updateSeason", 5, 10, 12), 400);
    EXPECT_EQ(plan("updateSeason", 4, 12, 10), 400);
    EXPECT_EQ(plan("updateSeason", 4, 4, 12), 200);  // the next free id adds a season
    EXPECT_EQ(season()["seasonID"], "4");
}
