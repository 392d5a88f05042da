#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/files.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_version_checker.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/quillop_backend.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"
#include "journal.hpp"
#include "scratch.hpp"

using namespace testing;

namespace {

using Texts = std::vector<std::string>;

// A content service that answers when the test tells it to.
struct ContentService : engine::HttpClient {
    using HttpClient::HttpClient;

    engine::PendingAnswer Send(engine::HttpRequest request,
                               engine::DeferredCallback<engine::HttpAnswer> whenDone) override {
        Waiting.emplace_back(request.Address, whenDone);
        for (const auto& [name, value] : request.Headers)
            if (name == "apikey") Keys.push_back(value);
        return std::make_shared<engine::HttpAnswer>(engine::HttpAnswer{{.IsDone = true}, {}, 200, "", ""});
    }
    void AnswerAll() {
        while (!Waiting.empty())
            for (const auto& [address, whenDone] : std::exchange(Waiting, {})) whenDone(answerTo(address));
    }

    Texts Active;
    Texts Strange, Incomplete;    // versions that name what the game does not know, or lack what it needs
    Texts Keys;                   // those that it was told in headers
    std::string Broken, Garbled;  // parts of addresses: requests to them fail, or get an answer that cannot be parsed
    std::vector<std::pair<std::string, engine::Callback<engine::HttpAnswer>>> Waiting;

private:
    std::string metaOf(const std::string& version) const {
        return Format(R"({"version":"{0}","active":{1}})", version,
                      std::ranges::count(Active, version) ? "true" : "false");
    }
    std::string documentText(const std::string& version) const {
        if (std::ranges::count(Strange, version)) return R"({"powerUps": {"itemCost": {"costs": {"Lantern": 5}}}})";
        return std::ranges::count(Incomplete, version) ? "{}" : DocumentOf(version).ToJson();
    }
    engine::HttpAnswer answerTo(const std::string& address) const {
        const auto has = [&](const std::string& part) { return !part.empty() && address.find(part) != address.npos; };
        engine::HttpAnswer answer;
        if (has(Broken)) answer.Result = answer.NetworkError;
        else if (has(Garbled)) answer.Body = "<html>";
        else if (has("/meta")) answer.Body = metaOf(address.substr(address.size() - 10, 5));
        else if (has("/Config/")) answer.Body = documentText(address.substr(address.size() - 5));
        else {
            for (const std::string& version : Active) answer.Body += metaOf(version) + ',';
            answer.Body = '[' + answer.Body + metaOf("1.3.9") + ']';
        }
        return answer;
    }

public:
    static Config DocumentOf(const std::string& version) {
        Config config = Config::FromJson(ConfigText(Balance::Frozen));
        config.configVersion = Version::FromString(version);
        return config;
    }
};

// Version 1.3.5 of the game, on a device of its own.
struct Game : IRestartService {
    Game() {
        const auto writing = [this](const std::string& what) { return [=, this] { told.Write(what); }; };
        loader.OnVersion.Add([this](const Version& version) { told.Write(version.ToString()); });
        loader.OnUpgradeNeeded.Add(writing("upgrade"));
        loader.OnError.Add([this] { told.Write(loader.ServerNeedsUpgrade() ? "older server" : "error"); });
        loader.OnLoadFinished.Add([this](const Config& loaded) {
            told.Write((loader.IsConfigLoaded() ? "downloaded:" : "kept:") + loaded.configVersion->ToString());
        });
        repository.OnMaxConfigVersionChanged.Add(
            [this] { told.Write("texts:" + repository.MaxConfigVersion()->ToString()); });
    }
    void RestartApp() override { told.Write("restart"); }

    std::string Load() {
        loader.Load();
        service.AnswerAll();
        return told.Read();
    }
    void Resume() {
        application.Pause(true);
        application.Pause(false);
    }

    LogCapture log;
    Journal told;
    const Scratch folder;
    engine::Files files{folder / "game"};
    engine::Application application;
    engine::DeviceInfo device = [] {
        engine::DeviceInfo made;
        made.GameVersion = "1.3.5";
        return made;
    }();
    QuillopConfig settings = [] {
        QuillopConfig made;
        made.apiKey = "0123abcd";
        return made;
    }();
    ContentService service{application};
    QuillopBackend content{service, settings, device};
    MessagingService messages;
    ConfigRepository repository{files, settings};
    ConfigService config{repository};
    ConfigLoadService versions{content, device};
    ConfigLoader loader{versions, content, repository};
    LaterRestart restart{*this};
    ConfigVersionChecker checker{application, messages, restart, config, versions};
};

TEST(ConfigLoader, ChoosesKeepsOrDownloads) {
    const struct {
        std::string Stored;
        Texts Active;
        std::string Told;
        Texts Strange = {}, Incomplete = {};
    } cases[] = {
        {"", {"1.2.0", "2.0.0", "1.3.0"}, "texts:1.3.0 1.3.0 downloaded:1.3.0"},
        {"1.3.0", {"1.2.0", "2.0.0", "1.3.0"}, "texts:2.0.0 1.3.0 kept:1.3.0"},
        {"1.2.0", {"1.2.0", "1.3.7"}, "texts:1.3.7 1.3.7 downloaded:1.3.7"},
        {"1.3.0", {"1.2.0"}, "texts:1.2.0 1.2.0 downloaded:1.2.0"},
        {"", {"1.5.0", "1.4.0"}, "texts:1.4.0 1.4.0 upgrade"},
        {"1.4.0", {"1.5.0", "1.4.0"}, "texts:1.5.0 1.4.0 kept:1.4.0"},
        {"", {"0.4.0"}, "texts:0.4.0 0.4.0 older server"},
        {"", {}, "error"},
        {"", {"1.x.0"}, "error"},
        {"", {"1.3"}, "error"},

        {"1.2.0", {"1.2.0", "1.3.7"}, "texts:1.3.7 1.3.7 1.2.0 kept:1.2.0", {"1.3.7"}},
        {"1.2.0", {"1.2.0", "1.3.0", "1.3.7"}, "texts:1.3.7 1.3.7 1.3.0 downloaded:1.3.0", {}, {"1.3.7"}},
        {"", {"1.2.0", "1.3.7"}, "texts:1.3.7 1.3.7 texts:1.2.0 1.2.0 downloaded:1.2.0", {"1.3.7"}},
        {"1.2.0", {"1.3.7"}, "texts:1.3.7 1.3.7 1.2.0 kept:1.2.0", {"1.3.7"}},
        {"1.2.0", {"1.4.0"}, "texts:1.4.0 1.4.0 upgrade"},
        {"1.2.0", {}, "1.2.0 kept:1.2.0"},
        {"", {"1.3.7"}, "texts:1.3.7 1.3.7 upgrade", {"1.3.7"}},
        {"", {"1.2.0", "1.3.7"}, "texts:1.3.7 1.3.7 texts:1.2.0 1.2.0 upgrade", {"1.3.7"}, {"1.2.0"}},
        {"", {"1.3.7", "1.4.0"}, "texts:1.3.7 1.3.7 texts:1.4.0 1.4.0 upgrade", {}, {"1.3.7"}},
        {"", {"0.4.0", "1.3.7"}, "texts:1.3.7 1.3.7 texts:0.4.0 0.4.0 upgrade", {"1.3.7"}},
        {"", {"1.3.7"}, "texts:1.3.7 1.3.7 older server", {}, {"1.3.7"}},
        {"", {"1.2.0"}, "texts:1.2.0 1.2.0 older server", {"1.2.0"}},
    };
    for (const auto& [stored, active, told, strange, incomplete] : cases) {
        Game game;
        if (!stored.empty()) game.repository.Save(ContentService::DocumentOf(stored));
        game.service.Active = active;
        game.service.Strange = strange;
        game.service.Incomplete = incomplete;
        EXPECT_EQ(game.Load(), told) << "stored " << stored;
        EXPECT_EQ(game.loader.AppNeedsUpgrade(), told.ends_with("upgrade"));
        if (!stored.empty() && !game.loader.IsConfigLoaded()) {
            EXPECT_EQ(game.config.Config().configVersion, Version::FromString(stored));
        }
    }
}

TEST(ConfigLoader, LeavesOutAVersionThatItCannotPlayUntilItLoadsAgain) {
    Game game;
    game.service.Active = {"1.3.0", "1.3.7"};
    game.service.Strange = {"1.3.7"};
    game.service.Broken = "/Config/1.3.0";
    EXPECT_THAT(game.Load(), EndsWith(" error"));
    game.service.Broken = "";
    EXPECT_THAT(game.Load(), EndsWith("downloaded:1.3.0"));

    const auto resume = [&] {
        game.Resume();
        game.service.AnswerAll();
        return game.told.Read();
    };
    EXPECT_EQ(resume(), "");
    game.service.Active.push_back("1.3.8");
    EXPECT_EQ(resume(), "restart");

    game.service.Strange = {};
    game.service.Active = {"1.3.7"};
    EXPECT_THAT(game.Load(), EndsWith("downloaded:1.3.7"));
}

TEST(ConfigLoader, GoesOnWithTheStoredVersionIfTheDiskIsFull) {
    const struct {
        std::string Stored;
        Texts Active;
        std::string Told;
    } cases[] = {{"1.2.0", {"1.2.0", "1.3.0"}, " 1.2.0 kept:1.2.0"},
                 {"1.2.0", {"1.3.0"}, " 1.2.0 kept:1.2.0"},
                 {"1.2.0", {"1.3.0", "1.4.0"}, " 1.2.0 kept:1.2.0"},
                 {"", {"1.3.0"}, " error"}};
    for (const auto& [stored, active, told] : cases) {
        Game game;
        if (!stored.empty()) game.repository.Save(ContentService::DocumentOf(stored));
        game.service.Active = active;
        {
            const FullDisk disk;
            EXPECT_THAT(game.Load(), EndsWith(told));
            if (!stored.empty()) game.Resume();
            game.service.AnswerAll();
            EXPECT_EQ(game.told.Read(), "");
        }
        EXPECT_THAT(game.Load(), EndsWith("downloaded:1.3.0"));
    }
}

TEST(ConfigLoader, GoesOnWithAnInactiveVersionOnlyUntilThereIsOneThatItCanPlay) {
    Game game;
    game.repository.Save(ContentService::DocumentOf("1.3.0"));
    game.service.Active = game.service.Strange = {"1.3.7"};
    EXPECT_THAT(game.Load(), EndsWith("kept:1.3.0"));
    for (const std::string expected : {"", "restart"}) {
        game.Resume();
        game.service.AnswerAll();
        EXPECT_EQ(game.told.Read(), expected);
        game.service.Active.push_back("1.3.8");
    }
}

TEST(ConfigLoader, ReplacesAFileThatItCannotUse) {
    for (const std::string& content : {std::string(), std::string("{}"), EncryptionService::Encrypt("{}", "file.json"),
                                       EncryptionService::Encrypt("{}", "another")}) {
        Game game;
        game.files.Write("file.json", content);
        game.service.Active = {"1.3.0"};
        EXPECT_THAT(game.Load(), EndsWith("downloaded:1.3.0"));
        EXPECT_THAT(game.log.Text(), HasSubstr("Corrupt Repository File - Load Fresh"));
    }
}

TEST(ConfigLoader, KeepsTheStoredFileAfterAFailureAndCanTryAgain) {
    for (const auto trouble : {&ContentService::Broken, &ContentService::Garbled})
        for (const char* request : {"/meta", "/versions$", "/Config/"}) {
            Game game;
            game.repository.Save(ContentService::DocumentOf("1.2.0"));
            game.service.Active = {"1.2.0", "1.3.0"};
            game.service.*trouble = request;
            EXPECT_THAT(game.Load(), EndsWith("error"));
            EXPECT_EQ(game.config.Config().configVersion, Version(1, 2, 0));

            game.service.*trouble = "";
            game.loader.Load();  // the player taps again while the load is running
            EXPECT_EQ(game.Load(), "texts:1.3.0 1.3.0 downloaded:1.3.0");
            EXPECT_EQ(game.config.Config().configVersion, Version(1, 3, 0));
            EXPECT_THAT(game.log.Text(), Not(HasSubstr(game.settings.apiKey)));
        }
}

TEST(ConfigVersionChecker, RestartsOnceWhenAnotherConfigurationIsToBePlayed) {
    const struct {
        Texts Active;
        std::string Broken, Told;
    } cases[] = {
        {{"1.2.0", "1.3.0", "1.4.0"}, "", ""},
        {{"1.3.0", "1.3.1"}, "", "restart"},
        {{}, "", "restart"},
        {{"1.3.1"}, "/meta", ""},
        {{"1.3.0", "1.3.1"}, "/versions", ""},
    };
    for (const auto& [active, broken, told] : cases) {
        Game game;
        game.repository.Save(ContentService::DocumentOf("1.3.0"));
        game.service.Active = active;
        game.service.Broken = broken;
        game.Resume();
        game.Resume();
        EXPECT_EQ(game.service.Waiting.size(), 1u);
        game.service.AnswerAll();
        EXPECT_EQ(game.told.Read(), told);
        game.Resume();
        EXPECT_EQ(game.service.Waiting.empty(), told == "restart");
    }
}

TEST(ConfigVersionChecker, LeavesAGameAloneThatRestartsAlready) {
    Game game;
    game.repository.Save(ContentService::DocumentOf("1.3.0"));
    game.Resume();
    game.messages.Broadcast(GeneralEvents::AppRestart);
    game.service.AnswerAll();
    EXPECT_EQ(game.told.Read(), "");
}

TEST(QuillopBackend, KnowsItsAddressesAndDropsStoppedRequests) {
    Game game;
    EXPECT_THAT(game.content.GetVersionsUrl(engine::DateTime(2031, 3, 5, 2)),
                EndsWith("/api/project/0123abcd/versions$203135-2"));
    EXPECT_THAT(game.content.GetMetaUrl("1.4.2"), EndsWith("/api/project/get/0123abcd/config/1.4.2/meta"));
    EXPECT_THAT(game.content.GetConfigUrl("1.4.2"), EndsWith("/api/project/0123abcd/config/Config/1.4.2"));
    game.content.GetVersions([&](const std::string&) { game.told.Write("answer"); }, {});
    game.content.StopRequests();
    game.service.AnswerAll();
    EXPECT_EQ(game.told.Read(), "");
}

TEST(QuillopConfig, TakesItsSecretsFromTheDeploymentsFile) {
    Game game;
    EXPECT_EQ(QuillopConfig::Load(game.folder / "none.json").apiKey, "");
    game.folder.Write("deployment.json",
                      R"({"apiKey": "k", "ratingUrl": "https://help.example/{0}/app_feedback/{1}"})");
    const QuillopConfig settings = QuillopConfig::Load(game.folder / "deployment.json");
    game.device.Language = "fr";
    game.device.Id = "abc";
    EXPECT_EQ(settings.apiKey, "k");
    EXPECT_EQ(settings.FeedBackUrl(game.device), "https://help.example/fr/app_feedback/128");
    EXPECT_EQ(settings.UserID(game.device), 1739587184);
}

TEST(QuillopConfig, PutsTheServerInUseIntoTheConfigurationButNotIntoItsFile) {
    Game game;
    game.settings.UseServer("http://127.0.0.1:40123/");
    EXPECT_EQ(game.content.ProjectUrl(), "http://127.0.0.1:40123/api/project/0123abcd");
    game.repository.Save(ContentService::DocumentOf("1.3.0"));
    const BackendConfig& inUse = game.repository.Document().backendConfig;
    for (const ServerConfig& entry : {inUse.liveConfig, inUse.stagingConfig})
        EXPECT_EQ(entry.ServiceUrl(), "http://127.0.0.1:40123");
    const QuillopConfig usual;
    EXPECT_EQ(ConfigRepository(game.files, usual).Document().backendConfig.liveConfig.serverPort, 8470);
}

TEST(QuillopConfig, TellsTheProjectsKeyOnlyToTheServerToWhichTheDeploymentUploads) {
    for (const auto& [server, key] : {std::pair("https://play.example.org", "k"), {"https://friend.example.org", ""}}) {
        QuillopConfig settings{{.uploadUrl = "https://play.example.org/api/project/config/import/json"}};
        settings.apiKey = "k";
        settings.UseServer(server);
        EXPECT_EQ(settings.apiKey, key) << server;
    }
}

TEST(QuillopBackend, TellsTheProjectsKeyOnlyToThisMachineAndToTheHostOfUploads) {
    const std::pair<const char*, const char*> cases[] = {{"https://play.example.org", "0123abcd"},
                                                         {"https://PLAY.example.org:8443/files", "0123abcd"},
                                                         {"http://127.0.0.1:8470", "0123abcd"},
                                                         {"https://content.example.org", "local"},
                                                         {"https://play.example.org.example.com", "local"},
                                                         {"https://play.example.org@example.com", "local"}};
    for (const auto& [address, key] : cases) {
        Game game;
        game.settings.contentUrl = address;
        game.settings.uploadUrl = "https://play.example.org/api/project/config/import/json";
        EXPECT_THAT(game.content.ProjectUrl(), EndsWith(std::string("/api/project/") + key)) << address;
        EXPECT_THAT(game.content.GetMetaUrl("1.4.2"), HasSubstr(std::string("/get/") + key + '/')) << address;
        game.content.SetActive("1.4.2", false, {}, {});
        game.content.SetConfig("1.4.2", "{}", {}, {});
        EXPECT_THAT(game.service.Keys, ElementsAre(key, "0123abcd")) << address;
    }
}

TEST(QuillopBackend, MayLackALanguageIfThereIsAnother) {
    const struct {
        long Status;
        bool HasOther, IsError;
    } cases[] = {{404, true, false}, {404, false, true}, {500, true, true}, {0, true, true}};
    for (const auto& [status, hasOther, isError] : cases) {
        Game game;
        game.content.GetTranslations("1.3.0", "fr", hasOther, {}, [&](auto) { game.told.Write("failed"); });
        engine::HttpAnswer answer;
        answer.Status = status;
        answer.Result = status ? answer.HttpError : answer.NetworkError;
        game.service.Waiting.front().second(answer);
        EXPECT_EQ(game.told.Read(), "failed");
        EXPECT_EQ(game.log.Text().find("error:") != std::string::npos, isError) << status << game.log.Text();
    }
}

TEST(EncryptionService, WritesSaltStartVectorAndWholeBlocks) {
    const std::string cipherText = EncryptionService::Encrypt("abc", "phrase");
    EXPECT_EQ(cipherText.size(), 128u);
    EXPECT_NE(cipherText, EncryptionService::Encrypt("abc", "phrase"));
    EXPECT_EQ(EncryptionService::Decrypt(cipherText, "phrase"), "abc");
    EXPECT_ANY_THROW(EncryptionService::Decrypt(cipherText.substr(0, 40), "phrase"));
}

}
