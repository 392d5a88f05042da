#include "server/database.hpp"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include "caller.hpp"

using testing::HasSubstr;

struct TheDatabase : testing::Test {
    TheDatabase() { run(engine::ReadFile("tests/frozen/server.sql")); }

    void run(const std::string& sql) {
        sqlite3* data = nullptr;
        sqlite3_open(file.c_str(), &data);
        EXPECT_EQ(sqlite3_exec(data, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(data);
        sqlite3_close(data);
    }
    static std::vector<server::Sql> withChanges(std::initializer_list<server::Sql> more) {
        std::vector<server::Sql> changes(server::Database::TableChanges.begin(), server::Database::TableChanges.end());
        changes.insert(changes.end(), more);
        return changes;
    }

    const Scratch scratch;
    const std::filesystem::path file = engine::Files(scratch / "data").PathOf("server.sqlite");
};

// With columns that this version does not know, all that it asks for must still be where it belongs.
TEST_F(TheDatabase, OfAnEarlierVersionIsPlayedOnAlsoWithAColumnMoreInEachTable) {
    std::string columns;
    for (const std::string& table :
         server::Database(file).All<std::string>("SELECT name FROM sqlite_master WHERE type = 'table'"))
        columns += "ALTER TABLE " + table + " ADD COLUMN another TEXT DEFAULT 'x';";
    for (const std::string& difference :
         {std::string("PRAGMA user_version = 0"), std::string("PRAGMA user_version = 22"), columns}) {
        SCOPED_TRACE(difference.substr(0, 30));
        std::filesystem::remove(file);
        run(engine::ReadFile("tests/frozen/server.sql") + difference);
        const server::Options options{scratch / "data", scratch / "keys", "design"};
        const server::LocalServer server(options);
        Caller player(server.Address());
        player.Id = "ann";
        player.Pin = "123456789";
        player.Become(player.LogIn());
        EXPECT_EQ(player("GET /savegame?key=LocalData")["saveGame/Gold"], "7");
        EXPECT_EQ(player("POST /savegame", SaveOf("8")).Status, 200);

        const Said match = player("GET /match/find");
        player("PUT /match/finish", R"({"matchID":")" + match["matchID"] + R"(","winnerID":"ann"})");
        EXPECT_GT(player("GET /user/getMatchRank?userID=ann").Number("ranks/0/score"), 1250);

        const std::string season = player("GET /ranking/getCurrentSeason")["seasons/0/seasonID"];
        player("POST /user/addSeasonScore", R"({"seasonID":)" + season + R"(,"score":5})");
        EXPECT_EQ(player("GET /user/getSeasonRank?seasonID=" + season).Number("rank/score"), 35);
        EXPECT_THAT(player("GET /chat/getChatMessages?room=sfl&count=1000&timestamp=1798540000000").Text,
                    HasSubstr(R"("userName":"Ann")"));
    }
}

TEST_F(TheDatabase, GetsEachChangeOnceAndAllOrNone) {
    const auto version = [&] { return *server::Database(file, 0, withChanges({})).First<int>("PRAGMA user_version"); };
    const int before = version();
    const auto added = [](server::Database& data) { return data.First<std::string>("SELECT ofThisTest FROM players"); };
    constexpr server::Sql newColumn = "ALTER TABLE players ADD COLUMN ofThisTest TEXT DEFAULT 'Onward'";
    EXPECT_THROW(server::Database(file, 0, withChanges({newColumn, "ALTER TABLE nothing ADD COLUMN ofThisTest"})),
                 server::DataError);
    EXPECT_EQ(version(), before);

    const std::vector<server::Sql> changes =
        withChanges({newColumn, "CREATE TABLE replacement (id TEXT PRIMARY KEY, name TEXT, ofThisTest TEXT)",
                     "INSERT INTO replacement (id, name, ofThisTest) SELECT id, name, ofThisTest FROM players",
                     "DROP TABLE players", "ALTER TABLE replacement RENAME TO players"});
    for (int start = 0; start < 2; ++start) {
        server::Database data(file, 0, changes);
        EXPECT_EQ(added(data), "Onward");
        EXPECT_EQ(data.All<std::string>("SELECT json FROM saves JOIN accounts ON id = account JOIN players USING (id)")
                      .size(),
                  1);
    }
}

// Friends play on when the owner of their server has updated the game, but not restarted the server yet.
TEST_F(TheDatabase, OfANewerVersionIsStillSavedToByARunningServerButRefusedByOneThatStarts) {
    const server::LocalServer running({scratch / "data", scratch / "keys", "design"});
    Caller player(running.Address());
    player.Id = "ann";
    player.Pin = "123456789";
    player.Become(player.LogIn());
    const std::vector<server::Sql> changes = withChanges({"ALTER TABLE saves ADD COLUMN ofThisTest TEXT"});
    server::Database newer(file, 0, changes);
    EXPECT_EQ(player("POST /savegame", SaveOf("8")).Status, 200);
    EXPECT_THAT(newer.First<std::string>("SELECT json FROM saves"), testing::Optional(HasSubstr("8")));
    EXPECT_THAT([&] { server::LocalServer({scratch / "data", scratch / "keys", "design"}); },
                testing::ThrowsMessage<server::DataError>(HasSubstr("from a newer version")));
}

TEST_F(TheDatabase, RefusesAQueryThatDoesNotFitItsRecord) {
    struct Donor {
        std::string Id;
        struct {
            int Season, Amount;
        } Gift;
    };
    server::Database data(file);
    EXPECT_EQ(data.First<Donor>("SELECT donor, season, amount FROM donations WHERE donor = 'ann'")->Gift.Amount, 30);
    EXPECT_THROW(data.First<Donor>("SELECT donor, amount FROM donations WHERE donor = 'nobody'"), std::logic_error);
    EXPECT_THROW(data.All<Donor>("SELECT donor, season, amount, rowid FROM donations"), std::logic_error);
}
