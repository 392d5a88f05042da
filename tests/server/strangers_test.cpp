#include <gmock/gmock.h>

#include <list>
#include <thread>

#include "caller.hpp"
#include "journal.hpp"
#include "program.hpp"
#include "server/database.hpp"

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
    const LogCapture log;
    options.PublicAddress = "https://play.example.org:8443";
    Restart();
    for (const auto& [host, status] : {std::pair("Play.example.org:8443", 200), {"foreign.example", 403}}) {
        player.Headers = {{"Host", host}};
        for (int i = 0; i < 2; ++i) EXPECT_EQ(player("GET /time").Status, status) << host;
    }
    EXPECT_EQ(log.Text(),
              "warning: a caller was refused who asked for foreign.example, because --public names "
              "play.example.org\n");
    player.Headers.clear();
    const Said chat = player("GET /chat/getChatConfig?room=Wonder").Each("configs").at(0);
    EXPECT_EQ(chat["url"] + ':' + chat["port"], options.PublicAddress);
}

TEST_F(Strangers, GuessSlowlyAndLockTheOwnerOutForMinutesOnly) {
    Caller stranger = NewPlayer();
    stranger.Id = player.Id;
    stranger.Pin = "123456";
    for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(stranger.LogIn().Status, 401);
    stranger.Pin = player.Pin;
    EXPECT_EQ(stranger.LogIn().Status, 429) << "or the answer would tell that the guess is right";
    EXPECT_EQ(player.LogIn().Status, 200);
    player.Headers = {{"Cookie", "lastToken=" + std::exchange(player.Token, "")}};
    EXPECT_EQ(player.LogIn().Status, 200);

    player.Headers = {};  // a new device has no token
    for (int guess = 0; guess < 20; ++guess) {
        PassHours(1);
        stranger.Pin = "123456";
        EXPECT_EQ(stranger.LogIn().Status, 401);
    }
    EXPECT_EQ(player.LogIn().Status, 200);
}

TEST_F(Strangers, WhoNeverStopGuessingKeepOnlyTheirOwnNetworkOut) {
    options.PublicAddress = "https://play.example.org";
    Restart();
    const auto logInFrom = [&](const std::string& addresses, const std::string& pin) {
        Caller device(server->Address());
        device.Headers = {{"X-Forwarded-For", addresses}};
        std::tie(device.Id, device.Pin) = std::tie(player.Id, pin);
        return device.LogIn().Status;
    };
    const std::string owner = "198.51.100.4", wrong = "123456789";
    for (const std::string& strangers : {owner + ", 203.0.113.7", std::string("2001:db8::1")}) {
        for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(logInFrom(strangers, wrong), 401) << strangers;
        EXPECT_EQ(logInFrom(strangers, wrong), 429) << strangers;
    }
    EXPECT_EQ(logInFrom("2001:db8:0:ff::2", wrong), 429) << "one household has many such networks";
    EXPECT_EQ(logInFrom(owner, player.Pin), 200);

    int guesses = 0;
    for (int network = 0; network < 60; ++network)
        for (int i = 0; i < 5; ++i) guesses += logInFrom("10.0.0." + std::to_string(network), wrong) == 401;
    EXPECT_LT(guesses, 250) << "of many networks together";
}

TEST_F(Strangers, AreToldFromTheOwnerHoweverTheProxyWritesAddresses) {
    options.PublicAddress = "https://play.example.org";
    Restart();
    using Lines = std::vector<std::string>;
    const std::pair<Lines, Lines> cases[] = {
        {{"::ffff:203.0.113.7"}, {"::ffff:198.51.100.4"}},
        {{"10.0.0.1", "203.0.113.7"}, {"10.0.0.1", "198.51.100.4"}},
        {{"203.0.113.7:4711"}, {"198.51.100.4:4711"}},
        {{"[2001:db8:7::1]:4711"}, {"[2001:db8:4::1]:4711"}},
        {{"203.0.113.7 ,"}, {"198.51.100.4,"}},
    };
    for (const auto& [strangers, owners] : cases) {
        const Caller owner = NewPlayer();
        const auto logInFrom = [&](const Lines& lines, const std::string& pin) {
            Caller device = owner;
            device.Token.clear();
            device.Pin = pin;
            for (const std::string& line : lines) device.Headers.emplace_back("X-Forwarded-For", line);
            return device.LogIn().Status;
        };
        for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(logInFrom(strangers, "123456789"), 401);
        EXPECT_EQ(logInFrom(strangers, owner.Pin), 429) << strangers.back();
        EXPECT_EQ(logInFrom({"203.0.113.7"}, owner.Pin), strangers.back()[0] == '[' ? 200 : 429) << strangers.back();
        EXPECT_EQ(logInFrom(owners, owner.Pin), 200) << strangers.back();
    }
}

TEST_F(Strangers, GetNoLongWorkAndNoMemory) {
    const auto members = [](int count) {
        std::string text;
        for (int i = 0; i < count; ++i) text += ",\"m" + std::to_string(i) + "\":0";
        return '{' + text.substr(1) + '}';
    };
    std::string removals, names;
    for (int i = 0; i < 1000; ++i) removals += R"(,{"op":"remove","path":"/saveGame/m)" + std::to_string(i) + "\"}";
    for (int i = 0; i < 200; ++i) names += ",m" + std::to_string(i);
    const std::string text = '"' + std::string(700'000, 'x') + '"', large = SaveOf(text, "k");
    const std::tuple<std::string, std::optional<std::string>, const char*> cases[] = {
        {"POST /savegame", SaveOf(members(900'000)), "there are too many values"},
        {"POST /savegame", SaveOf(members(9000)), ""},
        {"GET /savegame/values?key=LocalData&values=" + names, {}, "these are too many names"},
        {"POST /savegame/values", R"({"key":"LocalData","patchJson":[)" + removals.substr(1) + "]}",
         "the patch is too much work"},
        {"POST /savegame", large, ""},
        {"POST /savegame", SaveOf(text, "k2"), ""},
        {"POST /savegame", SaveOf(text, "k3"), "the account has no more space"},
        {"POST /savegame", large, ""},
    };
    for (const auto& [line, body, refusal] : cases) {
        const Said said = player(line, body);
        EXPECT_EQ(said.Status == 200, refusal == std::string()) << line;
        EXPECT_THAT(said.Text, testing::HasSubstr(refusal));
    }

    const auto fileSize = [&] { return file_size(options.DataFolder / "server.sqlite"); };
    server.reset();
    const auto before = fileSize();
    player.Address = server.emplace(options).Address();
    for (const std::string key : {"k", "k2"}) EXPECT_EQ(player("DELETE /savegame?key=" + key).Status, 200);
    server.reset();
    EXPECT_LT(fileSize(), before - 1'300'000);
}

TEST_F(Strangers, CannotSendMoreInPiecesThanAtOnce) {
    for (const char* form : {"Transfer-Encoding: chunked\r\n\r\n300000\r\n", "Content-Length: 3145728\r\n\r\n"}) {
        Line line(server->Port());
        line.Send(std::string("POST /user/login HTTP/1.1\r\n") + form + std::string(3 << 20, ' '));
        EXPECT_THAT(line.Receive(), testing::StartsWith("HTTP/1.1 413")) << form;
    }
}

TEST_F(Strangers, MakeNoCrowdsOfAccounts) {
    const auto create = [&] { return Caller(server->Address())("PUT /user/create", "PUT").Status; };
    int count = 0;
    while (count < 1000 && create() == 200) ++count;
    EXPECT_LT(count, 300);
    PassHours(1);
    EXPECT_EQ(create(), 200);
}

TEST_F(Strangers, KeepNoNewcomersOutByMakingAccounts) {
    const LogCapture log;
    options.PublicAddress = "https://play.example.org";
    Restart();
    const auto createFrom = [&](const std::string& network) {
        Caller newcomer(server->Address());
        newcomer.Headers = {{"X-Forwarded-For", network}};
        return newcomer("PUT /user/create", "PUT").Status;
    };
    for (int friends = 0; friends < 30; ++friends) EXPECT_EQ(createFrom("203.0.113.7"), 200);
    int count = 0;
    for (int i = 0; i < 500; ++i) count += createFrom("203.0.113.7") == 200;
    EXPECT_LT(count, 30);
    EXPECT_EQ(createFrom("198.51.100.4"), 200);
    EXPECT_EQ(log.Text(),
              "warning: a new player was refused: too many accounts were made from one network; try again later\n");
}

TEST_F(Strangers, CountOnceThoughAnotherProgramHoldsTheData) {
    options.PublicAddress = "https://play.example.org";
    Restart();
    player.Headers = {{"X-Forwarded-For", "203.0.113.7"}};
    const std::tuple<const char*, std::optional<std::string>, int> cases[] = {{"PUT /user/create", "PUT", 50},
                                                                              {"GET /match/find", {}, 100}};
    for (const auto& [request, body, atOnce] : cases) {
        server::Database other(options.DataFolder / "server.sqlite");
        other.Run("BEGIN IMMEDIATE");
        std::jthread release([&] {
            std::this_thread::sleep_for(std::chrono::seconds(1));
            other.Run("COMMIT");
        });
        int count = 0;
        while (count < 2 * atOnce && player(request, body).Status == 200) ++count;
        EXPECT_GE(count, atOnce) << request;
    }
}

// The data lie on a small disk, which accounts and then other programs fill.
TEST(AServerOnAFullDisk, StillStartsAndLogsInAndSavesButMakesNoAccounts) {
    const Scratch scratch;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kingdom_server");
    const std::string disk = scratch / "disk", start = "setpriv --pdeathsig KILL " + program + " --port 0 --keys " +
                                                       disk + "/keys --design design --data " + disk + "/data &";
    std::filesystem::create_directory(disk);
    Program shell({"unshare", "--map-root-user", "--mount", "sh"});
    shell.WriteLine("mount -t tmpfs -o size=50m tmpfs " + disk + " && echo mounted || exit");
    if (shell.ReadLine() != "mounted") GTEST_SKIP() << "this machine lets nobody mount a disk";

    shell.WriteLine(start);
    Caller player(shell.ReadLine());
    player.SignUp();
    Said refusal{200, ""};
    for (int accounts = 0; accounts < 50 && refusal.Status == 200; ++accounts) {
        Caller stranger(player.Address);
        refusal = stranger("PUT /user/create", "PUT");
        if (refusal.Status != 200) break;
        stranger.Become(refusal);
        for (const char* key : {"a", "b", "c"})
            stranger("POST /savegame", SaveOf('"' + std::string(500'000, 'x') + '"', key));
    }
    EXPECT_THAT(refusal.Text, testing::HasSubstr("no room for another account"));
    EXPECT_EQ(player("POST /savegame", SaveOf(LateGame(1))).Status, 200);

    shell.WriteLine("cat /dev/zero >" + disk + "/other 2>&-; echo full");
    EXPECT_EQ(shell.ReadLine(), "full");
    for (int counter = 2; counter < 100; ++counter)
        ASSERT_EQ(player("POST /savegame", SaveOf(LateGame(counter))).Status, 200) << counter;
    shell.WriteLine("kill $!; wait; " + start);
    player.Address = shell.ReadLine();
    EXPECT_EQ(player.LogIn().Status, 200);
    EXPECT_EQ(player("POST /savegame", SaveOf(LateGame(100))).Status, 200);
}

// A server with few files, and lines that others hold and do not use.
TEST(AServerWithFewFiles, LetsANewcomerInAmongThoseWhoAreIdle) {
    const Scratch scratch;
    const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    Program program({"prlimit", "--nofile=200", folder + "/kingdom_server", "--port", "0", "--data", scratch / "data",
                     "--keys", scratch / "keys", "--design", "design"});
    Caller player(program.ReadLine());
    const int port = std::stoi(player.Address.substr(player.Address.rfind(':') + 1));
    player.SignUp();
    Caller holder(player.Address);
    holder.SignUp()("POST /savegame", SaveOf('"' + std::string(1 << 20, 'x') + '"'));
    const std::string authorization = " HTTP/1.1\r\nAuthorization: Bearer " + holder.Token + "\r\n";
    const std::string beginnings[] = {
        "",
        "GET /ti",
        Line::Upgrade,
        "GET /savegame?key=LocalData" + authorization + "\r\n",  // nobody reads the answer
        "POST /savegame" + authorization + "Content-Length: 9999999\r\n\r\n{",
    };
    for (const std::string& beginning : beginnings) {
        std::list<Line> idle;
        for (int i = 0; i < 300; ++i) idle.emplace_back(port).Send(beginning);
        const auto start = std::chrono::steady_clock::now();
        EXPECT_EQ(Caller(player.Address)("GET /time").Status, 200) << beginning.substr(0, 20);
        EXPECT_EQ(player("POST /savegame", SaveOf("1")).Status, 200) << beginning.substr(0, 20);
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
    }
#ifndef __SANITIZE_ADDRESS__  // which needs more memory itself
    const std::string status = engine::ReadFile("/proc/" + std::to_string(program.Id()) + "/status");
    EXPECT_LT(std::stoi(status.substr(status.find("VmHWM:") + 6)), 300'000) << "KB";
#endif
}
