// How the player opens their kingdom on a second device. If anything fails on the way, both accounts must be kept.
#include <set>

#include "household.hpp"

namespace {

std::string openSettings(Game& game) {
    game.Play("tap MenuButton\n tap Drawer/Account\n tap SettingsTab\n until OwnId shown");
    return game.Ask("text OwnId/Value");
}

class ASecondDevice : public testing::Test {
protected:
    Game play(const std::string& device) { return Game(_machine, {"--server", _address, "--data", _machine / device}); }

    static void restart(Game& game, const std::string& popup) {
        game.Play("tap " + popup + "/Yes\n until LoadingScreen/Cover shown 30\n until LoadingScreen/Cover gone 30");
    }
    std::string linkedAccount() {
        server::Database database(_machine / "server/server.sqlite");
        return database.First<std::string>("SELECT account FROM links").value_or("");
    }
    void awaitLink(Game& game, const std::string& account) {
        for (int attempt = 0; attempt < 100 && linkedAccount() != account; ++attempt) game.Play("wait 0.1");
        EXPECT_EQ(linkedAccount(), account);
    }

    const Scratch _machine;
    server::Options _options{_machine / "server", _machine / "keys", "design"};
    std::optional<server::LocalServer> _server{_options};
    const std::string _address = _server->Address();
};

TEST_F(ASecondDevice, GetsTheKingdomByIdAndPin) {
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    const std::string pin = phone.Ask("text OwnPin/Value");
    phone.End();

    Game tablet = play("tablet");
    const std::string ownId = openSettings(tablet);
    tablet.Play(R"(
        tap OwnId
        tap ChangeAccount
        tap AccountChangeUserPopup(Clone)/Yes
        tap Other/Back
        until Other gone
        tap ChangeAccount
        tap AccountChangeUserPopup(Clone)/Yes
        tap IdInput
        press Control
        key V
        key A
        release Control
        until IdInput/Written text=)" +
                ownId + "\n type " + id + R"(
        key Enter
        type 1234
        tap Other/Check
        tap AdvicePopup(Clone)
        until AdvicePopup(Clone) gone
        until IdInput/Written text=)" +
                id + R"(
        tap PinInput
        press Control
        key A
        release Control
        type )" +
                pin + R"(
        key Enter
        until LoginServiceRestartPopup(Clone)/Yes shown
        key Escape
        until Checking gone
        until OwnId/Value text=)" +
                ownId + R"(
        tap ChangeAccount
        tap AccountChangeUserPopup(Clone)/Yes
        tap Other/Check)");
    restart(tablet, "LoginServiceRestartPopup(Clone)");
    tablet.Play("tap DeviceMismatchPopup(Clone)/OK");
    EXPECT_EQ(openSettings(tablet), id);
}

TEST_F(ASecondDevice, KeepsItsOwnKingdomIfItsWindowClosesBeforeTheRestart) {
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    const std::string pin = phone.Ask("text OwnPin/Value");
    phone.End();

    const std::string steps[] = {
        "tap ChangeAccount\n until AccountChangeUserPopup(Clone)/Yes shown",
        "tap AccountChangeUserPopup(Clone)/Yes\n tap IdInput\n type " + id + "\n key Enter\n type " + pin,
        "key Enter",
        "until LoginServiceRestartPopup(Clone)/Yes shown",
    };
    std::string script;
    std::set<std::string> ownIds;
    for (const std::string& step : steps) {
        Game tablet = play("tablet");
        ownIds.insert(openSettings(tablet));
        script += step + '\n';
        tablet.Play(script);
    }
    Game tablet = play("tablet");
    EXPECT_THAT(ownIds, testing::ElementsAre(openSettings(tablet)));
    EXPECT_FALSE(ownIds.contains(id));
}

TEST_F(ASecondDevice, GetsTheKingdomByThePlatformsSignInAlsoAfterAClosedWindow) {
    const std::string signIn = "key Escape\n tap MenuButton\n tap Drawer/Settings\n tap Platform/SignIn\n";
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    phone.Play(signIn + "until Platform/SignOut shown\n wait 1");
    phone.End();

    Game tablet = play("tablet");
    EXPECT_NE(openSettings(tablet), id);
    tablet.Play(signIn + "until TwoKingdoms/TheOther shown\n key Escape\n wait 1\n until TwoKingdoms/TheOther shown 0");
    tablet.End();

    Game again = play("tablet");
    again.Play("tap TwoKingdoms/TheOther\n until DeviceMismatchPopup/OK shown 30\n tap DeviceMismatchPopup/OK");
    EXPECT_EQ(openSettings(again), id);
}

TEST_F(ASecondDevice, GetsTheKingdomByALinkedNetworkWhichNoMishapTakesAway) {
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    phone.Play("tap FriendsLink/Connect\n tap FirstPerson\n until FriendsLink/Name text=\"Morgan Saltbeard\"");
    awaitLink(phone, id);
    phone.End();

    Game tablet = play("tablet");
    const std::string ownId = openSettings(tablet);
    tablet.Play(R"(
        tap FriendsLink/Connect
        tap Failures/Cancel
        tap FriendsLink/Connect
        tap Failures/Fail
        tap LoginServiceFailedPopup(Clone)/Yes
        tap FriendsLink/Connect
        tap FirstPerson
        until SocialConnectRestartPopup(Clone)/Yes shown
        key Escape
        tap FriendsLink/Connect)");
    _options.Port = _server->Port();
    _server.reset();
    tablet.Play("tap FirstPerson\n until LoginServiceFailedPopup(Clone)/Yes shown");
    _server.emplace(_options);
    tablet.Play(R"(
        tap LoginServiceFailedPopup(Clone)/Yes
        tap FriendsLink/Connect
        tap FirstPerson
        until SocialConnectRestartPopup(Clone)/Yes shown)");
    tablet.End();

    Game again = play("tablet");
    EXPECT_EQ(openSettings(again), ownId);
    again.Play("tap FriendsLink/Connect\n tap FirstPerson");
    restart(again, "SocialConnectRestartPopup(Clone)");
    again.Play("tap DeviceMismatchPopup(Clone)/OK");
    EXPECT_EQ(openSettings(again), id);
    again.Play("until FriendsLink/Name text=\"Morgan Saltbeard\"");
}

TEST_F(ASecondDevice, TakesNoLinkUnaskedAfterTheNetworkHasForgottenItsPlayer) {
    {
        // With a new cloud folder, the network does not know at the next start that this player has signed in.
        Game tablet(_machine, {"--server", _address, "--data", _machine / "tablet", "--cloud", _machine / "old"});
        const std::string ownId = openSettings(tablet);
        tablet.Play("tap MailLink/Connect\n tap FirstPerson");
        awaitLink(tablet, ownId);
    }
    server::Database(_machine / "server/server.sqlite").Run("DELETE FROM links");
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    phone.Play("tap MailLink/Connect\n tap SecondPerson");
    awaitLink(phone, id);
    phone.End();

    Game tablet = play("tablet");
    openSettings(tablet);
    tablet.Play("tap MailLink/Connect\n tap SecondPerson\n until SocialConnectRestartPopup(Clone)/Yes shown");
    tablet.End();

    Game again = play("tablet");
    openSettings(again);
    again.Play("wait 2\n until MailLink/Connect shown 0");
    EXPECT_EQ(linkedAccount(), id);
}

TEST_F(ASecondDevice, MayTakeTheLinkForItsOwnKingdomAndItsName) {
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    phone.Play("tap MailLink/Connect\n tap SecondPerson");
    awaitLink(phone, id);

    Game tablet = play("tablet");
    const std::string ownId = openSettings(tablet);
    tablet.Play(R"(
        tap NameTab
        tap FromGoogle/Connect
        tap SecondPerson
        tap SocialConnectRestartPopup(Clone)/No
        until FromGoogle/Chosen shown
        tap Editor/Done
        tap MenuButton
        tap Drawer/Account
        until Display/PlayerName text="Robin Tinwhistle")");
    awaitLink(tablet, ownId);
    tablet.Play(R"(
        tap SettingsTab
        until MailLink/Busy gone
        wait 0.5
        tap MailLink/Disconnect
        until MailLink/Connect shown
        tap NameTab
        until Display/PlayerName text="Ada Copperfield")");
    awaitLink(tablet, "");
}

TEST_F(ASecondDevice, KeepsItsNameWhenANetworkIsConnectedOutsideTheNameEditor) {
    Game tablet = play("tablet");
    openSettings(tablet);
    tablet.Play(R"(
        tap NameTab
        tap FromGoogle/Connect
        tap Failures/Cancel
        tap SettingsTab
        tap MailLink/Connect
        tap SecondPerson
        until MailLink/Name text="Robin Tinwhistle"
        tap NameTab
        tap Editor/Done
        tap MenuButton
        tap Drawer/Account
        until Display/PlayerName text="Ada Copperfield")");
}

// With the id and PIN of an account, or with the id at a network to which it is linked, a server's owner could take it.
TEST_F(ASecondDevice, HasAKingdomOnEachServerAndTellsNoServerOfAnotherOne) {
    Program curious({Program::Python, "tests/play/faulty_proxy.py", _address, _machine / "fault", _machine / "record"});
    const engine::Files files(_machine / "."), own(_machine / "data/stonefall");
    const auto start = [&](std::vector<std::string> options) {
        options.insert(options.end(), {"--cloud", _machine / "cloud"});
        return Game(_machine, options);
    };
    const std::string link = "tap FriendsLink/Connect\n tap FirstPerson\n until FriendsLink/Name text~Morgan\n";
    const std::string signIn =
        "key Escape\n tap MenuButton\n tap Drawer/Settings\n tap Platform/SignIn\n"
        "until Platform/SignOut shown\n wait 1";
    std::vector<std::string> secrets;
    {
        Game game = start({});
        secrets = {openSettings(game), game.Ask("text OwnPin/Value")};
        game.Play(link + signIn);
    }
    for (const auto& file : std::filesystem::directory_iterator(_machine / "cloud/networks"))
        secrets.push_back(engine::ReadFile(file));
    ASSERT_EQ(secrets.size(), 3);
    for (const char* copy : {"preferences.json.old", "preferences.json.old2"}) own.Copy("preferences.json", copy);

    const std::vector<std::string> toCurious{"--server", curious.ReadLine()};
    files.Write("fault", "/user/\n401\n{\"success\":false}");
    start(toCurious).Play("until MaintenancePopup shown 30");
    files.Delete("fault");
    std::string other;
    {
        Game game = start(toCurious);
        other = openSettings(game);
        game.Play(link + signIn + "\nuntil TwoKingdoms gone 0");
    }
    files.Write("fault", "/user/\n401\n{\"success\":false}");
    start(toCurious).Play("until WrongCredentialsView shown 30");

    // A folder from the owner of that server, for a kingdom there.
    const std::filesystem::path gift = _machine / "gift", linked = _machine / "linked";
    create_directory(gift);
    for (const char* file : {"preferences.json", "user.cry"}) create_symlink(own.PathOf(file), gift / file);
    create_directory_symlink(own.PathOf("."), linked);
    files.Delete("fault");
    const auto expectRefusal = [&](const std::vector<std::string>& options) {
        Game refused = start(options);
        EXPECT_EQ(refused.End(), 2);
        EXPECT_THAT(refused.Log(), testing::HasSubstr("is a link"));
    };
    for (const std::filesystem::path& folder : {gift, linked / ""})
        expectRefusal({toCurious[0], toCurious[1], "--data", folder});
    const std::filesystem::path cloud = _machine / "cloud",
                                cloudThere = *std::filesystem::directory_iterator(cloud / "servers");
    for (const char* folder : {"networks", "saves"}) {
        remove_all(cloudThere / folder);
        create_directory_symlink(cloud / folder, cloudThere / folder);
        expectRefusal(toCurious);
        std::filesystem::remove(cloudThere / folder);
    }

    const std::string record = files.Read("record");
    EXPECT_THAT(record, testing::HasSubstr(other));
    for (const std::string& secret : secrets) EXPECT_THAT(record, testing::Not(testing::HasSubstr(secret)));
    Game game = start({});
    EXPECT_EQ(openSettings(game), secrets[0]);
}

TEST_F(ASecondDevice, IsToldThatTheOtherKingdomOfTheCloudDidNotOpen) {
    const std::string signIn = "key Escape\n tap MenuButton\n tap Drawer/Settings\n tap Platform/SignIn\n";
    Game phone = play("phone");
    const std::string id = openSettings(phone);
    phone.Play(signIn + "until Platform/SignOut shown\n wait 1");
    phone.End();
    server::Database(_machine / "server/server.sqlite").Run("UPDATE accounts SET sealedPin = '' WHERE id = ?", id);

    Game tablet = play("tablet");
    const std::string ownId = openSettings(tablet);
    tablet.Play(signIn + R"(
        tap TwoKingdoms/TheOther
        until OtherFailed/OK shown
        tap OtherFailed/OK
        until OtherFailed gone)");
    tablet.End();
    Game again = play("tablet");
    again.Play("until TwoKingdoms/ThisOne shown\n tap TwoKingdoms/ThisOne");
    EXPECT_EQ(openSettings(again), ownId);
}

TEST(AnAccount, StaysAsItIsWhenTheServerDoesNotAnswerProperly) {
    Household home;
    home.UseAnotherServer();
    Game phone = home.Start("phone");
    const std::string id = openSettings(phone);
    const std::string pin = phone.Ask("text OwnPin/Value");
    phone.End();

    Game game = home.Start();
    const std::string ownId = openSettings(game);
    home.Answer("POST /user/updateSocial", 500, "no");
    game.Play(R"(
        tap FriendsLink/Connect
        tap FirstPerson
        tap LoginServiceFailedPopup(Clone)/Yes
        until FriendsLink/Connect shown)");
    home.AnswerProperly();
    game.Play("tap FriendsLink/Connect\n tap FirstPerson\n until FriendsLink/Name text=\"Morgan Saltbeard\"");
    home.Answer("POST /user/removeSocial", 500, "no");
    game.Play(R"(
        tap FriendsLink/Disconnect
        tap LoginServiceFailedPopup(Clone)/Yes
        until FriendsLink/Name text="Morgan Saltbeard")");

    home.Answer("POST /user/login", 429, "later");
    game.Play("tap ChangeAccount\n tap AccountChangeUserPopup(Clone)/Yes\n tap IdInput\n type " + id +
              "\n key Enter\n type " + pin + "\n key Enter\n tap LoginServiceFailedPopup(Clone)/Yes");
    home.AnswerProperly();
    game.Play("tap Other/Check\n until LoginServiceRestartPopup(Clone)/Yes shown");
    home.Answer("POST /savegame", 500, "the disk is full");
    game.Play("tap LoginServiceRestartPopup(Clone)/Yes\n until SaveFailedPopup shown\n until Checking gone");
    home.AnswerProperly();
    game.Play("tap SaveFailedPopup/Close");
    EXPECT_EQ(game.Ask("text OwnId/Value"), ownId);
}

TEST_F(ASecondDevice, IsNotAskedForAProfileWhenAFriendsNetworkHasForgottenIt) {
    {
        Game tablet(_machine, {"--server", _address, "--data", _machine / "tablet", "--cloud", _machine / "old"});
        const std::string ownId = openSettings(tablet);
        tablet.Play("tap FriendsLink/Connect\n tap FirstPerson");
        awaitLink(tablet, ownId);
    }
    Game again = play("tablet");
    openSettings(again);
    again.Play("wait 1\n until FirstPerson gone 0\n until FriendsLink/Connect shown 0");
}

}
