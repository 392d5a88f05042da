// Every deed counts once, whatever happens meanwhile: each deed of the first table meets each mishap of the second one.
#include <random>

#include "household.hpp"

#ifdef DEVELOPMENT  // cheats add building material and chests

namespace {

const std::string reachTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";

// What the server has stored for the player.
struct Possessions {
    int Diamonds = 0, Bricks = 0, Donated = 0, Chests = 0, Experience = 0, OpenMatches = 0, Wins = 0;
    // Must stay 0: anything else means that a deed was booked for the wrong account.
    int DiamondsOfOthers = 0;
    bool IsNameShown = false;  // whether other players see the name that the player has chosen

    friend void PrintTo(const Possessions& all, std::ostream* text) {
        *text << all.Diamonds << " diamonds, " << all.Bricks << " bricks, " << all.Donated << " donated, " << all.Chests
              << " chests, " << all.Experience << " experience, " << all.OpenMatches << " open matches, " << all.Wins
              << " wins, " << all.DiamondsOfOthers << " diamonds of others"
              << (all.IsNameShown ? "" : ", another name");
    }
};

// After a mishap, a deed must be done completely or not at all.
struct Deed {
    const char* Name;
    const char* Prepare;  // from the town; a line with "?" may fail, and # is a number that changes
    const char* Button;   // a tap on it does the deed
    const char* Then;     // what follows the tap
    const char* Request;  // what the server must answer
    double Seconds;       // how long it takes at most
    // Whether the deed is done completely or not at all. If there was a fault, it has certainly begun.
    bool (*IsWhole)(const Possessions& before, const Possessions& after, bool hasFault);
    const char* Leave = "";  // leads back to where the game may restart

    friend void PrintTo(const Deed& deed, std::ostream* text) { *text << deed.Name; }
};

const Deed deeds[] = {
    {"APurchase", "tap MenuButton\ntap Shop/Entry\ntap DiamondsTab\ntap DiamondTiny/Buy", "LocalStore/Buy", "",
     "POST /savegame", 2,
     [](const Possessions& before, const Possessions& after, bool hasFault) {
         // With 200 diamonds before, a fault must end at 700: 200 would be a lost purchase and
         // 1200 a double one. Without a fault, 200 is allowed too.
         return after.Diamonds == before.Diamonds + 500 || (!hasFault && after.Diamonds == before.Diamonds);
     }},
    {"AGift", "key Backspace\ntap MenuButton\ntap Drawer/Wonder\ntap Status/Donate\nuntil Tiers shown\nwait 0.5",
     "Tiers/WonderDonateButton[0]/Give", "", "POST /user/addSeasonScore", 2,
     [](const Possessions& before, const Possessions& after, bool) {
         // Bricks may move to the donations but not vanish or double: 20 bricks and 0 donated may
         // become 15 and 5.
         return after.Bricks + after.Donated == before.Bricks + before.Donated;
     }},
    {"ACoupon",
     "tap MenuButton\ntap Drawer/Settings\ntap SettingsScreen/Coupon\nuntil CouponWindow/Code shown\ntype "
     "GIFT-GIFT-GI#",
     "CouponWindow/Redeem", "", "GET /coupon-system", 2,
     [](const Possessions& before, const Possessions& after, bool hasFault) {
         return after.Diamonds == before.Diamonds + 50 || (!hasFault && after.Diamonds == before.Diamonds);
     }},
    {"AName", "tap MenuButton\ntap Drawer/Account\ntap Display/Change\ntap Editor/Names\nwheel -1\nwait 0.5",
     "Editor/Done", "", "POST /user/update", 2,
     [](const Possessions&, const Possessions& after, bool) { return after.IsNameShown; }},
    {"AChest",
     "tap MenuButton\ntap Cheats/AddChest1\ntap Military/Entry\nwait 1.5\n?tap DailyLeagueBonusPopup/Collect\nwait 1\n"
     "tap Tiles/Chests\nwait 0.5\ntap ChestSlot[0]/Tile\n?until ChestSlot[0]/Hurry shown 2\nclock 4000\nwait 1",
     "ChestSlot[0]/Tile", "until HintText text~\"Tap the chest\"\ntap Night", "POST /savegame", 4,
     [](const Possessions& before, const Possessions& after, bool) {
         // The count before was taken without the chest that Prepare adds: 2 become 3, and opening
         // leads back to 2. Reward and opened chest must come together; one without the other is a
         // half-done deed.
         const bool isOpened = after.Chests <= before.Chests;  // one was added
         return isOpened == (after.Experience > before.Experience || after.Diamonds > before.Diamonds);
     }},
    {"AFight", "tap FightPanel/Fight\nuntil FightStart/Call shown 40\nuntil FightStart/Call gone", "WinFight", "",
     "PUT /match/finish", 6,
     [](const Possessions& before, const Possessions& after, bool hasFault) {
         // No match may stay open, and experience must rise exactly when a win was counted. In the
         // last comparison hasWon counts as 0 or 1, so one more chest is allowed after a win and
         // none without it.
         const bool hasWon = after.Wins == before.Wins + 1;
         return after.OpenMatches == 0 && (hasWon || !hasFault) && hasWon == (after.Experience > before.Experience) &&
                after.Chests - before.Chests <= hasWon;
     },
     "until FightEndPopup/Continue shown 60\ntap FightEndPopup/Continue\nuntil LeaveChest shown\nwait 0.5\ntap "
     "LeaveChest"},
};

// What a mishap may use.
struct Scene {
    Household& Home;
    Game& Running;
    std::string Place;  // place of the last tap
    double Moment;      // seconds from the last tap to a random moment of the deed
    // Calls back into the local scope of meet, so it must not be kept after Happen returns.
    std::function<void()> Leave;
};

struct Mishap {
    const char* Name;
    const char* Fault;  // the fault of the answer, as the proxy calls it; null if there is none
    void (*Happen)(const Scene& scene);
    bool EndsGame = true;
};

void playOn(const Scene& scene) { scene.Running.Play("wait 3"); }

// The empty battery must stay the last row, because the test repeats the last one for further
// random moments.
const Mishap mishaps[] = {
    {"the answer is cut off", "cut\n-", playOn, false},
    {"it is done, but answered 500", "failed\n500", playOn, false},
    {"it is refused with 500", "500\nno", playOn, false},
    {"the window closes before the answer", "late\n1",
     [](const Scene& scene) { scene.Running.Play("wait 0.5\nclose"); }},
    {"the game starts again before the answer", "late\n1",
     [](const Scene& scene) {
         scene.Running.Play("wait 0.5");
         // A foreign DeviceId in the save makes the game believe that another device has played.
         // Once the clock moves on, it notices this and starts over from the entry, with the
         // deed's answer held back.
         scene.Home.Database().Run("UPDATE saves SET json = json_set(json, '$.DeviceId', 'x') WHERE key = 'LocalData'");
         scene.Running.Play("clock 120");
         scene.Leave();
         // The end of the deed may be told in front of DeviceMismatchPopup.
         scene.Running.Play("until Entry shown 60\n" + reachTown);
     },
     false},
    {"another account plays before the answer", "late\n1",
     [](const Scene& scene) {
         scene.Running.Play("wait 0.5\nclose");
         scene.Running.End();
         const engine::Files device(scene.Home.Machine / "game");
         // Without its two files the game starts as a new account on the same device. They are
         // moved back afterwards, so the old player returns; the game in between is a temporary
         // object that has ended by then.
         for (const std::string file : {"user.cry", "preferences.json"}) device.Move(file, "own " + file);
         scene.Home.Start().Play(reachTown + "wait 5");
         for (const std::string file : {"user.cry", "preferences.json"}) device.Move("own " + file, file);
     }},
    {"a second tap", nullptr, [](const Scene& scene) { scene.Running.Ask("tap " + scene.Place); }, false},
    {"the program is ended soon", nullptr,
     [](const Scene& scene) {
         scene.Running.Play("wait 0.14");
         scene.Running.Signal(SIGTERM);
     }},
    {"the battery is empty", nullptr,
     [](const Scene& scene) {
         scene.Running.Play("wait " + std::to_string(scene.Moment));
         scene.Running.Kill();
     }},
};

class APlayerWithBadLuck : public testing::TestWithParam<Deed> {
protected:
    APlayerWithBadLuck() {
        _home.Options = {"--cheats"};
        std::string coupons;
        // Two digits for 10 to 99 give 90 codes. The test counts its mishaps from 10, so with
        // KILLS=50 it uses 9 + 49 = 58 of them, up to 67.
        for (int number = 10; number < 100; ++number)
            coupons += R"("GIFT-GIFT-GI)" + std::to_string(number) + R"(": { "HardCurrency": 50 }, )";
        // $& puts the matched text back, and the new codes follow the opening brace. Their last
        // comma needs an entry behind it.
        _home.Design.Change("server/publisher.json", R"("Coupons": \{)", "$& " + coupons);
        _home.UseAnotherServer();
        start();
        _game->Play("tap MenuButton\ntap Drawer/Account\ntap Editor/Done\nuntil AccountScreen gone");
        for (int bricks = 0; bricks < 15; ++bricks) _game->Play("key B");
        // At this point the database holds the account of this player only. The query has no
        // condition and would be ambiguous once a mishap has added another.
        _account = *_home.Database().First<std::string>("SELECT id FROM accounts");
    }

    void start() {
        // The old game must be gone before the next one opens the same data; the second reset
        // alone would create the new one first.
        _game.reset();
        _game.reset(new Game(_home.Start()));
        _game->Play(reachTown);
    }

    void play(const std::string& script) {
        std::istringstream lines(script);
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with('?')) _game->Ask(line.substr(1));
            else _game->Play(line);
        }
    }

    void meet(const Mishap& mishap, int number) {
        const Deed& deed = GetParam();
        play(std::regex_replace(deed.Prepare, std::regex("#"), std::to_string(number)) + std::string("\nuntil ") +
             deed.Button + " shown\nwait 0.5");
        // The fault is set after the preparation, whose own requests must be answered properly.
        // The file holds three lines, for example POST /savegame, late and 1.
        if (mishap.Fault) _home.Machine.Write("fault", deed.Request + ('\n' + std::string(mishap.Fault)));
        // Asked before the tap, because the button may be gone when a mishap taps there again.
        const std::string place = _game->Ask(std::string("where ") + deed.Button);
        play("tap " + place + '\n' + deed.Then);
        // The draw of 0 to 999 becomes a share of the deed's time: 250 for a deed of 2 seconds
        // gives 0.5 seconds.
        mishap.Happen(
            {_home, *_game, place, deed.Seconds * double(_random() % 1000) / 1000, [&] { play(deed.Leave); }});
        // The old game ends while the fault still holds, and the new one starts only with proper
        // answers again. The other order would let the old game finish its request unharmed.
        if (mishap.EndsGame) _game.reset();
        _home.AnswerProperly();
        if (mishap.EndsGame) start();
    }

    // Waits until everything has been tried again, closes whatever is open over the town, and saves.
    void settle() {
        _game->Play("wait 25");
        // Each turn closes one layer until MenuButton can be tapped. An opened chest is left by
        // its own button, anything else by Escape.
        for (int layer = 0; layer < 6; ++layer) {
            const std::string targets = _game->Ask("targets");
            const auto isThere = [&](const char* node) { return targets.find(node) != std::string::npos; };
            if (isThere("MenuButton")) break;
            _game->Play(isThere("LeaveChest") ? "tap LeaveChest\nwait 1.5" : "key Escape\nwait 1.5");
        }
        _game->Play("minimise\nrestore\nwait 1");
    }

    Possessions look() {
        server::Database database = _home.Database();
        const auto first = [&](server::Sql sql, const auto&... values) {
            return database.First<int>(sql, _account, values...).value_or(0);
        };
        // The records are stored as JSON text inside the JSON of the save, which is why they are
        // extracted in two steps.
        const auto saved = [&](const char* record, const char* member) {
            return first(R"(
                SELECT json_extract(json_extract(json, '$.Data.' || ?2), '$.' || ?3) FROM saves
                WHERE key = 'LocalData' AND account = ?1)",
                         record, member);
        };
        // For IsNameShown, the two wheel ids of the save are joined with a semicolon and must
        // equal the name in the players table; without such a row it is false.
        return {.Diamonds = saved("KingdomData", "HardCurrencyStock"),
                .Bricks = saved("KingdomData", "TownBuildCurrencyAmount"),
                .Donated = first("SELECT COALESCE(SUM(amount), 0) FROM donations WHERE donor = ?"),
                .Chests = first(R"(
                    SELECT json_array_length(json_extract(json, '$.Data.ClashInventoryData'), '$._inventoryItems')
                    FROM saves WHERE key = 'LocalData' AND account = ?)"),
                .Experience = saved("MilitaryData", "BattleExperience"),
                .OpenMatches = first("SELECT COUNT(*) FROM matches WHERE ended IS NULL AND challenger = ?"),
                .Wins = first("SELECT COUNT(*) FROM matches WHERE winner = challenger AND challenger = ?"),
                .DiamondsOfOthers = first(R"(
                    SELECT SUM(json_extract(json_extract(json, '$.Data.KingdomData'), '$.HardCurrencyStock')) FROM saves
                    WHERE key = 'LocalData' AND account <> ?)"),
                .IsNameShown = first(R"(
                    SELECT name = json_extract(json_extract(json, '$.Data.PlayerAlias'), '$._chosenWheelPrefixId') ||
                                  ';' || json_extract(json_extract(json, '$.Data.PlayerAlias'), '$._chosenWheelPostfixId')
                    FROM saves JOIN players ON id = account WHERE key = 'LocalData' AND account = ?)") == 1};
    }

    Household _home;
    std::unique_ptr<Game> _game;
    std::string _account;
    std::mt19937 _random{5};
};

// GoogleTest takes the printed Name of a deed as part of the test's name, so it may hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Deeds, APlayerWithBadLuck, testing::ValuesIn(deeds), testing::PrintToStringParamName());

}

// With KILLS=50 in the environment, the game is killed at 50 moments instead of two.
TEST_P(APlayerWithBadLuck, DoesItOnceOrNotAtAll) {
    const char* kills = std::getenv("KILLS");
    std::vector<Mishap> all(std::begin(mishaps), std::end(mishaps));
    // The copies join the battery row that is already there: KILLS=50 adds 49, and without KILLS
    // one copy makes two kills.
    all.insert(all.end(), kills ? std::atoi(kills) - 1 : 1, all.back());
    settle();
    Possessions before = look();
    for (int number = 10; const Mishap& mishap : all) {
        meet(mishap, number++);
        settle();
        const Possessions after = look();
        EXPECT_TRUE(GetParam().IsWhole(before, after, mishap.Fault) && after.DiamondsOfOthers == 0)
            << mishap.Name << ": " << testing::PrintToString(before) << " became " << testing::PrintToString(after);
        // Each mishap is measured against the state after the last one, so one failure is not
        // counted again by those that follow.
        before = after;
    }
}

#endif
