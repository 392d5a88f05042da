/*
 * Tests accounts over the server's own calls: logging in, tokens, profiles, social links and
 * administration. Every test gets a fresh server with one player from the fixture, and makes more
 * callers with NewPlayer where it needs them. A caller carries its id, pin and token, so replacing
 * one of these plays a stranger or an expired login. Changed options take effect at the next
 * Restart, which keeps the data.
 */
#include <gmock/gmock.h>

#include "caller.hpp"
#include "program.hpp"

using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

// Joins the test framework's fixture with the server, so that the tests use server, player and
// options directly.
struct Accounts : testing::Test, ServerWithPlayer {};

TEST_F(Accounts, OutliveTheServerWithoutTheirPinsBeingReadable) {
    EXPECT_THAT(player.Id, MatchesRegex("[a-z0-9]+"));
    EXPECT_THAT(player.Pin, MatchesRegex("[1-9][0-9]{8}"));
    Restart();
    // This call still uses the token from before the restart, which must remain valid.
    EXPECT_EQ(player("GET /user/pin")["pin"], player.Pin);
    EXPECT_EQ(player.LogIn()["pin"], player.Pin);
    EXPECT_EQ(player("GET /version/authorizedGet")["tokenData/locale"], "de");

    // The server has to be stopped before its file is read as plain bytes.
    server.reset();
    const std::string file = engine::Files(options.DataFolder).Read("server.sqlite");
    // Finding the id proves that this is the right file. Without it, the missing pin would prove
    // nothing.
    EXPECT_THAT(file, HasSubstr(player.Id));
    EXPECT_THAT(file, Not(HasSubstr(player.Pin)));
}

TEST_F(Accounts, RefuseWrongPairsWithAReason) {
    const Caller other = NewPlayer();
    // Another player's pin, no pin, an unknown id, an id that would alter an SQL condition if it
    // were pasted in, and an id the player has not got from the server. All of them get the same
    // status.
    const std::pair<std::string, std::string> pairs[] = {
        {player.Id, other.Pin}, {player.Id, ""}, {"nobody", player.Pin}, {"' OR ''='", player.Pin}, {"rival1", ""}};
    for (const auto& [id, pin] : pairs) {
        Caller stranger = player;
        std::tie(stranger.Id, stranger.Pin) = std::tie(id, pin);
        const Said said = stranger.LogIn();
        EXPECT_EQ(said.Status, 401) << id;
        EXPECT_THAT(said.Text, testing::StartsWith(R"({"success":false,"error":")"));
    }
}

TEST_F(Accounts, GetANewPinFromWhoRunsTheServerOnItsMachine) {
    player("POST /user/update", R"({"name":"account.wheel.names.4;account.wheel.surnames.4","level":7})");
    // Runs the server program from the folder of this test program, on the same data and keys as
    // the running server.
    const auto start = [&](std::vector<std::string> wish) {
        std::vector<std::string> command{
            std::filesystem::read_symlink("/proc/self/exe").replace_filename("kingdom_server"),
            "--data",
            options.DataFolder,
            "--keys",
            options.KeyFolder,
            "--design",
            "design"};
        command.insert(command.end(), wish.begin(), wish.end());
        return Program(command);
    };
    // The name is stored as ids but listed in words: names.4 and surnames.4 are Rosa Flint.
    EXPECT_THAT(start({"--accounts"}).ReadAll(), MatchesRegex(player.Id + "  20[-0-9]+  7  Rosa Flint\n"));
    EXPECT_EQ(start({"--new-pin", "nobody"}).ReadAll(), "");
    // ReadLine returns with the first line, while ReadAll would wait for ever if the program went
    // on as a server.
    for (const char* option : {"--new-pin", "--appoint", "--public", "--settings"})  // as with an empty shell variable
        EXPECT_EQ(start({option, ""}).ReadLine(), "") << option;
    // The empty and unknown ids must not have changed this player's pin.
    EXPECT_EQ(player.LogIn().Status, 200);

    const std::string pin = start({"--new-pin", player.Id}).ReadAll();
    // The running server has to notice the new pin without a restart.
    EXPECT_EQ(player.LogIn().Status, 401);
    // The pin is printed with a line break, which is not part of it.
    player.Pin = pin.substr(0, pin.find('\n'));
    EXPECT_EQ(player.LogIn()["pin"], player.Pin);
}

TEST_F(Accounts, AreNotCalledWrongWhenTheServerHasLostItsKey) {
    // With another key the stored pin cannot be checked. This is the server's failure, so it is
    // 500 and not 401, which would tell the player that the pin is wrong. New accounts work with
    // the new key.
    options.KeyFolder = scratch / "other keys";
    Restart();
    EXPECT_EQ(player.LogIn().Status, 500);
    EXPECT_EQ(NewPlayer().LogIn().Status, 200);
}

TEST_F(Accounts, TakeOnlyTokensThatAreSignedAndYoung) {
    const std::string own = player.Token, other = NewPlayer().Token;
    // Keeps the last dot: "h.p.s" becomes "h.p.", a token of three parts whose signature is empty.
    const auto withoutSignature = [](const std::string& token) { return token.substr(0, token.rfind('.') + 1); };
    const std::string noAlgorithm =
        engine::ToBase64Url(R"({"alg":"none"})") + withoutSignature(own).substr(own.find('.'));
    // No token, no signature, a header that asks for no check, a part too many, another player's
    // content under this player's signature, and a token from a different server.
    for (const std::string& forged :
         {std::string(), withoutSignature(own), noAlgorithm, own + ".x",
          withoutSignature(other) + own.substr(own.rfind('.') + 1), ServerWithPlayer().player.Token}) {
        player.Token = forged;
        EXPECT_EQ(player("GET /user/pin").Status, 401) << forged;
    }
    player.Token = own;
    // One hour before its end the token can still be exchanged. An hour later the old one has
    // reached its full life and is refused, while the new one goes on.
    PassHours(options.TokenLife.TotalHours() - 1);
    const std::string refreshed = player("GET /user/refreshtoken")["token"];
    PassHours(1);
    EXPECT_EQ(player("GET /user/pin").Status, 401);
    player.Token = refreshed;
    EXPECT_EQ(player("GET /user/pin").Status, 200);
}

TEST_F(Accounts, ShowWhatEitherKindOfUpdateHasSet) {
    // Names and pictures come under different fields in the two kinds of update. A null name
    // leaves the former one, and the later picture replaces the earlier.
    player("POST /user/update", R"({"name":"Jörg;1","imageURL":"portrait_02","level":7})");
    EXPECT_EQ(player("POST /user/update", R"({"userName":null,"pictureURL":"/pictures/baron.png"})")["user/userName"],
              "Jörg;1");
    const Said seen = NewPlayer()("GET /user/get?userID=" + player.Id);
    EXPECT_EQ(seen["profile/profileImageURL"], "/pictures/baron.png");
    EXPECT_EQ(seen["profile/level"], "7");
    EXPECT_EQ(seen["profile/leagueData/chatRoom"], player.Id);
    EXPECT_EQ(seen.At("profile/seasonData").Kind, engine::Json::Null);
    // An unknown player is not an error for the one who asks.
    EXPECT_EQ(player("GET /user/get?userID=gone")["success"], "true");
}

TEST_F(Accounts, ShowOthersOnlyWhatTheirGamesHaveRoomForAndMayLoad) {
    const std::string wheels = "account.wheel.names.2;account.wheel.surnames.7";
    // Ordinary names are cut to 40 characters. The pair of wheel ids has 46 but stays whole, since
    // half an id could not be translated. Pictures from other hosts become empty, also when the
    // address begins with two slashes and so resembles a path on this server.
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"name", std::string(200, 'W'), std::string(40, 'W')},
        {"name", wheels, wheels},
        {"imageURL", "http://127.0.0.1:22/", ""},
        {"imageURL", "profil-kreis-4", "profil-kreis-4"},
        {"pictureURL", "//far.example/a.png", ""},
    };
    for (const auto& [field, sent, shown] : cases) {
        player("POST /user/update", "{\"" + field + "\":\"" + sent + "\"}");
        const Said profile = NewPlayer()("GET /user/get?userID=" + player.Id);
        EXPECT_EQ(profile[field == "name" ? "profile/userName" : "profile/profileImageURL"], shown) << sent;
    }
}

TEST_F(Accounts, AreFoundByTheSocialIdThatWasLinkedLast) {
    const std::string link = R"({"socialKey":"Google","socialID":"g1"})",
                      nobody = R"({"success":false,"token":"","pin":0})";
    Caller second = NewPlayer(), asking = NewPlayer();
    // Logs in with what the server returns for the social id, and tells whose account it is.
    const auto linked = [&] { return Caller("").Become(asking("POST /user/getSocial", link)).Id; };
    EXPECT_EQ(asking("POST /user/getSocial", link).Text, nobody);
    player("POST /user/updateSocial", link);
    EXPECT_EQ(linked(), player.Id);
    second("POST /user/updateSocial", link);
    // The link has passed to the second player, so the first one's removal must not touch it.
    player("POST /user/removeSocial", link);
    EXPECT_EQ(linked(), second.Id);
    second("POST /user/removeSocial", link);
    EXPECT_EQ(asking("POST /user/getSocial", link).Text, nobody);

    player("POST /user/updateSocial", link);
    // An appointed account can no longer be reached through its social id.
    server->Appoint(player.Id);
    EXPECT_EQ(asking("POST /user/getSocial", link).Text, nobody);
}

TEST_F(Accounts, OfPlayersAdministerNothing) {
    for (const char* call : {"POST /admin/createDefaultAccount", "POST /admin/createAccount", "GET /admin/refreshtoken",
                             "DELETE /admin/deleteUser", "GET /admin/getBannedUsers", "DELETE /admin/deleteBan",
                             "POST /admin/values", "PUT /ranking/addSeason", "PUT /ranking/updateSeason",
                             "PUT /chat/addChatConfig", "DELETE /chat/removeChatConfig", "POST /clock?seconds=1"})
        EXPECT_EQ(player(call, "{}").Status, 403) << call;
    // Even the right id and pin do not open the administrator's login to a player.
    EXPECT_EQ(player("POST /admin/login", R"({"userName":")" + player.Id + R"(","pin":")" + player.Pin + "\"}").Status,
              403);
}

TEST_F(Accounts, AreDeletedAndBannedByTheAdministratorOfTheSettings) {
    options.FirstAdministrator = {"steward", "246810"};
    Restart();
    Caller steward(server->Address());
    EXPECT_EQ(steward("POST /admin/createDefaultAccount", "POST").Status, 200);
    // The default account can be made once.
    EXPECT_EQ(steward("POST /admin/createDefaultAccount", "POST").Status, 403);
    steward.Become(steward("POST /admin/login", R"({"userName":"steward","pin":"246810"})"));
    // An administrator cannot take a name that is already a player's id.
    EXPECT_EQ(steward("POST /admin/createAccount", R"({"name":")" + player.Id + "\"}").Status, 400);
    // From here on the calls are made as the deputy, so a created account has to have the same
    // powers.
    steward.Become(steward("POST /admin/createAccount", R"({"name":"deputy"})"));

    const std::string link = R"({"socialKey":"Facebook","socialID":"f1"})";
    // The player gets a link, a save and a match first, so that the deletion has more to deal with
    // than a bare account.
    player("POST /user/updateSocial", link);
    player("POST /savegame", SaveOf("1"));
    player("GET /match/find");
    EXPECT_EQ(steward("DELETE /admin/deleteUser?ban=true&userId=" + player.Id)["deleted"], "true");
    // The token has not expired, but its account is gone.
    EXPECT_EQ(player("GET /savegame?key=LocalData").Status, 401);
    // The ban holds for the social id, so a new account does not get round it.
    EXPECT_EQ(NewPlayer()("POST /user/updateSocial", link).Status, 403);

    // Without a name for the ban nothing is lifted, least of all every ban.
    EXPECT_EQ(steward("DELETE /admin/deleteBan").Status, 400);
    EXPECT_EQ(steward("GET /admin/getBannedUsers")["bannedUsers/0/userId"], player.Id);
    EXPECT_EQ(steward("DELETE /admin/deleteBan?socialProfileId=f1")["deletedEntries"], "1");
    EXPECT_EQ(NewPlayer()("POST /user/updateSocial", link).Status, 200);
}
