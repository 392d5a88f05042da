#include <random>

#include "household.hpp"

#ifdef DEVELOPMENT  // cheats add building material and chests

namespace {

const std::string reachTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";

// What the server has stored for the player.
struct Possessions {
    int Diamonds = 0, Bricks = 0, Donated = 0, Chests = 0, Experience = 0, OpenMatches = 0;
};

// An action during which the program is killed at a random moment. Afterwards, the action must be done either
// completely or not at all.
struct Action {
    const char* Name;
    const char* Script;
    double Seconds;  // how long the action takes at most
    bool (*IsWhole)(const Possessions& before, const Possessions& after);

    friend void PrintTo(const Action& action, std::ostream* text) { *text << action.Name; }
};

const Action actions[] = {
    {"APurchase", "tap MenuButton\ntap Shop/Entry\ntap DiamondsTab\ntap DiamondTiny/Buy\ntap LocalStore/Buy", 2,
     [](const Possessions& before, const Possessions& after) {
         return after.Diamonds == before.Diamonds || after.Diamonds == before.Diamonds + 500;
     }},
    {"ADonation",
     "key Backspace\ntap MenuButton\ntap Drawer/Wonder\ntap Status/Donate\nuntil Tiers shown\nwait 0.5\n"
     "tap Tiers/WonderDonateButton[0]/Give",
     2,
     [](const Possessions& before, const Possessions& after) {
         return after.Bricks + after.Donated == before.Bricks + before.Donated;
     }},
    {"AChest", "tap ChestSlot[0]/Tile\nuntil HintText text~\"Tap the chest\"\ntap Night", 4,
     [](const Possessions& before, const Possessions& after) {
         const bool isOpened = after.Chests < before.Chests;
         return isOpened == (after.Experience > before.Experience || after.Diamonds > before.Diamonds);
     }},
    {"AFight", "key W\ntap FightPanel/Fight", 14,
     [](const Possessions& before, const Possessions& after) {
         return after.OpenMatches == 0 && after.Chests - before.Chests <= 1;
     }},
};

class APlayerWithAnOldBattery : public testing::TestWithParam<Action> {
protected:
    APlayerWithAnOldBattery() {
        _home.Options = {"--cheats"};
        Game game = _home.Start();
        game.Play(reachTown + "tap MenuButton\ntap Drawer/Account\ntap Editor/Done\nuntil AccountScreen gone");
        for (int bricks = 0; bricks < 30; ++bricks) game.Play("key B");
    }

    static bool opensAChest() { return GetParam().Name == std::string("AChest"); }
    static void showChests(Game& game) {
        game.Play("tap MenuButton\ntap Military/Entry\nwait 1.5");
        game.Ask("tap DailyLeagueBonusPopup/Collect");  // only opens on some days, so this command may fail
        game.Play("wait 1\ntap Tiles/Chests\nwait 0.5");
    }

    Possessions look() {
        server::Database database = _home.Database();
        const auto saved = [&](const char* record, const char* member) {
            return database
                .First<int>(
                    "SELECT json_extract(json_extract(json, '$.Data.' || ?), '$.' || ?) FROM saves WHERE key = "
                    "'LocalData'",
                    record, member)
                .value_or(0);
        };
        return {.Diamonds = saved("KingdomData", "HardCurrencyStock"),
                .Bricks = saved("KingdomData", "TownBuildCurrencyAmount"),
                .Donated = *database.First<int>("SELECT COALESCE(SUM(amount), 0) FROM donations WHERE donor IN "
                                                "(SELECT id FROM accounts)"),
                .Chests = *database.First<int>("SELECT json_array_length(json_extract(json, "
                                               "'$.Data.ClashInventoryData'), '$._inventoryItems') FROM saves WHERE "
                                               "key = 'LocalData'"),
                .Experience = saved("MilitaryData", "BattleExperience"),
                .OpenMatches = *database.First<int>("SELECT COUNT(*) FROM matches WHERE ended IS NULL AND challenger "
                                                    "IN (SELECT id FROM accounts)")};
    }

    Household _home;
};

INSTANTIATE_TEST_SUITE_P(DiesIn, APlayerWithAnOldBattery, testing::ValuesIn(actions),
                         [](const auto& action) { return action.param.Name; });

}

// KILLS=50 repeats each action 50 times.
TEST_P(APlayerWithAnOldBattery, AndLosesNothingAndIsPaidOnce) {
    const char* kills = std::getenv("KILLS");
    std::mt19937 random(5);
    for (int kill = 0; kill < (kills ? std::atoi(kills) : 2); ++kill) {
        if (opensAChest() && look().Chests == 0) {
            Game game = _home.Start();
            game.Play(reachTown + "tap MenuButton\ntap Cheats/AddChest1\ntap CloseMenu\nuntil Drawer gone");
            showChests(game);
            game.Play("tap ChestSlot[0]/Tile\nuntil ChestSlot[0]/Hurry shown\nclock 4000\nwait 1");
        }
        const Possessions before = look();
        const double moment = GetParam().Seconds * double(random() % 1000) / 1000;
        {
            Game game = _home.Start();
            game.Play(reachTown);
            if (opensAChest()) showChests(game);
            game.Play(GetParam().Script + ("\nwait " + std::to_string(moment)));
            game.Kill();
        }
        _home.Start().Play(reachTown + "wait 2");
        const Possessions after = look();
        EXPECT_TRUE(GetParam().IsWhole(before, after))
            << "killed after " << moment << " s: " << before.Diamonds << ' ' << before.Bricks << ' ' << before.Donated
            << ' ' << before.Chests << ' ' << before.Experience << " became " << after.Diamonds << ' ' << after.Bricks
            << ' ' << after.Donated << ' ' << after.Chests << ' ' << after.Experience << ' ' << after.OpenMatches;
    }
}

#endif
