#include <gmock/gmock.h>

#include "backend/accounts/account_switch.hpp"
#include "backend/accounts/store_variants.hpp"
#include "backend/save/save_game_loader.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/async_processor.hpp"
#include "journal.hpp"
#include "test_backend.hpp"

using namespace engine;
using testing::HasSubstr;
using testing::Not;
using Reply = ScriptedHttp::Reply;

namespace {

std::string tokenOf(const std::string& user) {
    return "head." + ToBase64Url(R"({"userId":")" + user + "\"}") + ".signature";
}
Reply welcome(const std::string& user) { return {R"({"success":true,"pin":735190,"token":")" + tokenOf(user) + "\"}"}; }
const Reply refused{R"({"success":false,"error":"who?"})", 401}, lost{"", 0};

// The devices of one player, which share one cloud.
class Accounts : public testing::Test {
protected:
    template <class T> T& get() { return game->Get<T>(); }

    void open(const std::string& device, const Reply& server) {
        game.reset();
        game.emplace(Bindings(), folder / device);
        game->Server.Replies = {{"PUT /user/create", {server}}, {"POST /user/login", {server}}};
        PlayerAuthenticator& login = get<PlayerAuthenticator>();
        login.OnLoginSuccess.Add([this] { journal.Write("in"); });
        login.OnLoginFailed.Add([this] { journal.Write("failed"); });
        login.OnWrongCredentials.Add([this] { journal.Write("refused"); });
        get<RestartsAskedFor>().OnRestart.Add([this] { journal.Write("restart"); });
        game->Settle();
    }
    std::string logIn() {
        EXPECT_TRUE(get<SocialUser>().SocialBackendUserChecked);
        get<AsyncProcessor>().Start(get<PlayerAuthenticator>().Login());
        return settle();
    }
    std::string start(const std::string& device, const Reply& server) {
        open(device, server);
        return logIn();
    }
    std::string settle() {
        game->Settle();
        return journal.Read() + ':' + get<BackendUser>().UserId();
    }
    void signIn() {
        get<SocialService>().SetSignInOnStart(true);
        get<SocialService>().SignIn();
        game->Settle();
    }
    std::string copyInCloud() {
        open("visitor", lost);
        signIn();
        return get<SocialUser>().SocialBackendUser->value_or(Credentials()).UserId;
    }

    Scratch folder;
    Journal journal;
    LogCapture log;
    std::optional<BareBackend> game;
};

TEST_F(Accounts, AreMadeOnceAndOnlyARefusalCallsThemWrong) {
    for (const Reply& reply : {lost, refused, Reply{R"({"success":false,"token":"a.b.c"})"},
                               Reply{R"({"success":true,"token":"no dots","pin":1})"}}) {
        EXPECT_EQ(start("phone", reply), "failed:") << reply.Body;
        EXPECT_FALSE(get<JWTUtil>().IsUserTokenAvailable());
    }
    EXPECT_EQ(start("phone", welcome("anna")), "in:anna");
    const std::string device = get<DeviceIdHandler>().Id();

    const std::pair<Reply, const char*> cases[] = {
        {refused, "refused:anna"},
        {{R"({"success":false})"}, "refused:anna"},
        {{R"({"success":false,"error":"banned"})"}, "refused:anna"},
        {lost, "failed:anna"},
        {{refused.Body, 500}, "failed:anna"},
        {{"<html>"}, "failed:anna"},
        {{"{}"}, "failed:anna"},
        {welcome("anna"), "in:anna"},
    };
    for (const auto& [reply, outcome] : cases) {
        EXPECT_EQ(start("phone", reply), outcome) << reply.Body;
        EXPECT_EQ(game->Server.Asked(), "POST /user/login");
        EXPECT_THAT(*game->Server.Sent[0].Body, HasSubstr(R"("userId":"anna","pin":"735190")"));
        EXPECT_EQ(get<PlayerAuthenticator>().IsLoggedIn(), outcome == std::string("in:anna"));
    }
    EXPECT_EQ(get<DeviceIdHandler>().Id(), device);
}

TEST_F(Accounts, AreFoundInEitherStoreAlsoFromBeforeTheirProtection) {
    const std::pair<const char*, const char*> stores[] = {
        {"preferences.json", R"({"USER_ID":"anna","USER_PIN":735190,"UserToken":"plain-token"})"},
        {"user.cry", R"({"_userId":"anna","_currentPin":"735190"})"},
    };
    for (const auto& [name, text] : stores) {
        const Files device(folder / name);
        device.Write(name, text);
        EXPECT_EQ(start(name, welcome("anna")), "in:anna");
        EXPECT_THAT(device.Read(name), Not(testing::ContainsRegex("735190|plain-token")));
        game.reset();
        device.Delete(name);
        EXPECT_EQ(start(name, welcome("other")), "in:anna");
        EXPECT_EQ(get<BackendUser>().CurrentPin(), "735190");
    }
}

TEST_F(Accounts, OfOneFolderHaveADeviceIdForEachMachine) {
    const auto idOn = [this](const char* machine) {
        BareBackend copy(
            [&](Container& context) {
                context.Get<DeviceInfo>().HasLastingId = *machine;
                context.Get<DeviceInfo>().Id = machine;
            },
            folder / "phone");
        return copy.Get<DeviceIdHandler>().Id();
    };
    Files(folder / "phone").Write("preferences.json", R"({"DEVICE_ID":"of an earlier version"})");
    EXPECT_EQ(idOn("laptop"), "of an earlier version");
    EXPECT_EQ(idOn("laptop"), "of an earlier version");
    const std::string onTablet = idOn("tablet");
    EXPECT_NE(onTablet, "of an earlier version");
    EXPECT_EQ(idOn("tablet"), onTablet);
    EXPECT_EQ(idOn(""), onTablet) << "this machine may be the same one";
    EXPECT_EQ(idOn("laptop"), "of an earlier version");
    EXPECT_EQ(idOn("tablet"), onTablet);
    EXPECT_THAT(idOn("phone"), Not(testing::AnyOf("of an earlier version", onTablet)));
}

TEST_F(Accounts, StayUntouchedUntilANewOneExists) {
    start("phone", welcome("anna"));
    const auto startOver = [&](const Reply& creation) {
        start("phone", refused);
        game->Server.Replies = {{"PUT /user/create", {creation}}, {"POST /savegame", {{}}}};
        game->Server.Asked();
        const auto tell = [this](bool isNew) { journal.Write(isNew ? "new" : "old"); };
        get<AsyncProcessor>().Start(get<SaveGameLoader>().StartNewAccount(tell));
        const std::string outcome = settle();
        return outcome + ' ' + game->Server.Asked();
    };
    for (const Reply& reply : {lost, Reply{R"({"success":true,"token":"a.!.c","pin":1})"}}) {
        EXPECT_EQ(startOver(reply), "old:anna PUT /user/create?locale=de");
        EXPECT_EQ(get<JWTUtil>().GetUserToken(), tokenOf("anna"));
    }
    EXPECT_EQ(startOver(welcome("ben")), "new:ben PUT /user/create?locale=de, POST /savegame");
    EXPECT_EQ(game->Server.Sent.back().Headers.back().second, "Bearer " + tokenOf("ben"));
}

TEST_F(Accounts, OutlastTheTimeInWhichTheirKeyIsMissing) {
    start("phone", welcome("anna"));
    std::filesystem::rename(folder / "keys", folder / "mislaid");
    EXPECT_EQ(start("phone", welcome("ben")), "refused:");
    EXPECT_EQ(game->Server.Asked(), "");

    std::filesystem::remove_all(folder / "keys");
    std::filesystem::rename(folder / "mislaid", folder / "keys");
    EXPECT_EQ(start("phone", welcome("anna")), "in:anna");
}

TEST_F(Accounts, AreSwitchedByARestartAndLeaveNoSecretReadable) {
    start("phone", welcome("anna"));
    signIn();
    LoginService& login = get<LoginService>();
    login.OnAccepted.Add([this] { journal.Write("sure?"); });
    login.OnWrongCredentials.Add([this] { journal.Write("wrong"); });
    login.OnCheckFailed.Add([this] { journal.Write("unknown"); });
    login.OnCanceled.Add([this] { journal.Write("stays"); });
    const auto attempt = [&](const std::string& pin, const Reply& reply) {
        game->Server.Replies["POST /user/login"] = {reply};
        login.AttemptLogin({"ben", pin});
        return settle();
    };
    EXPECT_EQ(attempt("", welcome("ben")), "wrong:anna");
    EXPECT_EQ(attempt("735190", refused), "wrong:anna");
    for (const Reply& reply : {lost, Reply{refused.Body, 429}, Reply{R"({"pin" is 735190)"}})
        EXPECT_EQ(attempt("735190", reply), "unknown:anna");
    EXPECT_EQ(attempt("735190", welcome("ben")), "sure?:anna");
    login.Cancel();
    login.Restart();
    EXPECT_EQ(settle(), "stays:anna");

    game->Saves.Initialize({});
    game->Server.Replies["POST /savegame"] = {{"", 500}, {}};
    for (const char* outcome : {"stays:anna", "restart:anna"}) {
        EXPECT_EQ(attempt("735190", welcome("ben")), "sure?:anna");
        login.Restart();
        EXPECT_EQ(settle(), outcome) << "nobody leaves a kingdom that is not saved";
        EXPECT_EQ(get<BackendUserService>().HasPendingSwitch(), outcome == std::string("restart:anna"));
    }
    EXPECT_EQ(get<JWTUtil>().GetUserToken(), tokenOf("anna")) << "the last save still belongs to Anna";

    std::string readable;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder / ""))
        if (file.is_regular_file()) readable += ReadFile(file);
    EXPECT_THAT(readable, HasSubstr("LOGINSERVICE_USER_PIN"));
    EXPECT_THAT(readable + log.Text(), Not(HasSubstr("735190")));
    EXPECT_THAT(readable + log.Text(), Not(HasSubstr(".signature")));

    EXPECT_EQ(start("phone", lost), "in:ben");
    EXPECT_EQ(get<JWTUtil>().GetUserToken(), tokenOf("ben"));
    EXPECT_TRUE(get<SocialUser>().BackendUserDifferenceHandled);
    EXPECT_EQ(start("phone", lost), "failed:ben") << "a switch counts once";
    EXPECT_EQ(copyInCloud(), "ben");
}

TEST_F(Accounts, FollowThePlayerToANewDevice) {
    open("phone", welcome("anna"));
    signIn();
    EXPECT_EQ(logIn(), "in:anna");
    EXPECT_TRUE(get<SocialUser>().BackendUserDifferenceHandled);

    open("tablet", lost);
    get<JWTUtil>().SaveUserToken("of somebody else");
    signIn();
    EXPECT_EQ(logIn(), "in:anna");
    EXPECT_TRUE(get<SocialUser>().BackendUserDifferenceHandled);
    EXPECT_FALSE(get<JWTUtil>().IsUserTokenAvailable());
}

TEST_F(Accounts, StartWithoutACloudThatFailsAndLeaveItsCopyAlone) {
    const Files cloud(folder / "cloud/saves");
    cloud.Write("SocialBackendUser", "sealed:by somebody else");
    open("phone", welcome("anna"));
    signIn();
    EXPECT_EQ(logIn(), "in:anna");
    EXPECT_TRUE(get<SocialUser>().BackendUserDifferenceHandled);
    EXPECT_EQ(cloud.Read("SocialBackendUser"), "sealed:by somebody else");
}

TEST_F(Accounts, AreNoQuestionAnyMoreAfterASignOut) {
    start("phone", welcome("anna"));
    signIn();
    start("tablet", welcome("ben"));
    signIn();
    const auto& question = get<SocialBackendUserDifferenceHandler>();
    ASSERT_TRUE(question.IsAsking);
    get<SocialService>().SignOut();
    EXPECT_FALSE(question.IsAsking);
}

// Anna's account is in the cloud, Ben's on the tablet. The player has to choose one.
TEST_F(Accounts, ThatDifferFromTheCopyAreThePlayersChoice) {
    const struct {
        bool IsPlaying, Adopts;
        Reply Check;
        std::string Outcome, Token, NextStart, Copy;
    } cases[] = {
        {false, false, lost, ":ben", "ben", "in:ben", "ben"},
        {false, true, welcome("anna"), ":anna", "anna", "in:anna", "anna"},
        {true, true, welcome("anna"), "restart:ben", "ben", "in:anna", "anna"},
        {false, true, refused, ":ben", "ben", "in:ben", "anna"},
        {false, true, lost, ":ben", "ben", "in:ben", "anna"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        game.reset();
        std::filesystem::remove_all(folder / "");
        start("phone", welcome("anna"));
        signIn();
        start("tablet", welcome("ben"));
        get<SocialService>().SetSignInOnStart(true);
        start("tablet", welcome("ben"));
        if (each.IsPlaying) game->Saves.Initialize({});

        auto& question = get<SocialBackendUserDifferenceHandler>();
        ASSERT_TRUE(question.IsAsking);
        game->Server.Replies["POST /user/login"] = {each.Check};
        if (each.Adopts) question.AdoptCloudAccount();
        question.KeepDeviceAccount();  // closing the popup calls this, too
        EXPECT_EQ(get<SocialUser>().BackendUserDifferenceHandled, !each.Adopts) << "no load before the verdict";
        game->Server.Replies["POST /savegame"] = {{}};
        EXPECT_EQ(settle(), each.Outcome);
        EXPECT_FALSE(question.IsAsking);
        EXPECT_EQ(question.HasFailed, each.Adopts && each.Check.Body != welcome("anna").Body);
        EXPECT_EQ(get<SocialUser>().BackendUserDifferenceHandled, !each.IsPlaying);
        EXPECT_EQ(get<JWTUtil>().GetUserToken(), tokenOf(each.Token));
        EXPECT_EQ(start("tablet", welcome("")), each.NextStart);
        EXPECT_EQ(copyInCloud(), each.Copy);
    }
}

}

TEST(TheOtherStores, KeepNoCopyOfTheAccount) {
    const LogCapture log;
    BareBackend game([](Container& context) {
        context.Single<AmazonSavegameService>();
        context.Single<AmazonSocialService>();
        context.Single<GameCenterSocialBackendUserSaver>();
    });
    EXPECT_FALSE(game.Get<AmazonSocialService>().ShouldShowSocialAchievementsButton());
    std::string answer;
    game.Get<AmazonSavegameService>().Read("SocialBackendUser", [&](CloudStatus status, const CloudSave& save) {
        answer = NameOf(status) + ':' + save.Bytes;
    });
    EXPECT_EQ(answer, "Success:");
    EXPECT_THAT(log.Text(), HasSubstr("AmazonSavegameService:OpenGameData shouldn't be called."));

    game.Get<BackendUserService>().SaveUserCredentials({"anna", "0735"});
    SocialUser& social = game.Get<SocialUser>();
    social.SignedIn = true;
    EXPECT_EQ(*social.SocialBackendUser, game.Get<BackendUser>().Account());
    social.SaveBackendUser = true;
    EXPECT_FALSE(social.SaveBackendUser);

    game.Design.Register<SteamManagerInstaller>();
    game.Design.Add(R"([ { "name": "Steam", "SteamManagerInstaller": {} } ])", "steam.json");
    const Ref<Node> steam = &game.World.Make("Steam", game.World.Root());
    game.Settle();
    EXPECT_FALSE(steam);
}

TEST(TheCopyOfTheAccount, HoldsNothingUpWhenTheCloudRaisesErrors) {
    struct BrokenCloud : AmazonSavegameService {
        void Read(const std::string&, Callback<CloudStatus, CloudSave>) override { throw std::runtime_error("away"); }
    };
    const LogCapture log;
    BareBackend game;
    SocialUser social;
    const BackendUser user;
    BrokenCloud cloud;
    const SocialBackendUserSaver saver(social, user, cloud, game.Clock, game.World);
    social.SignedIn = true;
    EXPECT_TRUE(social.SocialBackendUserChecked && social.BackendUserDifferenceHandled);
    EXPECT_FALSE(social.SaveBackendUser) << "there may well be a copy, which must not be overwritten";
    EXPECT_THAT(log.Text(), HasSubstr("Error while opening game data: away | GooglePlaySavegameService"));
}
