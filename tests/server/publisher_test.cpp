#include <gmock/gmock.h>

#include <regex>

#include "../journal.hpp"
#include "caller.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/hashes.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/version.hpp"
#include "server/database.hpp"

using engine::Hash;

// Starts a server with design data and keys of its own.
struct Publisher : testing::Test, ServerWithPlayer {
    Publisher() {
        scratch.Write("design/config/first.json", document(0));
        scratch.Write("design/texts/en/a.json", R"({ "one": "One" })");
        scratch.Write("design/texts/en/b.json", R"({ "two": "Two" })");
        scratch.Write("deployment.json", R"({ "apiKey": "k", "couponSalt": "c", "newsSecret": "n", "paymentSecret": "p",
                                              "crossPromotionSecret": "x", "gameId": 128 })");
        std::filesystem::copy(options.DesignFolder / "server", scratch / "design/server");
        options.DesignFolder = scratch / "design";
        Restart();
    }
    // A configuration that games can play, with a member that only newer ones know.
    static std::string document(int minor, int increment = 0) {
        engine::Json whole = engine::Json::Parse(ConfigText(Balance::Frozen));
        const std::string version =
            R"({"major":1,"minor":)" + std::to_string(minor) + R"(,"increment":)" + std::to_string(increment) + '}';
        whole.Parts.at(0) = {"configVersion", engine::Json::Parse(version)};
        whole.Parts.push_back({"x", {engine::Json::String, "a+b & c"}});
        return engine::ToJson(whole);
    }
    static std::string withUnknownTown(const std::string& document) {
        return std::regex_replace(document, std::regex("GrasTown3"), "LakeTown");
    }
    Said import(const std::string& version, const std::string& data) {
        return player("POST /api/project/config/import/json",
                      "configName=Config&versionNumber=" + version + "&data=" + engine::EscapeForUrl(data));
    }
    long setActive(const std::string& version, const std::string& isActive) {
        return player("POST /api/project/config/setActive", "versionNumber=" + version + "&active=" + isActive).Status;
    }
    static std::string another(const std::string& document) {  // with the same number
        return std::regex_replace(document, std::regex("a.b & c"), "another");
    }
    std::string isActive(const std::string& version) {
        return player("GET /api/project/get/k/config/" + version + "/meta")["active"];
    }
    std::string sent(const std::string& version) { return player("GET /api/project/k/config/Config/" + version).Text; }
    static std::string hashOf(const std::string& text, Hash hash = Hash::Md5) {
        return "&hash=" + engine::ToHex(HashOf(text, hash));
    }

    // The server knows all kinds of buildings in the balances of its own game, but not in those for newer ones.
    const int game = Version::FromString(engine::DeviceInfo().GameVersion).minor;
    const std::string own = "1." + std::to_string(game) + '.', newer = "1." + std::to_string(game + 1) + ".0";
};

TEST_F(Publisher, ServesConfigurationsAndTextsWithoutAKeyAndNothingBesideThem) {
    EXPECT_THAT(player("GET /api/project/k/versions$202635-14").Text,
                testing::StartsWith(R"([{"id":"1.0.0","version":"1.0.0","active":true,)"));
    EXPECT_EQ(player("GET /api/project/get/k/config/1.0.0/meta")["active"], "true");
    EXPECT_EQ(player("GET /api/project/get/k/config/0.9.0/meta")["active"], "false");
    EXPECT_EQ(player("GET /api/project/k/config/Config/1.0.0").Text, document(0));
    EXPECT_EQ(player("GET /api/project/k/translations/1.0.0/en").Text, R"({"one":"One","two":"Two"})");
    EXPECT_EQ(player("GET /api/project/local/config/Config/1.0.0").Text, document(0));
    for (const std::string path :
         {"/api/project/k/config/Config/2.0.0", "/api/project/k/translations/1.0.0/fr",
          "/api/project/k/translations/1.0.0/..%2Fconfig", "/pictures/..%2Frivals.json", "/times"})
        EXPECT_EQ(player("GET " + path).Status, 404) << path;
}

TEST_F(Publisher, ImportsAConfigurationForWhoeverHasTheKey) {
    for (const char* key : {"", "local"}) {
        player.Headers = {{"apikey", key}};
        EXPECT_EQ(import("1.1.0", document(1)).Status, 403) << key;
    }
    player.Headers = {{"apikey", "k"}};
    EXPECT_EQ(import("1.2.0", document(1)).Status, 400);
    EXPECT_EQ(import("1.1.0", "{").Status, 400);
    EXPECT_EQ(import("1.1.0", document(1)).Status, 200);
    EXPECT_EQ(setActive("1.1.0", "false"), 200);
    EXPECT_EQ(import("1.1.0", document(1)).Status, 200);
    EXPECT_EQ(isActive("1.1.0"), "true");
    EXPECT_THAT(import("1.0.0", another(document(0)))["error"], testing::HasSubstr("raise the number"));
    EXPECT_EQ(import("1.1.0", another(document(1))).Status, 400);
    Restart();
    EXPECT_EQ(player("GET /api/project/k/versions").Each("").size(), 2);
    EXPECT_EQ(player("GET /api/project/k/config/Config/1.1.0").Text, document(1));
}

TEST_F(Publisher, TakesNoConfigurationThatNoGameCouldPlay) {
    player.Headers = {{"apikey", "k"}};
    const Said refused = import(own + '1', withUnknownTown(document(game, 1)));
    EXPECT_EQ(refused.Status, 400);
    EXPECT_THAT(refused["error"], testing::AllOf(testing::HasSubstr("LakeTown"), Not(testing::HasSubstr("update"))));
    EXPECT_THAT(import(newer, withUnknownTown(document(game + 1)))["error"],
                testing::HasSubstr("update this server first"));
    EXPECT_EQ(player("GET /api/project/k/versions").Each("").size(), 1);
}

TEST_F(Publisher, SendsWhatGamesCanPlayAndLogsOnceWhatNoneCan) {
    scratch.Write("design/config/broken.json", "{");
    std::filesystem::create_directory(scratch / "design/config/folder.json");
    for (const char* locked : {"design/config/.#first.json", "design/texts/en/.#a.json"})
        std::filesystem::create_symlink("me@host.123:1", scratch / locked);  // as an editor does
    scratch.Write("design/config/slip.json", withUnknownTown(document(game, 2)));
    scratch.Write("design/config/for_newer_games.json", withUnknownTown(document(game + 1)));
    scratch.Write("design/config/for_older_games.json",
                  std::regex_replace(withUnknownTown(document(0)), std::regex(R"("major": ?1)"), R"("major":0)"));
    server::Database(options.DataFolder / "server.sqlite")
        .Run("INSERT INTO configurations (version, json) VALUES (?, ?)", own + '3', withUnknownTown(document(game, 3)));
    const LogCapture log;
    Restart();
    const auto versions = [&] {
        std::string all;
        for (const Said& each : player("GET /api/project/k/versions").Each("")) all += each["version"] + ' ';
        return all;
    };
    for (int request = 0; request < 2; ++request) EXPECT_EQ(versions(), "0.0.0 1.0.0 " + newer + ' ');
    EXPECT_EQ(player("GET /api/project/k/translations/1.0.0/en").Status, 200);
    player.Headers = {{"apikey", "k"}};
    for (const std::string& other : {std::string("0.0.0"), newer}) EXPECT_EQ(setActive(other, "false"), 200);
    EXPECT_EQ(setActive("1.0.0", "false"), 400);
    server.reset();
    const std::string text = log.Text();
    for (const std::string& source :
         {std::string("broken.json"), std::string("folder.json"), std::string("slip.json"), own + '3'}) {
        const std::string told = source + " is not sent";
        EXPECT_THAT(text, testing::HasSubstr(told));
        EXPECT_EQ(text.find(told), text.rfind(told)) << told;
    }
}

TEST_F(Publisher, TellsNoGameToTakeAnotherVersionWhileNoneIsOn) {
    player.Headers = {{"apikey", "k"}};
    import("1.1.0", document(1));
    scratch.Write("design/config/second.json", document(2));
    for (const char* version : {"1.1.0", "1.2.0"}) EXPECT_EQ(setActive(version, "false"), 200);
    const LogCapture log;
    scratch.Write("design/config/first.json", "<<<<<<< HEAD");
    Restart();
    for (const char* version : {"1.0.0", "1.1.0"}) EXPECT_EQ(isActive(version), "true");
    EXPECT_THAT(player("GET /api/project/k/versions").Text, Not(testing::HasSubstr(R"("active":true)")));
}

TEST_F(Publisher, SendsTheFileOfAnUpdateWhoseNumberWasPublishedAndTakenBack) {
    player.Headers = {{"apikey", "k"}};
    import("1.1.0", document(1));
    setActive("1.1.0", "false");
    scratch.Write("design/config/first.json", another(document(1)));
    Restart();
    EXPECT_EQ(isActive("1.1.0"), "true");
    EXPECT_EQ(setActive("1.1.0", "true"), 200);
    EXPECT_EQ(sent("1.1.0"), another(document(1)));

    EXPECT_EQ(setActive("1.1.0", "false"), 400);
    scratch.Write("design/config/second.json", document(0));
    EXPECT_EQ(setActive("1.1.0", "false"), 200);
    EXPECT_EQ(isActive("1.1.0"), "false");
    EXPECT_EQ(setActive("1.1.0", "true"), 200);
    EXPECT_EQ(sent("1.1.0"), another(document(1)));
}

TEST_F(Publisher, HidesAFileBehindAPublishedVersionUntilThatIsSwitchedOff) {
    player.Headers = {{"apikey", "k"}};
    const LogCapture log;
    import("1.1.0", document(1));
    import("1.2.0", document(2));
    scratch.Write("design/config/same.json", document(1));
    scratch.Write("design/config/another.json", another(document(2)));
    for (int i = 0; i < 2; ++i) EXPECT_EQ(sent("1.2.0"), document(2));
    EXPECT_THAT(log.Text(), testing::ContainsRegex("^[^\n]*configuration 1.2.0 is not sent[^\n]*\n$"));
    for (const char* version : {"1.1.0", "1.2.0"}) EXPECT_EQ(setActive(version, "false"), 200);
    EXPECT_EQ(isActive("1.1.0"), "false");
    EXPECT_EQ(isActive("1.2.0"), "true");
    EXPECT_EQ(sent("1.2.0"), another(document(2)));
    scratch.Write("design/config/same.json", document(3));
    EXPECT_EQ(sent("1.1.0"), document(1));
}

TEST_F(Publisher, KeepsATakenBackVersionOffThatAnUpdateBringsUnlessItIsTheOnlyOne) {
    player.Headers = {{"apikey", "k"}};
    import("1.1.0", document(1));
    setActive("1.1.0", "false");
    scratch.Write("design/config/second.json", document(1));
    const auto isListed = [&](const std::string& version) {
        for (const Said& each : player("GET /api/project/k/versions").Each(""))
            if (each["version"] == version) return each["active"];
        return std::string("no");
    };
    EXPECT_EQ(isListed("1.1.0"), "false");
    std::filesystem::remove(scratch / "design/config/first.json");
    EXPECT_EQ(setActive("1.1.0", "false"), 400);
    EXPECT_EQ(isListed("1.1.0"), "true");
}

TEST_F(Publisher, SwitchesVersionsOffForWhoeverHasTheKeyButNeverTheLastOne) {
    scratch.Write("design/config/second.json", document(1));
    EXPECT_EQ(setActive("1.1.0", "false"), 403);
    player.Headers = {{"apikey", "k"}};
    EXPECT_EQ(setActive("1.7.0", "false"), 404);
    EXPECT_EQ(setActive("1.1.0", "false"), 200);
    EXPECT_EQ(setActive("1.0.0", "false"), 400);
    Restart();
    EXPECT_EQ(isActive("1.1.0"), "false");
    for (const char* unclear : {"True", "on", "1", ""}) EXPECT_EQ(setActive("1.1.0", unclear), 400);
    EXPECT_EQ(setActive("1.1.0", "true"), 200);
    EXPECT_EQ(isActive("1.1.0"), "true");
}

TEST_F(Publisher, TakesAConfigurationFromTheRoutedClientUnderItsNumber) {
    const auto push = [&](const std::string& version, const std::string& data) {
        const std::string body = R"({"version":)" + version + R"(,"data":)" + engine::ToJson(data) + '}';
        return player("POST /api/routed/config/setConfig", body).Status;
    };
    EXPECT_EQ(push("7", document(1)), 403);
    player.Headers = {{"apikey", "k"}};
    EXPECT_EQ(push("-7", document(1)), 400);
    EXPECT_EQ(push("7", "{}"), 400);
    EXPECT_EQ(push("7", document(1)), 200);
    EXPECT_THAT(player("GET /api/project/k/config/Config/1.1.7").Text, testing::HasSubstr(R"("increment":7)"));
    EXPECT_THAT(player("GET /api/project/get/k/config/1.1.7/meta").Text,
                testing::ContainsRegex(R"("active":true.*"date":"2.*"minor_version":1,"patch_version":7)"));
}

TEST_F(Publisher, HonoursEachPurchaseCouponAndInstallOnce) {
    struct Case {
        std::string Call, Form, Hash, First, Again;
    };
    const Case cases[] = {
        {"POST /mobile/mobilepay.php", "gameId=128&serverId=1&userId=7&productId=t5&transactionId=a&random=r",
         hashOf("p12817t5ar"), "OK", "P-M-1"},
        {"GET /coupon-system/src/compare.php?", "id=128&os=windows&code=Good-Luck-King", hashOf("Good-Luck-King_c"),
         R"({"State":"success","Message":"","Package":{"BuildingMaterial":20.0,"HardCurrency":50.0},)"
         R"("Values":{"OS":"windows","Code":"Good-Luck-King","Hash":")" +
             hashOf("Good-Luck-King_c").substr(6) + R"(","Lang":"","ID":128}})",
         R"({"State":"warning")"},
        {"POST /crosspromo", "mode=registerinstall&userId=7&gameId=128&targetId=9&lang=EN",
         hashOf("71289x", Hash::Sha1), R"({"status":"OK"})", R"({"status":"ALREADY_INSTALLED"})"},
    };
    for (const Case& each : cases) {
        const auto send = [&](const std::string& hash) {
            return each.Call.ends_with('?') ? player(each.Call + each.Form + hash)
                                            : player(each.Call, each.Form + hash);
        };
        EXPECT_EQ(send(hashOf("a guess")).Status, 403) << each.Call;
        EXPECT_EQ(send(each.Hash).Text, each.First);
        Restart();
        EXPECT_THAT(send(each.Hash).Text, testing::StartsWith(each.Again));
    }
    EXPECT_EQ(player("GET /coupon-system/src/compare.php?code=NONE" + hashOf("NONE_c"))["State"], "error");
}

// Whoever has no account can send them, too.
TEST_F(Publisher, KeepsNoEndlessListOfPurchasesButAllCoupons) {
    server::Database database(options.DataFolder / "server.sqlite");
    database.Run("INSERT INTO honoured (kind, id) VALUES ('coupon', 'OLD')");
    database.Run(R"(
        WITH RECURSIVE ids(number) AS (VALUES (1) UNION ALL SELECT number + 1 FROM ids WHERE number < 100000)
        INSERT INTO honoured (kind, id) SELECT 'purchase', number FROM ids)");
    const auto buy = [&](const std::string& id) {
        return player("POST /mobile/mobilepay.php",
                      "gameId=1&serverId=1&userId=7&productId=t5&random=r&transactionId=" + id +
                          hashOf("p117t5" + id + "r"))
            .Text;
    };
    EXPECT_EQ(buy("new"), "OK");
    EXPECT_LT(database.First<int>("SELECT count(*) FROM honoured"), 10000);
    for (const char* id : {"new", "100000"}) EXPECT_EQ(buy(id), "P-M-1");
    EXPECT_EQ(database.First<int>("SELECT count(*) FROM honoured WHERE id = 'OLD'"), 1);
}

TEST(News, HaveTheirTextsInEveryLanguage) {
    ServerWithPlayer usual;
    const std::string hash = Publisher::hashOf("128de");
    const std::vector<Said> news =
        usual.player("GET /ql_partner/public/index.php?game=128&language=de" + hash).Each("");
    ASSERT_FALSE(news.empty());
    for (const std::string language : {"en", "de"}) {
        const Said texts = usual.player("GET /api/project/local/translations/1.0.0/" + language);
        for (const Said& item : news) EXPECT_NE(texts[item["heading"]], texts[item["text"]]);
    }
}

TEST(ThePages, ExistInBothLanguagesAndLeadNowhereElse) {
    ServerWithPlayer usual;
    const std::pair<std::string, std::string> pages[] = {
        {"/en/pages/terms", "Terms of use"},
        {"/de/pages/privacy", "Datenschutz"},
        {"/fr/app_feedback/128", "could be better"},
        {"/index.php?lang=DE&user=5&game=128&server=1" + Publisher::hashOf("DE51281"), "Support-Nummer ist 5"},
        {"/store?id=%3Cscript%3E", "&#60;script&#62;"},
        {"/index.php?lang=DE&user=6&game=128&server=1" + Publisher::hashOf("DE51281"), "the hash is wrong"},
        {"/en/pages/..%2Fframe", "no such page"}};
    for (const auto& [path, words] : pages) EXPECT_THAT(usual.player("GET " + path).Text, testing::HasSubstr(words));
}
