#ifdef DEVELOPMENT
#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "foundation/formatting.hpp"
#include "household.hpp"

using testing::HasSubstr;

namespace {

const std::string intoTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string intoPanels = "until ConfigTab shown 30\n";

// Returns the commands that replace the text of a field.
std::string fill(const std::string& field, const std::string& text) {
    return "tap " + field + "\npress Control\nkey A\nrelease Control\ntype " + text + "\nkey Enter\n";
}

std::string day(int fromToday) {
    return FormatDate(engine::DateTime::Now() + engine::TimeSpan::FromDays(fromToday), "MM/dd/yyyy");
}

std::string planSeason(int id) {
    return "tap SeasonsTab\n" + fill("SeasonId", std::to_string(id)) + fill("SeasonStart", day(-1)) +
           fill("SeasonEnd", day(3)) + fill("SeasonFile", "plain.json") +
           "tap MakeSeasonFile\ntap LoadSeasonFile\nuntil LoadedSeason text~_grades\ntap ToDev\ntap ToLive\n";
}

}

TEST(TheBackendsPanels, PushAConfigurationThatARunningGameTakesAtItsNextResume) {
    Household home;
    const std::string key = R"({"apiKey": "between-us"})";
    home.Machine.Write("owners.json", key);
    server::LocalServer server({.DataFolder = home.Machine / "server",
                                .KeyFolder = home.Machine / "keys",
                                .DesignFolder = "design",
                                .SettingsFile = home.Machine / "owners.json"});
    home.Address = server.Address();
    home.Options = {"--verbose"};
    Game player = home.Start("player");
    player.Play(intoTown);

    engine::Files(home.Machine / "settings/stonefall").Write("deployment.json", key);  // the player had none
    home.Options = {"--cheats", "--scene", "BackendTest"};
    Game admin = home.Start("admin");
    Version next = *TestConfig(Balance::Shipped).Numbers.configVersion;
    next.increment = 777;
    const std::string version = next.ToString();
    admin.Play(intoPanels + fill("Major", std::to_string(next.major)) + fill("Minor", std::to_string(next.minor)) +
               fill("Increment", "777") + "tap PushNew\nuntil ConfigResult text=\"Push " + version + '"');
    player.Play("minimise\nrestore\nuntil Lots gone 20\n" + intoTown);
    EXPECT_THAT(player.Log(), HasSubstr("Chose " + version));

    // Switching the new configuration off works in the same way.
    admin.Play("tap SwitchOff\nuntil ConfigResult text=\"Switched off " + version + '"');
    player.Play("minimise\nrestore\nuntil Lots gone 20\n" + intoTown);
    admin.Play("tap SwitchOn\nuntil ConfigResult text=\"Switched on " + version + '"');
    admin.Play("tap GetConfig\nuntil ConfigResult text=\"Get " + version + '"');
}

TEST(TheBackendsPanels, PushNoConfigurationThatWouldKeepEveryGameFromStarting) {
    Household home;
    home.Options = {"--cheats", "--scene", "BackendTest"};
    Game game = home.Start();
    game.Play(intoPanels + "tap Decrypt\nuntil ConfigResult text=Decrypt");
    engine::Files(home.Machine / "game").Write("config.json", R"({"configVersion": {"major": 1}})");
    game.Play("tap Encrypt\nuntil ConfigResult text=Encrypt\ntap PushNew\nuntil ConfigResult text~\"No game\"");
    EXPECT_THAT(game.Log(), HasSubstr("The configuration cannot be played: "));
}

TEST(TheBackendsPanels, PushASeasonThatTheWonderShows) {
    Household home;
    home.Options = {"--cheats", "--scene", "BackendTest"};
    home.Start().Play(intoPanels + planSeason(2) + "tap PushSeason\nuntil SeasonResult text~\"SeasonID 2\"\n" +
                      "tap LiveSeasons\nuntil SeasonResult text~\"Count 3\"\nscroll AdminSeasonRow[2]\nuntil "
                      "SeasonRows text~Running");
    home.Options = {"--cheats"};
    home.Start().Play(intoTown + "tap MenuButton\ntap Drawer/Wonder\nuntil Total text~\"/ 100\"");
}

TEST(TheBackendsPanels, TellWhenTheServerRefusesAPushAndRefuseNonsenseThemselves) {
    Household home;
    home.UseAnotherServer();
    home.Options = {"--cheats", "--scene", "BackendTest"};
    Game game = home.Start();
    game.Play(intoPanels + "tap PushNew\nuntil ConfigResult text=HTTPError\n" + fill("Minor", "x") +
              "tap GetConfig\nwait 1\nuntil ConfigResult text=HTTPError 0\n" + planSeason(2) +
              "tap PushSeason\nuntil SeasonResult text~\"HTTPError | \"\n" + fill("SeasonEnd", "31.31.2030") +
              "until UniversalEnd text=\"No valid date\"\n");
    const std::string before = game.Ask("text SeasonResult");
    game.Play("tap PushSeason\nwait 1");
    EXPECT_EQ(game.Ask("text SeasonResult"), before);
    game.Play(fill("SeasonFile", "plain") + "tap LoadSeasonFile\nuntil SeasonResult text~\"is no File string\"\n");
    game.Play(fill("SeasonEnd", day(-3)) + "tap PushSeason\nuntil SeasonResult text~\"has to be larger\"");
    EXPECT_THAT(game.Log(), HasSubstr("The provided string is no date."));
}

TEST(TheBackendsPanels, AnswerToEachOfTheirButtons) {
    Household home;
    // --verbose also writes the server's answers into the log.
    home.Options = {"--cheats", "--scene", "BackendTest", "--verbose"};
    Game game = home.Start();
    game.Play(intoPanels + R"(
        tap Decrypt
        until ConfigResult text=Decrypt
        tap Encrypt
        until ConfigResult text=Encrypt
        tap RankingTab
        until AdminRankingRow(Clone)[10]/Points text=10000

        tap SavesTab
        until SaveLines text~"dictkey count = 2"
        tap EmptyGame
        until SaveAnswer text~"SaveGameResponse - key LocalData"
        tap LoadGame
        # The count of saves goes on, or the server would refuse the empty one as outdated.
        until SaveText text~":2}"
        until SaveAnswer text~found

        tap ChatTab
        )" + fill("TalkRoom", "sfl") +
              "tap TalkConnect\nwait 0.15\ntap RoomsTab\nwait 1\ntap ChatTab\nuntil Conversation text~Connect\n" +
              fill("TalkMessage", "Good morning") + "tap TalkSend\nuntil Conversation text~\"Good morning\"\n" +
              "tap TalkDisconnect\nuntil Conversation text~Disconnect");
    struct Panel {
        std::string Tab, Answer, Fields;
        std::vector<std::string> Buttons;
    };
    const Panel panels[] = {
        {"DonorsTab",
         "AdminDonorsPageAnswer",
         fill("DonorsStart", day(-100)) + fill("DonorsCount", "5"),
         {"CurrentSeason", "OneSeason", "AllSeasons", "AddScore", "DonorRank", "DonorRanks"}},
        {"MatchesTab",
         "AdminMatchesPageAnswer",
         fill("MatchLimit", "5"),
         {"FindMatch", "FinishMatch", "GetMatches", "UpdateGameData", "GetGameData", "MatchRank", "MatchRanks"}},
        {"RoomsTab",
         "AdminRoomsPageAnswer",
         fill("RoomsNames", "a,b") + fill("RoomsUrl", "http://127.0.0.1"),
         {"AddRooms", "RemoveRooms", "GetRooms", "GetAllRooms", "GetMessages", "GetMissed"}},
        {"AccountsTab",
         "AdminAccountsPageAnswer",
         fill("AccountName", "Chief2") + fill("AccountNetworkId", "chief"),
         {"RenewToken", "OwnProfile", "SetProfile", "SetNetwork", "AdminRenewToken", "FirstAdministrator",
          "NewAdministrator", "LogOut", "LogIn", "AdminLogIn"}}};
    for (const Panel& panel : panels) {
        game.Play("tap " + panel.Tab + '\n' + panel.Fields);
        for (const std::string& button : panel.Buttons) {
            const std::size_t said = game.Log().size();
            game.Ask("scroll " + button);
            game.Play("tap " + button + "\nwait 1");
            EXPECT_GT(game.Log().size(), said) << button;
            EXPECT_NE(game.Ask("text " + panel.Answer), "") << button;
        }
    }
    game.Play("tap DonorsTab\n" + fill("DonorsSeason", "2") + fill("DonorsEnd", day(5)) + fill("DonorsReward", "{}") +
              "tap AddSeason\nuntil AdminDonorsPageAnswer text~\"Season - 2\"");
}

TEST(TheBackendsPanels, LookAtAnAccountChangeItsSaveBanAndPardonIt) {
    Household home;
    home.UseAnotherServer();
    home.Start("player").Play(intoTown);
    const std::string player = *home.Database().First<std::string>("SELECT id FROM accounts");

    home.Options = {"--cheats", "--scene", "BackendTest"};
    Game game = home.Start("admin");
    game.Play(intoPanels + "tap AccountsTab\n" + fill("AccountId", player));
    const auto press = [&](const std::string& button, const std::string& answer) {
        game.Play("scroll " + button + "\ntap " + button + "\nuntil AdminAccountsPageAnswer text~\"" + answer + '"');
    };
    press("BanAccount", "only administrators");
    home.Server->Appoint(*home.Database().First<std::string>("SELECT id FROM accounts WHERE id <> ?", player));

    press("OtherProfile", "level");
    game.Play("scroll AccountValue\n" + fill("AccountPath", "/saveGame/DeviceId") +
              fill("AccountValue", "\"another\""));
    press("ChangeSave", "updatedValues 1");
    EXPECT_EQ(home.Database().First<std::string>(
                  "SELECT json_extract(json, '$.DeviceId') FROM saves WHERE key = 'LocalData' AND account = ?", player),
              "another");
    press("BanAccount", "deleted and banned");
    press("ListBans", player);
    press("PardonAccount", "deletedEntries 1");
    press("ListBans", "nobody is banned");
    EXPECT_EQ(home.Database().First<int>("SELECT count(*) FROM accounts"), 1);

    press("GetPin", "PIN ");
    const std::string pin = game.Ask("text AdminAccountsPageAnswer").substr(4);
    EXPECT_EQ(pin.size(), 9);
    EXPECT_EQ(game.Log().find(pin), std::string::npos);
}

TEST(TheRenderTool, TurnsModelsIntoPictures) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "RenderTool", "--data", machine / "game"});
    game.Play("until Report text~model_sheet.png 20");
    const std::string size256("\0\0\1\0\0\0\1\0", 8), size288("\0\0\1\40\0\0\1\40", 8);  // width and height in pixels
    for (const auto& [name, size] :
         {std::pair{"model_0.png", size256}, {"model_8.png", size256}, {"model_sheet.png", size288}}) {
        const std::string picture = engine::ReadFile(machine / "game/pictures" / name);
        EXPECT_EQ(picture.substr(16, 8), size) << name;
        EXPECT_GT(picture.size(), 4000) << name;  // an empty picture has only a few hundred bytes
    }
}
#endif
