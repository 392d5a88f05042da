/*
 * Checks that steady tapping does not spend diamonds on a button that appears under the finger,
 * while a calm tap on the same pixel does. Each test first calls start, brings the game to a
 * suitable place with a script, and then passes an opener, a price button, the way back and a
 * reading of the goods to expectToPayOnlyCalmly.
 */
#include "game.hpp"

#ifdef DEVELOPMENT  // cheats add what the player needs

namespace {

// A player who taps in a steady rhythm, whatever opens under the finger.
class AHabitualPlayer : public testing::Test {
protected:
    void start(std::vector<std::string> options) {
        options.insert(options.end(), {"--cheats", "--data", _machine / "data"});
        _game.emplace(_machine, options);
    }
    void play(const std::string& script) { _game->Play(script); }
    bool isShown(const std::string& name) { return _game->Ask("until " + name + " shown 0") == "ok"; }
    // A tap, and the time until the next one.
    void tapAtOnce(const std::string& pixel, double seconds) {
        // The wait is 4/60 s shorter than the rhythm, so 0.2 becomes about 0.133. A rhythm below
        // 4/60 would make it negative.
        play("press " + pixel + "\nrelease " + pixel + "\nwait " + std::to_string(seconds - 4 / 60.));
    }

    // The first tap opens something, and the next one hits a button there that costs diamonds.
    void expectToPayOnlyCalmly(const std::string& opener, const std::string& price, const std::string& leave,
                               const std::function<std::string()>& goods) {
        SCOPED_TRACE(opener);
        const std::string before = goods();
        play("tap " + opener + "\nuntil " + price + " shown\nwait 1");
        // The pixel is measured while the popup stands still. In the loop, the second tap goes
        // there without asking whether the button has arrived.
        const std::string pixel = _game->Ask("where " + price);
        for (const double rhythm : {0.2, 0.35, 0.5, 0.75, 1.}) {
            play(leave + "until " + price + " gone\nuntil " + opener + " shown\nwait 0.6");
            tapAtOnce(_game->Ask("where " + opener), rhythm);
            tapAtOnce(pixel, 0.5);
            EXPECT_EQ(goods(), before) << "after a tap every " << rhythm << " s";
        }
        // The last round has left the price open. This tap proves that the pixel does hit the
        // button; otherwise the loop could pass by missing it.
        play("until " + price + " shown\nwait 2");
        tapAtOnce(pixel, 0.5);
        EXPECT_NE(goods(), before) << "a calm tap is answered at once";
    }

    // Declared before the game, so it is destroyed after it.
    const Scratch _machine;
    std::optional<Game> _game;
};

}

TEST_F(AHabitualPlayer, SpendsNoDiamondsAmongChestsAndTroops) {
    const std::string closePopup = "key Escape\n";
    const auto diamonds = [&] { return _game->Ask("text DiamondStockCounter"); };
    start({});
    play(R"(until Lots shown 30
        until LoadingScreen/Cover gone 30
        key D
        key 9
        tap MenuButton
        tap Cheats/AddChest3
        tap Military/Entry
        tap Tiles/Chests
        tap ChestSlot[0]/Tile
        until ChestSlot[0]/Hurry shown)");
    expectToPayOnlyCalmly("ChestSlot[0]/Hurry", "OpenChestNowPopup/Diamonds", closePopup, diamonds);
    expectToPayOnlyCalmly("ChestSlot[3]/NewSlot", "UnlockSlotNowPopup/Buy", closePopup, diamonds);

    play("key Escape\ntap Tiles/Troops\ntap Rows/SmallAxe\nuntil UnitUpgradePopup/Upgrade text~shop");
    // Leaving the shop is not enough here: the row must be tapped again to bring back the opener.
    expectToPayOnlyCalmly("UnitUpgradePopup/Upgrade", "PotionItem/Buy",
                          "key Escape\nuntil ShopScreen gone\ntap Rows/SmallAxe\n", diamonds);
}

TEST_F(AHabitualPlayer, SpendsNoDiamondsOnTheMap) {
    start({"--scene", "MainRegion"});
    play(R"(until Spots shown 30
        until LoadingScreen/Cover gone 30
        key D
        key B
        key B
        tap Ironford/Reachable
        tap BuildTownPopup/Build
        until Ironford/Countdown shown
        wait 1)");
    expectToPayOnlyCalmly("Ironford/Site", "ReduceBuildTimePopup/Buy", "key Escape\n",
                          [&] { return isShown("Ironford/Countdown") ? "a site" : "a town"; });
}

#endif
