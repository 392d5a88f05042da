/*
 * Starts today's game against a server whose balance differs in one place, and checks what a
 * player then sees. A row of the table becomes a balance by one regex replacement; Publish serves
 * it, and the game plays the script of that row. The last test first lets the game play today's
 * balance, then offers an unplayable one and at last a playable one.
 */
#include "foundation/config/config.hpp"
#include "household.hpp"

namespace {

const std::string reachTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone\n";
const std::string readNewVersion = "until PleaseUpgradeView/Sentence text~\"new version\" 30";
const std::string readOlderServer = "until MaintenancePopup/Sentence text~\"server needs an update\" 30";

// A difference between the balance of a server and that of today.
struct Difference {
    const char *Name, *Pattern, *Replacement;
    const std::string& Seen;

    // PrintToStringParamName builds the test's name from this output, so a Name must be unique and
    // consist of letters, digits or underscores.
    friend void PrintTo(const Difference& difference, std::ostream* text) { *text << difference.Name; }
};

// In a replacement, $& is the matched text, so a row can insert beside it: "Farm":{ becomes
// "Brewery":{},"Farm":{.
const Difference differences[] = {
    {"ANewBuilding", R"("Farm":\{)", R"("Brewery":{},$&)", readNewVersion},
    {"ANewItemInTheShop", R"("itemCost":\{"costs":\{)", R"($&"Lantern":50,)", readNewVersion},
    {"ANewReward", "\"Diamonds\":", R"("Lantern":1,$&)", readNewVersion},
    {"ANewTown", R"("GrasSettingTown2":\{)", R"("GrasSettingTown9":{"layout":"GrasTown1"},$&)", reachTown},
    {"NoAchievement", R"("buildBuildings_1":\{[^}]*\},)", "", reachTown},
    {"NoChest", "\"chest3\"", "\"chest9\"", reachTown},
    {"NoPointsForAProduct", "starterpack\"", "otherpack\"", reachTown},
    {"NoTown", "\"GrasSettingTown2\"", "\"GrasSettingTown9\"", readOlderServer},
};

// Today's game, and a server with another balance. A server of today would not send it, so it comes from the proxy.
struct NextYear : Household {
    NextYear() {
        UseOwnDesign();
        UseAnotherServer();
    }
    Game StartTodaysGame() { return Game(Machine, {"--data", Machine / "game", "--server", Address}); }
    void Publish(const std::string& file, int increment, const Difference& difference) {
        Config config = Config::FromJson(engine::ReadFile("design/config/config.json"));
        config.configVersion->increment = increment;
        Design.Add("config/" + file, config.ToJson());
        const std::string other =
            std::regex_replace(config.ToJson(), std::regex(difference.Pattern), difference.Replacement);
        // A pattern that matches nothing would leave the balance as it was, and the test would
        // prove nothing.
        EXPECT_NE(other, config.ToJson());
        Answer("/config/Config/" + config.configVersion->ToString(), 200, other);
    }
};

class ABalanceWith : public testing::TestWithParam<Difference> {};

TEST_P(ABalanceWith, LetsANewcomerInOrTellsWhatMustBeUpdated) {
    NextYear year;
    year.Publish("config.json", 999, GetParam());
    year.StartTodaysGame().Play(GetParam().Seen);
}

INSTANTIATE_TEST_SUITE_P(NextYear, ABalanceWith, testing::ValuesIn(differences), testing::PrintToStringParamName());

// It lies beside today's balance, or in its place.
TEST(ABalanceThatTheGameCannotPlay, DisturbsNobodyAndGivesWayToAMendedOne) {
    for (const std::string file : {"next.json", "config.json"}) {
        NextYear year;
        year.StartTodaysGame().Play(reachTown);
        year.Publish(file, 998, differences[0]);
        Game game = year.StartTodaysGame();
        game.Play(reachTown + "minimise\nrestore");
        EXPECT_THAT(game.Ask("until Entry shown 3"), testing::StartsWith("failed")) << "it restarts at each return";
        // This adds only a space at the end, which satisfies the check in Publish and leaves the
        // JSON's meaning alone. The higher increment lets the game tell it from 998.
        year.Publish(file, 999, {"None", "$", " ", reachTown});
        game.Play("minimise\nrestore\nuntil Init/Version text~.999 20\n" + reachTown);
    }
}

}
