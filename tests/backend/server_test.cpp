// Tests of the backend with the real HTTP client and the real local server.
#include <gmock/gmock.h>

#include <thread>

#include "backend/accounts/auth_service.hpp"
#include "backend/accounts/player_authenticator.hpp"
#include "backend/endpoints/chat_backend.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/endpoints/season_backend.hpp"
#include "backend/endpoints/time_backend.hpp"
#include "backend/modules/admin_service.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/save/save_game_loader.hpp"
#include "backend/save/setup.hpp"
#include "engine/core/application.hpp"
#include "engine/design/design.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/setup.hpp"
#include "journal.hpp"
#include "server/local_server.hpp"
#include "test_backend.hpp"

using namespace engine;

namespace {

// Joins a client world and a real server in one process through HTTP. SetUp leaves a phone logged
// in with its save game loaded, and tests may end either side and start it again over the same
// folders.
class Served : public testing::Test {
protected:
    template <class T> T& get() { return game->Root().Context().Get<T>(); }

    // Data and keys lie in the scratch folder and outlast the server object. Passing the former
    // port lets a game that is still running reach the new server.
    void serve(int port = 0) {
        server.emplace(server::Options{
            .DataFolder = folder / "server", .KeyFolder = folder / "keys", .DesignFolder = "design", .Port = port});
    }
    // Ends the running game first, which saves its progress, and then goes through the whole
    // start: sign in, time, log in, load. Each step needs the one before it.
    void start(const std::string& device) {
        game.reset();
        game.emplace(design, [&](Container& context) {
            context.Single<HttpClient>();
            context.Single<RestartsAskedFor, IRestartService>();
            // Keys and the cloud folder lie beside the device folder, not in it, so "phone" and
            // "tablet" have separate files but belong to the same player.
            BindUpToBackend(context, folder / device);
        });
        get<RequestHandler>().InitializeServer("http://127.0.0.1", server->Port());
        get<SocialService>().SignIn();
        while (!get<SocialUser>().SignedIn || !get<SocialUser>().SocialBackendUserChecked) game->Step(0);
        get<TimeSyncService>().SyncTime();
        run(get<PlayerAuthenticator>().Login());
        run(get<SaveGameLoader>().Load());
        // A failed ASSERT leaves only this method: the node below is not attached, but the calling
        // test goes on.
        ASSERT_TRUE(get<TimeSyncService>().IsSynced() && saves().IsLoaded()) << log.Text();
        // The saving part joins only after the load, so it has nothing to do with a container that
        // is not loaded yet.
        game->Attach(std::make_unique<Node>("Kingdom"), game->Root(), backend::save::Bind);
    }
    void run(Routine routine) {
        get<AsyncProcessor>().Start(std::move(routine));
        settle();
    }
    // Steps before it asks, so that a routine just started can send its request and make the
    // client busy. The short sleep gives the server time to answer.
    void settle() {
        do {
            game->Step(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        } while (get<HttpClient>().IsBusy());
    }
    // Only for requests that should succeed. Tests that expect a refusal call settle and look at
    // Failure themselves.
    template <class T> T answerTo(const Request<T>& request) {
        settle();
        EXPECT_TRUE(!request->Failure && request->Answer.success) << log.Text();
        return request->Answer;
    }
    RemoteSaveLoadService& saves() { return get<RemoteSaveLoadService>(); }

    void SetUp() override {
        foundation::Register(design);
        serve();
        start("phone");
    }

    // Members are destroyed in reverse order: the game ends while the server can still take its
    // last save, and the folder goes after both.
    Scratch folder;
    LogCapture log;
    Design design;
    std::optional<server::LocalServer> server;
    std::optional<World> game;
};

TEST_F(Served, ProgressOutlivesTheGameTheTokenAndTheServer) {
    // The number is 2^53 + 1, which a double would round to 9007199254740992. The comparison below
    // thus also shows that the text passes through unchanged.
    const std::string town = R"({"Name":"Mühle","Money":9007199254740993,"$version":"v1"})";
    saves().SetText("Town", town);
    // Town has not been saved yet, so the end of the game in start must send it, with the server's
    // clock already 31 days ahead.
    server->MoveClock(TimeSpan::FromDays(31));
    start("phone");
    EXPECT_EQ(saves().GetText("Town"), town);
    EXPECT_FALSE(saves().HasUnhandledDeviceMismatchMessages);
    EXPECT_GT((get<TimeSyncService>().UtcNow() - DateTime::UtcNow()).TotalDays(), 30);

    // Read before the server goes, because the running game knows only this port.
    const int port = server->Port();
    server.reset();
    saves().SetText("Town", "larger");
    const auto unheard = saves().Save();
    settle();
    EXPECT_EQ(unheard->Failure.value().errorType, RequestError::NetworkError);
    serve(port);
    // Save found no server, so "larger" reaches it when the phone's game ends in here. The tablet
    // then loads it as the save of another device.
    start("tablet");
    EXPECT_EQ(saves().GetText("Town"), "larger");
    EXPECT_TRUE(saves().HasUnhandledDeviceMismatchMessages);
    const auto date = answerTo(get<SaveGameService>().LoadGame<std::int64_t>(DataSaveHandler::SaveDateKey));
    EXPECT_NEAR((get<TimeSyncService>().UtcNow() - DateTime::FromBinary(date.saveGame.value())).TotalSeconds(), 0, 60);
}

TEST_F(Served, UpdatesOfTheSaveGameArriveAlsoAfterASaveWithoutAnAnswer) {
    // Reads the town back from the server, not from the client's own container.
    const auto update = [&](const std::string& town) {
        saves().SetText("Town", town);
        saves().UpdateToBackend({}, [](const RequestError& error) { ADD_FAILURE() << error.message; });
        settle();
        return answerTo(saves().LookAtStored()).saveGame.value().Data.at("Town");
    };
    EXPECT_EQ(update("small"), "small");
    EXPECT_EQ(update("larger"), "larger");
    saves().SetText("Town", "largest");
    // Returns without an answer, so the server may hold "largest" while the client last heard of
    // "larger". A difference taken from "larger" to "larger" would be empty and leave the wrong
    // town stored.
    saves().SaveSync(RequestHandler::Waiting::UntilSent);
    EXPECT_EQ(update("larger"), "larger");
}

TEST_F(Served, TheSessionKeepsTheTokenOfALogInUntilItLogsOut) {
    AuthService& session = get<AuthService>();
    const BackendUser& user = get<BackendUser>();
    session.Logout();
    // Not passed to answerTo, since the wrong pin must fail. Its answer must not put a user into
    // the session.
    session.LoginUser({user.UserId(), "1"});
    settle();
    EXPECT_EQ(session.GetUserId(), "");
    answerTo(session.LoginUser({user.UserId(), user.CurrentPin()}));
    EXPECT_EQ(session.GetUserId(), user.UserId());
}

TEST_F(Served, EveryClientUnderstandsItsAnswers) {
    const std::string me = get<BackendUser>().UserId();
    // Has no settle of its own: the answerTo in the next line also waits for this request, so
    // check is ready when it is read.
    const auto check = get<AuthenticationService>().IsUserValid({me, "1"});
    answerTo(get<SocialBackend>().UpdateSocialProfile("Anna", "portrait", 7));
    EXPECT_TRUE(AuthenticationService::IsRefused(check));
    EXPECT_EQ(answerTo(get<AuthBackend>().GetProfile(me)).profile.level, 7);
    EXPECT_EQ(answerTo(get<AuthBackend>().UpdateProfile({.userName = "Ann"})).user._id, me);
    EXPECT_EQ(answerTo(get<VersionInfoService>().AuthorizedGet()).tokenData.userId, me);
    answerTo(get<SocialBackend>().UpdateSocial("Google", "anna"));
    // The entry of the social account must hold the same pin as the player's own account.
    EXPECT_EQ(answerTo(get<SocialBackend>().GetSocial("Google", "anna")).Pin(),
              answerTo(get<AuthBackend>().GetPin()).pin);
    answerTo(get<SocialBackend>().RemoveSocial("Google"));

    MatchBackend& matches = get<MatchBackend>();
    // Sent and returned as text, so even the order of the fields has to survive.
    const std::string deck = R"({"Deck":[{"Id":"SmallAxe","Level":2}],"$version":"OpponentDeckData_v1"})";
    answerTo(matches.UpdateGameData(deck));
    EXPECT_EQ(answerTo(matches.GetGameData(me)).gameData, deck);
    answerTo(matches.CancelMatch(answerTo(matches.FindMatch()).matchID));
    EXPECT_GT(answerTo(matches.FinishMatch(answerTo(matches.FindMatch()).matchID, me)).match.scoreWinner, 0);
    EXPECT_THAT(answerTo(matches.GetMatches(0, 1e14, 0, 10)).matches, testing::Not(testing::IsEmpty()));
    EXPECT_EQ(answerTo(matches.GetRank(me)).ranks.at(0).chatRoom, me);
    EXPECT_EQ(answerTo(matches.GetRanks(3, 2, 5)).ranks.at(0).rank, 2);

    SeasonBackend& seasons = get<SeasonBackend>();
    const int season = answerTo(seasons.GetCurrentSeason()).seasons.at(0).seasonID;
    answerTo(seasons.AddScore(season, 40));
    EXPECT_EQ(answerTo(seasons.GetRank(season)).rank.value().score, 40);
    EXPECT_EQ(answerTo(seasons.GetRanks(season, 0, 1)).ranks.size(), 1);
    EXPECT_EQ(answerTo(get<ChatConfigBackend>().GetAllMessages(1e14, "sfl", 3)).messages.at(2).room.name, "sfl");

    LocalData changed = saves().Container();
    // In a path like /saveGame/Data/Gold an unescaped slash in the key would point to b inside a.
    changed.Data["a/b"] = "1";
    answerTo(get<SaveGameService>().UpdateGame("LocalData", saves().Container(), changed));
    EXPECT_EQ(answerTo(saves().LookAtStored()).saveGame.value().Data, changed.Data);
    // Comes last, because it removes the save game that the lines above read.
    EXPECT_EQ(answerTo(get<SaveGameService>().DeleteGame("LocalData")).deletedEntries, 1);
}

TEST_F(Served, AnAdministratorPatchesBansAndPardonsAndAPlayerCannot) {
    AdminService& admin = get<AdminService>();
    const Credentials chief = get<BackendUser>().Account();
    const auto refused = admin.GetBannedUsers({}, {});
    settle();
    EXPECT_EQ(refused->Failure.value().responsCode, 403);

    server->Appoint(chief.UserId);
    // The present token was given to an ordinary player, so it is dropped before the log in as
    // administrator.
    get<JWTUtil>().DeleteUserToken();
    const std::string token = answerTo(admin.AdminLoginUser({chief.UserId, chief.CurrentPin})).token;
    answerTo(admin.CreateAccount({"deputy"}));
    // Creating an account for somebody else must leave the administrator's own token in place.
    EXPECT_EQ(get<JWTUtil>().GetUserToken(), token);
    answerTo(admin.RefreshToken());
    const PatchObject patch{"add", "/saveGame/Data/Gold", {Json::String, "5"}};
    EXPECT_EQ(answerTo(admin.UpdateValues("LocalData", {patch}, chief.UserId)).updatedValues, 1);

    EXPECT_TRUE(answerTo(admin.DeleteUser("deputy", true)).banned);
    EXPECT_EQ(answerTo(admin.GetBannedUsers({}, 50)).bannedUsers.at(0).userId, "deputy");
    // The only entry is found without a first argument and no longer with 1, so the counting
    // starts at zero.
    EXPECT_TRUE(answerTo(admin.GetBannedUsers(1, 50)).bannedUsers.empty());
    // Without escaping, this text would add a userId to the query and lift the ban. The count of
    // 0, and then 1 in the next line, show that it stays one value.
    EXPECT_EQ(answerTo(admin.DeleteBan({}, {}, "a&userId=deputy")).deletedEntries, 0);
    EXPECT_EQ(answerTo(admin.DeleteBan("deputy", {}, "a@b")).deletedEntries, 1);
}

}
