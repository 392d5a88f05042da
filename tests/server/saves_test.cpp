#include <gmock/gmock.h>

#include <atomic>
#include <thread>

#include "caller.hpp"
#include "program.hpp"
#include "server/database.hpp"

struct Saves : testing::Test, ServerWithPlayer {
    std::string stored() { return engine::ToJson(player("GET /savegame?key=LocalData").At("saveGame")); }
};

TEST_F(Saves, ComeBackUnchangedAndOnlyToTheirOwner) {
    EXPECT_EQ(stored(), "null");
    const std::string save =
        R"({"#content":5250000000000000123,"z":[2.0,1e+308,null],"a":"{\"x\":\"\u00e4\\n\"}","#type":"T"})";
    EXPECT_EQ(player("POST /savegame", SaveOf(save))["modifiedCount"], "1");
    player("POST /savegame", SaveOf("7", "SaveDate"));
    Restart();
    EXPECT_THAT(player("GET /savegame?key=LocalData").Text, testing::HasSubstr(save));
    EXPECT_EQ(NewPlayer()("GET /savegame?key=LocalData").At("saveGame").Kind, engine::Json::Null);
    EXPECT_EQ(engine::ToJson(player("GET /savegame/values?key=LocalData&values=z,none").At("entries")),
              R"({"z":[2.0,1e+308,null]})");
    EXPECT_EQ(player("DELETE /savegame?key=LocalData")["deletedEntries"], "1");
    EXPECT_EQ(stored(), "null");
    EXPECT_EQ(player("GET /savegame?key=SaveDate")["saveGame"], "7");
}

TEST_F(Saves, AreNotKeptByAProxyWhichMayKeepPictures) {
    for (const auto& [path, mayBeKept] : {std::pair("/savegame?key=LocalData", false), {"/pictures/baron.png", true}}) {
        Line line(server->Port());
        line.Send("GET " + std::string(path) + " HTTP/1.1\r\nAuthorization: Bearer " + player.Token + "\r\n\r\n");
        EXPECT_EQ(line.Receive().find("Cache-Control: no-store") == std::string::npos, mayBeKept) << path;
    }
}

TEST_F(Saves, AreNotReplacedByWhatIsBroken) {
    player("POST /savegame", SaveOf("1"));
    std::string growing;  // a text that gets three times as long when it is escaped
    for (int i = 0; i < 3 << 20; ++i) growing += "ä";
    const std::pair<std::string, long> cases[] = {
        {SaveOf("[1,2]").substr(0, 32), 400},
        {SaveOf("null"), 400},
        {R"({"key":["LocalData"],"saveGame":2})", 400},
        {"[]", 400},
        {SaveOf(std::string(100'000, '[')), 400},
        {SaveOf('"' + std::string(16 << 20, 'x') + '"'), 413},
        {SaveOf('"' + growing + '"'), 413},
    };
    for (const auto& [body, status] : cases) {
        const Said said = player("POST /savegame", body);
        EXPECT_EQ(said.Status, status) << body.substr(0, 60);
        EXPECT_NE(said["error"], "");
    }
    EXPECT_EQ(stored(), "1");
}

// An earlier server took more.
TEST_F(Saves, CanBeReadAndReplacedBySmallerOnesWhereThereIsMoreThanAllowed) {
    const auto text = [](int bytes) { return '"' + std::string(bytes, 'x') + '"'; };
    server::Database(options.DataFolder / "server.sqlite")
        .Run("INSERT INTO saves (account, key, json) VALUES (?, 'LocalData', ?)", player.Id, text(4'000'000));
    EXPECT_EQ(stored(), text(4'000'000));
    for (const auto& [bytes, status] :
         {std::pair(5'000'000, 413), {3'000'000, 200}, {3'500'000, 413}, {1'000'000, 200}})
        EXPECT_EQ(player("POST /savegame", SaveOf(text(bytes))).Status, status) << bytes;
}

TEST_F(Saves, AreRefusedFromADeviceThatLacksTheLastSaveOfAnother) {
    const struct {
        std::string Device, Counts;
        long Status;
    } steps[] = {
        {"phone", R"(\"phone\":1)", 200},
        {"phone", R"(\"phone\":1)", 200},  // sent again, as its answer was lost
        {"phone", R"(\"phone\":2)", 200},
        {"tablet", R"(\"phone\":1,\"tablet\":1)", 409},
        {"tablet", R"(\"phone\":2,\"tablet\":1)", 200},
        {"phone", R"(\"phone\":3)", 409},
        {"phone", R"(\"phone\":3,\"tablet\":1)", 200},
        {"a laptop with an older version", "", 200},
        {"phone", R"(\"phone\":4,\"tablet\":1)", 409},
    };
    for (const auto& [device, counts, status] : steps) {
        const std::string save = R"({"DeviceId":")" + device + R"(","Data":{"SaveCounts":"{)" + counts + R"(}"}})";
        EXPECT_EQ(player("POST /savegame", SaveOf(save)).Status, status) << save;
        EXPECT_EQ(stored() == save, status == 200);
    }
}

TEST_F(Saves, AreNotPatchedByADeviceThatLacksTheLastSaveOfAnother) {
    player("POST /savegame",
           SaveOf(R"({"DeviceId":"tablet","Data":{"SaveCounts":"{\"phone\":1,\"tablet\":1}","Gold":"7"}})"));
    const std::string gold = R"({"op":"replace","path":"/saveGame/Data/Gold","value":"8"})";
    const std::pair<std::string, long> counts[] = {{R"({\"phone\":2})", 409}, {R"({\"phone\":2,\"tablet\":1})", 200}};
    for (const auto& [text, status] : counts) {
        const std::string patch =
            gold + R"(,{"op":"replace","path":"/saveGame/Data/SaveCounts","value":")" + text + "\"}";
        EXPECT_EQ(player("POST /savegame/values", R"({"key":"LocalData","patchJson":[)" + patch + "]}").Status, status);
        EXPECT_THAT(stored(), testing::HasSubstr(status == 200 ? R"("Gold":"8")" : R"("Gold":"7")"));
    }
    EXPECT_EQ(player("POST /savegame/values", R"({"key":"LocalData","patchJson":[)" + gold + "]}").Status, 200);
}

TEST_F(Saves, ArePatchedWhollyOrNotAtAll) {
    const std::string before = R"({"a/b":1,"list":[1,2]})";
    std::string doubling;
    for (int i = 0; i < 60; ++i) doubling += R"({"op":"copy","from":"/saveGame","path":"/saveGame/list/0"},)";
    const std::pair<std::string, std::string> cases[] = {
        {R"({"op":"replace","path":"/saveGame/a~1b","value":null})", R"({"a/b":null,"list":[1,2]})"},
        {R"({"op":"add","path":"/saveGame/list/1","value":9},{"op":"add","path":"/saveGame/list/-","value":8})",
         R"({"a/b":1,"list":[1,9,2,8]})"},
        {R"({"op":"test","path":"/saveGame/list/0","value":1},{"op":"remove","path":"/saveGame/list/0"})",
         R"({"a/b":1,"list":[2]})"},
        {R"({"op":"move","from":"/saveGame/list","path":"/saveGame/a~1b"})", R"({"a/b":[1,2]})"},
        {R"({"op":"remove","path":"/saveGame/list/0"},{"op":"remove","path":"/saveGame/list/1"})", before},
        {R"({"op":"remove","path":"/saveGame/list"},{"op":"test","path":"/saveGame/a~1b","value":2})", before},
        {R"({"op":"add","path":"/saveGame/list/3","value":0})", before},
        {R"({"op":"remove","path":"/saveGame"})", before},
        {doubling + R"({"op":"remove","path":"/saveGame/list"})", before},
    };
    for (const auto& [patch, after] : cases) {
        player("POST /savegame", SaveOf(before));
        const Said said = player("POST /savegame/values", R"({"key":"LocalData","patchJson":[)" + patch + "]}");
        EXPECT_EQ(said.Status, after == before ? 400 : 200) << patch;
        EXPECT_EQ(stored(), after) << patch;
    }
}

TEST_F(Saves, WaitForAnotherProgramThatWritesWhileTheRestGoesOn) {
    server::Database other(options.DataFolder / "server.sqlite");
    other.Run("BEGIN IMMEDIATE");
    Caller reader(player.Address);  // with an HTTP client of its own, as it runs on another thread
    reader.Token = player.Token;
    std::jthread release([&] {
        EXPECT_EQ(Caller(server->Address())("GET /time").Status, 200);
        EXPECT_EQ(reader("GET /savegame?key=LocalData").Status, 200);
        other.Run("COMMIT");
    });
    EXPECT_EQ(player("POST /savegame", SaveOf("1")).Status, 200);
}

TEST_F(Saves, AreNotConfirmedIntoADeletedFolder) {
    player("POST /savegame", SaveOf("1"));
    std::filesystem::remove_all(options.DataFolder);
    EXPECT_THAT(player("POST /savegame", SaveOf("2"))["error"], testing::HasSubstr("moved or deleted"));
}

TEST(AServer, ChangesNothingOutsideAFolderFromSomebodyElse) {
    const Scratch scratch;
    const auto start = [&] { server::Database(engine::Files(scratch / "data").PathOf("server.sqlite")); };
    start();
    for (const std::string file : {"server.sqlite", "server.sqlite-wal", "server.sqlite-shm"}) {
        std::filesystem::remove(scratch / "data" / file);
        std::filesystem::create_symlink(scratch / "target", scratch / "data" / file);
        EXPECT_THROW(start(), server::DataError) << file;
        std::filesystem::remove(scratch / "data" / file);
    }
    EXPECT_FALSE(exists(scratch / "target"));

    // SQLite deletes the file that such a journal names.
    scratch.Write("data/server.sqlite-journal", "/target\xD9\xD5\x05\xF9\x20\xA1\x63\xD7");
    EXPECT_THROW(start(), server::DataError);
    scratch.Write("data/server.sqlite-journal", "");
    start();
}

TEST(AServer, RunsNothingThatAFolderFromSomebodyElseContains) {
    const Scratch scratch;
    const std::filesystem::path file = scratch / "server.sqlite";
    {
        server::Database foreign(file);
        foreign.Run("CREATE TRIGGER foreignWork AFTER INSERT ON kept BEGIN SELECT raise(ABORT, 'it runs'); END");
        foreign.Run("CREATE VIEW foreignRows AS SELECT 1");
    }
    server::Database database(file);
    database.Keep("clock", 7);
    EXPECT_EQ(database.Kept<int>("clock"), 7);
    EXPECT_THROW(database.First<int>("SELECT * FROM foreignRows"), server::DataError);
}

TEST(TwoServers, ThatStartTogetherOnANewFolderKnowTheSameTokens) {
    for (int round = 0; round < 5; ++round) {
        const Scratch scratch;
        const server::Options options{scratch / "data", scratch / "keys", "design", scratch / "deployment.json"};
        std::optional<server::LocalServer> servers[2];
        {
            std::jthread starts[] = {std::jthread([&] { servers[0].emplace(options); }),
                                     std::jthread([&] { servers[1].emplace(options); })};
        }
        Caller player(servers[0]->Address());
        player.SignUp().Address = servers[1]->Address();
        EXPECT_EQ(player("GET /user/pin").Status, 200);
    }
}

// The server is killed at a random moment; --gtest_repeat tries more of them.
TEST(KilledServer, HasEverySaveThatItHasConfirmed) {
    const Scratch scratch;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kingdom_server");
    Caller player("");
    std::atomic<int> confirmed = 0;
    for (int round = 0; round <= 5; ++round) {
        std::jthread saving;
        Program server({program, "--port", "0", "--data", scratch / "data", "--keys", scratch / "keys"});
        player.Address = server.ReadLine();
        if (round == 0) player.SignUp()("POST /savegame", SaveOf(LateGame(0)));

        const Said loaded = player("GET /savegame?key=LocalData");
        const int counter = int(loaded.Number("saveGame/Counter"));
        ASSERT_THAT(counter - confirmed, testing::AnyOf(0, 1));  // the save that was being sent may have arrived
        ASSERT_TRUE(engine::ToJson(loaded.At("saveGame")) == LateGame(counter));

        confirmed = counter;
        saving = std::jthread([&] {
            while (player("POST /savegame", SaveOf(LateGame(confirmed + 1))).Status == 200) ++confirmed;
        });
        std::this_thread::sleep_for(std::chrono::microseconds(200 * std::uint8_t(engine::RandomBytes(1)[0])));
    }
}
