#include "household.hpp"

using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

const std::string reachTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone\n";
const std::string buildFarm = "tap Lots/Farm\ntap LotPanel/Build\nwait 1\n";

// A machine on which the player builds a farm.
struct Home : Household {
    void BuildFarm() { Start().Play(reachTown + buildFarm); }
    void BuildFarmOnATabletBeside(Game& laptop) {
        laptop.Play(reachTown + "wait 1");
        engine::Files(Machine / "tablet").Write("user.cry", engine::ReadFile(Machine / "game/user.cry"));
        Start("tablet").Play(reachTown + "tap DeviceMismatchPopup/OK\n" + buildFarm);
    }

    void ChangeSave(const std::string& from, const std::string& to) {
        EXPECT_EQ(Database().Run("UPDATE saves SET json = replace(json, ?1, ?2) WHERE instr(json, ?1)", from, to), 1)
            << from;
    }
    int CountInSave(const std::string& word) {
        return *Database().First<int>(R"(
            SELECT (length(json) - length(replace(json, ?1, ''))) / length(?1) FROM saves WHERE key = 'LocalData')",
                                      word);
    }
    std::vector<std::string> FarmLevels() {  // one entry for each account
        return Database().All<std::string>(R"(
            SELECT json_extract(json_extract(json, '$.Data.ProducerDatas'), '$.GrasSettingTown1.Farm.OutputLevel')
            FROM saves WHERE key = 'LocalData')");
    }
};

struct Mishap {
    const char* Name;
    void (*Happen)(Home&);  // causes the mishap, and lets the player build the farm

    friend void PrintTo(const Mishap& mishap, std::ostream* text) { *text << mishap.Name; }
};

const Mishap mishaps[] = {
    {"ABackupWithoutTheKey",
     [](Home& home) {
         home.BuildFarm();
         const std::string credentials = engine::ReadFile(home.Machine / "game/user.cry");
         fs::remove_all(home.Machine / "settings");
         home.Start().Play(reachTown);
         EXPECT_EQ(engine::ReadFile(home.Machine / "game/user.cry.old"), credentials);
     }},
    {"ALostKeyWithAnotherServer",
     [](Home& home) {
         home.UseAnotherServer();
         home.BuildFarm();
         const engine::Files settings(home.Machine / "settings/stonefall");
         settings.Move("key", "backup");
         home.Start().Play("until WrongCredentialsView/KeyHint text~stonefall/key");
         settings.Move("backup", "key");
         home.Start().Play(reachTown);
     }},
    {"AServerWithoutRoomForNewPlayers",
     [](Home& home) {
         home.UseAnotherServer();
         home.Answer("PUT /user/create", 507, "no room");
         Game game = home.Start();
         game.Play("until MaintenancePopup/Sentence text~\"new players\"");
         home.Answer("GET /time", 500, "away");
         game.Play("tap MaintenancePopup/Retry\nuntil MaintenancePopup/Sentence text~available 30");
         home.AnswerProperly();
         game.Play("tap MaintenancePopup/Retry\n" + reachTown + buildFarm);
     }},
    {"SavesThatFailInPlay",
     [](Home& home) {
         home.UseAnotherServer();
         Game game = home.Start();
         game.Play(reachTown + buildFarm);
         home.Answer("POST /savegame", 500, "the disk is full");
         game.Play("until SaveFailedPopup shown 140");
         home.AnswerProperly();
         game.Play("tap SaveFailedPopup/Retry\nwait 3\nuntil SaveFailedPopup gone 0");
         game.Kill();
     }},
    {"AClosedTerminal",
     [](Home& home) {
         Game game = home.Start();
         game.Play(reachTown + buildFarm);
         game.Signal(SIGHUP);
         game.Signal(SIGHUP);
         EXPECT_LE(game.End(), 1);
     }},
    {"ALoadAnswerWithoutASaveGame",
     [](Home& home) {
         home.UseAnotherServer();
         home.BuildFarm();
         home.Answer("GET /savegame", 200, R"({"success":true})");
         home.Start().Play("until MaintenancePopup shown");
     }},
    {"ASaveOfANewerBuild",
     [](Home& home) {
         home.Start().Play(reachTown);
         home.ChangeSave("SoundSettings_v1", "SoundSettings_v9");
         home.ChangeSave("CameraSaveData_v1", "CameraSaveData_v9");
         home.BuildFarm();
         home.ChangeSave("SoundSettings_v9", "SoundSettings_v1");
     }},
    {"ASaveWithMembersThatOnlyANewerBuildKnows",
     [](Home& home) {
         home.Start().Play(reachTown);
         home.ChangeSave(R"(\"#version\")", R"(\"Newer\":[7],\"#version\")");
         const int added = home.CountInSave("Newer");
         EXPECT_GT(added, 200);
         home.BuildFarm();
         EXPECT_EQ(home.CountInSave("Newer"), added);
     }},
    {"ADamagedValue",
     [](Home& home) {
         home.Start().Play(reachTown);
         home.ChangeSave(R"(\"ActionEventsPlayed\":0)", R"(\"ActionEventsPlayed\":\"no\")");
         home.BuildFarm();
         home.ChangeSave(R"(\"ActionEventsPlayed\":\"no\")", R"(\"ActionEventsPlayed\":0)");
     }},
    {"AnEmptyConfiguration",
     [](Home& home) {
         home.UseAnotherServer();
         home.Answer("/config/Config/", 200, R"({"configVersion":{"major":1,"minor":0,"increment":0}})");
         home.Start().Play("until MaintenancePopup shown");
         home.AnswerProperly();
         home.BuildFarm();
     }},
    {"ASceneThatCannotBeBound",
     [](Home& home) {
         home.BuildFarm();
         home.Design.Change("scenes/base.json", R"("BaseInstaller")", R"("FightBaseInstaller": {}, $&)");
         Game game = home.Start();
         game.MayCatchErrors = true;
         game.Play("tap FailureView/Retry\nuntil Entry shown\nuntil FailureView shown");
     }},
    {"ADamagedRecord",
     [](Home& home) {
         home.Start().Play(reachTown);
         home.Database().Run(
             "UPDATE saves SET json = json_set(json, '$.Data.InventoryData', '{torn') WHERE key = 'LocalData'");
         Game game = home.Start();
         game.Play(reachTown + "tap SaveDamagedPopup/Close\n" + buildFarm + "until SaveDamagedPopup shown 140");
         game.Play("tap SaveDamagedPopup/BeginAnew\nuntil LoadingScreen/Cover shown 30\n" + reachTown);
         game.Play("wait 5\nuntil SaveDamagedPopup gone 0");
     }},
    {"AFlippedBit",
     [](Home& home) {
         home.BuildFarm();
         home.ChangeSave(R"("Data":{)", R"("Data":z)");
         home.Start().Play("until WrongCredentialsView/Sentence text~damaged");
         home.ChangeSave(R"("Data":z)", R"("Data":{)");
     }},
    {"TwoDamagedAccountFiles",
     [](Home& home) {
         home.BuildFarm();
         for (const char* file : {"game/preferences.json", "game/user.cry"})
             home.Machine.Write(file, std::string(200, '\0'));
         for (int start = 0; start < 2; ++start) home.Start().Play("until WrongCredentialsView shown");
     }},
    {"AccountFilesThatAreLinks",
     [](Home& home) {
         home.BuildFarm();
         const fs::path backup = home.Machine / "backup";
         create_directory(backup);
         for (const char* file : {"preferences.json", "user.cry"}) {
             rename(home.Machine / "game" / file, backup / file);
             create_symlink(backup / file, home.Machine / "game" / file);
         }
         Game game = home.Start();
         EXPECT_EQ(game.End(), 2);
         EXPECT_THAT(game.Log(), HasSubstr("is a link"));
     }},
    {"AClockThatWasAYearAhead",
     [](Home& home) {
         home.Start().Play(reachTown + buildFarm + "clock 31536000\ntap OfflineTimePopup/Collect\nwait 5");
         home.Database().Keep("clock lead", 3'600'000);
         home.Start().Play(reachTown + "until OfflineTimePopup gone 0\nclock 28800\nuntil OfflineTimePopup shown");
     }},
    {"ASleepWhileAnotherDevicePlays",
     [](Home& home) {
         home.UseAnotherServer();
         Game laptop = home.Start();
         home.BuildFarmOnATabletBeside(laptop);
         laptop.Play("clock 3600\nuntil DeviceMismatchPopup shown 30");
     }},
    {"AServerThatIsAwayWhenTheGameIsClosed",
     [](Home& home) {
         home.UseAnotherServer();
         {
             Game game = home.Start();
             game.Play(reachTown);
             home.Answer("POST /savegame", 500, "the disk is full");
             game.Play(buildFarm);
         }
         home.AnswerProperly();
         home.Start().Play(reachTown);
     }},
    {"AnIdleDeviceThatIsClosedLast",
     [](Home& home) {
         home.UseAnotherServer();
         Game laptop = home.Start();
         home.BuildFarmOnATabletBeside(laptop);
         laptop.End();
         home.Start().Play(reachTown + "tap DeviceMismatchPopup/OK");
     }},
    {"AnIdleDeviceThatSaves",
     [](Home& home) {
         home.UseAnotherServer();
         Game laptop = home.Start();
         home.BuildFarmOnATabletBeside(laptop);
         laptop.Play("minimise\nrestore\nuntil DeviceMismatchPopup shown 30");
     }},
    {"ANewConfigurationAfterASleep",
     [](Home& home) {
         home.UseOwnDesign();
         Game game = home.Start();
         game.Play(reachTown + buildFarm);
         home.PublishConfiguration();
         game.Play("clock 120\nuntil Entry shown 20\n" + reachTown);
     }},
    {"AWakingWithoutTheServersTime",
     [](Home& home) {
         home.UseAnotherServer();
         Game laptop = home.Start();
         home.BuildFarmOnATabletBeside(laptop);
         home.Answer("GET /time", 500, "not yet");
         laptop.Play("clock 3600\nuntil MaintenanceView shown\nminimise\nrestore\nwait 1");
         home.AnswerProperly();
         laptop.Play("until DeviceMismatchPopup shown 90");
     }},
};

class AKingdomSurvives : public testing::TestWithParam<Mishap> {};

TEST_P(AKingdomSurvives, This) {
    Home home;
    GetParam().Happen(home);
    EXPECT_THAT(home.FarmLevels(), testing::ElementsAre("1"));
}

INSTANTIATE_TEST_SUITE_P(Mishaps, AKingdomSurvives, testing::ValuesIn(mishaps), testing::PrintToStringParamName());

// A number that no player can reach, in the save game or on the server, and the screen that counts with it.
struct WildNumber {
    const char* Name;
    void (*Appear)(Home&);
    std::string Screen;

    friend void PrintTo(const WildNumber& number, std::ostream* text) { *text << number.Name; }
};

const std::string chests = "tap MenuButton\ntap Military/Entry\ntap Tiles/Chests\nuntil ChestSlot[0] shown\n";
const std::string bossRewards = "tap BossTab/Icon\nwait 1\ntap BossTab/Rewards\nuntil BossRewardRow shown\n";

const WildNumber wildNumbers[] = {
    {"SlotsBelowNone",
     [](Home& home) { home.ChangeSave(R"(_numberOfUnlockedSlots\":0)", R"(_numberOfUnlockedSlots\":-50)"); }, chests},
    {"SlotsWithoutEnd",
     [](Home& home) { home.ChangeSave(R"(_numberOfUnlockedSlots\":0)", R"(_numberOfUnlockedSlots\":2147483647)"); },
     chests},
    {"DailyRewardsBelowNone",
     [](Home& home) { home.ChangeSave(R"(ClaimedSlots\":0)", R"(ClaimedSlots\":-2147483648)"); },
     "tap MenuButton\ntap DailyCards/Entry\ntap Cards/Collect\nuntil SmallDailySlot[0]/Done shown\n"},
    {"ABonusForLevelsBelowNone",
     [](Home& home) { home.ChangeSave(R"(LevelOfLastBonus\":0)", R"(LevelOfLastBonus\":-2147483648)"); },
     "tap LevelUpNotification/Icon\nuntil LevelUpPopup shown\n"},
    {"ATownLevelWithoutEnd",
     [](Home& home) {
         home.ChangeSave(R"(GrasSettingTownBoss\",\"Level\":1)", R"(GrasSettingTownBoss\",\"Level\":2147483647)");
     },
     bossRewards},
    {"BossRewardsWithoutEnd",
     [](Home& home) { home.ChangeSave(R"(LevelCondition\":35)", R"(LevelCondition\":2147483647)"); }, bossRewards},
    {"ASeasonWithTheLastNumber",
     [](Home& home) {
         home.Database().Run(R"(INSERT INTO seasons SELECT 2147483646 + added.value, begins, ends, reward
                                FROM seasons, (SELECT 0 AS value UNION SELECT 1) AS added
                                WHERE id = (SELECT max(id) FROM seasons))");
     },
     "tap MenuButton\ntap Drawer/Wonder\nuntil Total text~\"/ 100\"\n"},
};

class ANumberBeyondAllPlay : public testing::TestWithParam<WildNumber> {};

TEST_P(ANumberBeyondAllPlay, LetsThePlayerGoOn) {
    Home home;
    home.Options = {"--cheats", "--scene", "GrasSettingTownLayoutBoss"};
    home.Start().Play(reachTown + "tap MenuButton\ntap Cheats/LevelUp\nwait 1");
    GetParam().Appear(home);
    home.Start().Play(reachTown + "tap Lots/Smith\ntap LotPanel/Build\nwait 1\n" + GetParam().Screen + "wait 1");
}

INSTANTIATE_TEST_SUITE_P(WildNumbers, ANumberBeyondAllPlay, testing::ValuesIn(wildNumbers),
                         testing::PrintToStringParamName());

TEST(TheProgram, NamesAKeyFileThatHoldsNoKey) {
    Home home;
    engine::Files(home.Machine / "settings/stonefall").Write("key", "");
    Game game = home.Start();
    EXPECT_EQ(game.End(), 2);
    EXPECT_THAT(game.Log(), HasSubstr("settings/stonefall/key"));
}

TEST(TheProgram, TakesNoLinkThatLeadsNowhereForAMissingFile) {
    Home home;
    for (const char* folder : {"game", "settings/stonefall"}) create_directories(home.Machine / folder);
    for (const char* file :
         {"game/preferences.json", "game/user.cry", "settings/stonefall/key", "settings/stonefall/deployment.json"}) {
        const fs::path link = home.Machine / file;
        create_symlink(home.Machine / "nowhere", link);
        Game game = home.Start();
        EXPECT_EQ(game.End(), 2) << file;
        EXPECT_THAT(game.Log(), HasSubstr(file));
        EXPECT_TRUE(is_symlink(link)) << file;
        fs::remove(link);
    }
}

TEST(TheProgram, FetchesItsTextsAtEveryStartAndKeepsItsFilesToItsUser) {
    Home home;
    home.Start().Play(reachTown);
    fs::remove(home.Machine / "game/translationData.txt");
    Game game = home.Start();
    game.Play(reachTown);
    EXPECT_TRUE(exists(home.Machine / "game/translationData.txt"));
    for (const fs::path& file : fs::recursive_directory_iterator(home.Machine / "game"))
        EXPECT_EQ(status(file).permissions() & ~fs::perms::owner_all, fs::perms::none) << file;
}

}
