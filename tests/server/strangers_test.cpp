#include <gmock/gmock.h>

#include "caller.hpp"

// Checks what other programs on the machine, and web pages in the player's browser, can do to the server.
struct Strangers : testing::Test, ServerWithPlayer {};

TEST_F(Strangers, CannotAskFromAWebPage) {
    const std::tuple<const char*, std::string, long> cases[] = {
        {"Host", "foreign.example", 403},      {"Host", "127.0.0.1.foreign.example:80", 403},
        {"Host", "localhost:8470", 200},       {"Origin", "http://foreign.example", 403},
        {"Origin", "http://127.0.0.1:1", 403}, {"Origin", "null", 403},
        {"Origin", server->Address(), 200},    {"Sec-Fetch-Site", "cross-site", 403},
        {"Sec-Fetch-Site", "none", 200},
    };
    for (const auto& [header, value, status] : cases) {
        player.Headers = {{header, value}};
        EXPECT_EQ(player("GET /time").Status, status) << header << ": " << value;
    }
}

TEST_F(Strangers, ComeFromOtherMachinesThroughTheProxyOnly) {
    options.PublicAddress = "https://play.example.org:8443";
    Restart();
    for (const auto& [host, status] : {std::pair("Play.example.org:8443", 200), {"foreign.example", 403}}) {
        player.Headers = {{"Host", host}};
        EXPECT_EQ(player("GET /time").Status, status) << host;
    }
    player.Headers.clear();
    const Said chat = player("GET /chat/getChatConfig?room=Wonder").Each("configs").at(0);
    EXPECT_EQ(chat["url"] + ':' + chat["port"], options.PublicAddress);
}

TEST_F(Strangers, GuessEverMoreSlowlyAndDoNotLockTheOwnerOut) {
    Caller stranger = NewPlayer();
    stranger.Id = player.Id;
    stranger.Pin = "123456";
    for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(stranger.LogIn().Status, 401);
    stranger.Pin = player.Pin;
    EXPECT_EQ(stranger.LogIn().Status, 429) << "or the answer would tell that the guess is right";
    EXPECT_EQ(player.LogIn().Status, 200);

    stranger.Pin = "123456";
    PassHours(11 / 3600.0);
    EXPECT_EQ(stranger.LogIn().Status, 401);
    PassHours(11 / 3600.0);
    EXPECT_EQ(stranger.LogIn().Status, 429);
}

TEST_F(Strangers, GetNoLongWorkAndNoMemory) {
    std::string members = R"("last":0)", removals;
    for (int i = 0; i < 20'000; ++i) members += ",\"m" + std::to_string(i) + "\":0";
    for (int i = 0; i < 1000; ++i) removals += R"(,{"op":"remove","path":"/saveGame/m)" + std::to_string(i) + "\"}";
    player("POST /savegame", SaveOf('{' + members + '}'));
    const Said patched =
        player("POST /savegame/values", R"({"key":"LocalData","patchJson":[)" + removals.substr(1) + "]}");
    EXPECT_EQ(patched["error"], "the patch is too much work");

    EXPECT_EQ(Caller(server->Address())("POST /user/login", std::string(3 << 20, ' ')).Status, 413);
}
