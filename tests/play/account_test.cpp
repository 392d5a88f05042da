#include "engine/core/names.hpp"
#include "game.hpp"
#include "server/caller.hpp"
#include "server/database.hpp"

TEST(ANewPlayer, PicksNameAndPortraitWhichTheGameAndTheServerKeep) {
    const Scratch machine;
    const server::LocalServer server({machine / "server", machine / "keys", "design"});
    const std::vector<std::string> options{"--server", server.Address()};
    Game first(machine, options);
    first.Play(R"(
        until MenuButton/Badge shown
        tap MenuButton
        tap Drawer/Account
        until FromWheels/Name text="Ada Copperfield"
        tap Editor/Names
        wheel -1
        until FromWheels/Name text="Hugo Copperfield"
        tap Editor/Portraits
        wheel 2
        wait 0.5
        tap Editor/Done
        until AccountScreen(Clone) gone
        tap MenuButton
        tap Drawer/Account
        until SettingsTab/Badge shown
        tap SettingsTab
        until SettingsTab/Badge gone
        until ChatTab/Badge shown 0
        tap ChatTab
        until ChatTab/Badge gone
        key Escape
        tap MenuButton
        until Drawer/Account shown
        until Drawer/Account/Badge gone)");
    first.End();

    Game second(machine, options);
    second.Play(R"(
        tap MenuButton
        until Drawer/Account shown
        until Drawer/Account/Badge gone 0
        tap Drawer/Account
        until Display/PlayerName text="Hugo Copperfield"
        tap Display/Change
        drag Editor/Surnames 0 40
        resize 1280x720
        tap Editor/Done
        until Display/Change shown
        tap Display/Change
        resize 540x960
        tap Editor/Names
        wheel -1
        until FromWheels/Name text~Ada
        key Escape
        until AccountScreen(Clone) gone)");

    server::Database database(machine / "server/server.sqlite");
    const auto ids = database.All<std::string>("SELECT id FROM accounts WHERE NOT isAdministrator");
    ASSERT_EQ(ids.size(), 1);
    Caller reader(server.Address());
    reader.SignUp();
    std::string profile;
    for (int attempt = 0; attempt < 1000 && profile.find("names.5;") == std::string::npos; ++attempt) {
        second.Play("wait 0.1");  // the new name was sent when the editor was closed, but may not have arrived yet
        profile = reader("GET /user/get?userID=" + ids[0]).Text;
    }
    EXPECT_THAT(profile, testing::HasSubstr("account.wheel.names.5;account.wheel.surnames."));
    EXPECT_THAT(profile, testing::HasSubstr("profil-kreis-3"));
}
