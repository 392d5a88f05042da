/*
 * Plays through the shop: diamonds from the store's sheet, items, premium time, interrupted
 * purchases and the daily cards. Most scripts go into the town, open the shop, buy a package in
 * the sheet and then wait for the diamond counter to reach an exact sum. The purchase tests end or
 * kill the game at chosen moments and start it again on the same machine, so each block builds on
 * the stock and the open purchases of the one before.
 */
#include "household.hpp"
#include "own_design.hpp"

namespace {

constexpr auto intoTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
constexpr auto intoShop = "tap MenuButton\ntap Shop/Entry\nuntil KeyItem shown\n";

// Needs the tab with this package to be open. It returns when the sheet is gone, which may be
// before the goods arrive.
std::string buyAtStore(const std::string& package) {
    return "tap " + package + "/Buy\ntap LocalStore/Buy\nuntil LocalStore gone\n";
}
// Waits up to 20 seconds, as the diamonds can arrive after the sheet has closed.
std::string untilDiamonds(int count) { return "until DiamondStockCounter text=" + std::to_string(count) + " 20\n"; }

}

TEST(TheShop, SellsTheDiamondsThatAPopupLacksWhileThatWaits) {
    const Scratch machine;
    Game game(machine);
    // The time warp popup stays open beneath the shop, so Escape leads back to it and its Buy can
    // be tapped again. The line about the missing diamonds belongs to the diamonds tab and must
    // vanish on the items tab. Closing the store's sheet with Escape is silent, while a refusal is
    // explained in a popup.
    game.Play(std::string(intoTown) + R"(tap Lots/Farm
        tap LotPanel/Build
        until BuiltPanel/Upgrade shown
        minimise
        clock 28800
        restore
        tap OfflineTimePopup/Collect
        tap Lots/Farm
        tap TownHallButton
        tap TimeWarpRow/Buy
        tap TownTimeWarpPopup/Buy
        until DiamondStarter shown
        until TownTimeWarpPopup gone 0
        until Need text~"more diamonds"
        tap ItemsTab
        until KeyItem shown
        until Need gone 1
        tap DiamondsTab
        until Need shown
        key Escape
        until ShopScreen gone
        tap TownTimeWarpPopup/Buy
        tap DiamondTiny/Buy
        until LocalStore/Buy shown
        key Escape
        until LocalStore gone
        tap DiamondTiny/Buy
        tap LocalStore/Refuse
        until InfoTextPopup text~refused
        key Escape
        until InfoTextPopup gone)");
    // The starter package leaves the shop once it is sold. With its diamonds, Buy in the waiting
    // popup goes through instead of leading to the shop again.
    game.Play(buyAtStore("DiamondStarter") + R"(until DiamondStarter gone 20
        tap ShopScreen/TopBar/Back
        tap TownTimeWarpPopup/Buy
        tap TownAfterTimeWarpPopup/Collect
        until Header/DiamondStock text~15)");
}

TEST(TheShop, SellsEachItemAndWarpsTheRegion) {
    const Scratch machine;
    Game game(machine);
    // There are no diamonds yet, so buying the key leads to the diamonds tab. The next script
    // relies on that and taps a package without changing the tab.
    game.Play(std::string(intoTown) + "tap Lots/Farm\ntap LotPanel/Build\n" + intoShop + "tap KeyItem/Buy\n");
    game.Play(
        "tap DiamondSmall/Info\nuntil DiamondSmall/Details text~\"1600 VIP points\"\ntap DiamondSmall/TurnBack\n");
    game.Play(buyAtStore("DiamondSmall") + untilDiamonds(1100) + R"(tap ItemsTab
        until VIPBar text~"1600 / 2500"
        tap TownWarpItem/Buy
        tap RegionWarpItem/Buy
        tap PotionItem/Buy
        tap KeyItem/Buy
        until KeyItem/Stock text="You have 1"
        tap KeyItem/Buy
        until KeyItem/Stock text="You have 2"
        until PotionItem/Use shown)");
    // 1100 - 70 - 120 - 80 - 2 * 12 leaves 806 diamonds, where the last term is the two keys.
    // Further down, the first two town warps are used without a price. The third shows one of 20,
    // and the popup behind Pay must name the same sum.
    game.Play(untilDiamonds(1100 - 70 - 120 - 80 - 2 * 12) + R"(tap VIPBar/Info
        until VIPInfoPopup/Title text="VIP level 1"
        key Escape
        until RegionWarpItem/Uses text~2
        tap RegionWarpItem/Use
        tap RegionTimeWarpPopup/Use
        tap RegionAfterTimeWarpPopup/Collect
        until RegionWarpItem/Uses text~1
        until RegionWarpItem/Buy shown
        tap TownWarpItem/Use
        tap TownTimeWarpPopup/Use
        tap TownAfterTimeWarpPopup/Collect
        tap TownWarpItem/Buy
        tap TownWarpItem/Use
        tap TownTimeWarpPopup/Use
        tap TownAfterTimeWarpPopup/Collect
        tap TownWarpItem/Buy
        until TownWarpItem/UsePrice text=20
        tap TownWarpItem/Pay
        until TownTimeWarpPopup/Buy text=20)");
}

TEST(TheShop, WorksOnTheMapAndFillsATallScreen) {
    const Scratch machine;
    Game game(machine, {"--size", "432x960"});
    game.Play(std::string(intoTown) + R"(tap MenuButton
        tap Travel/Entry
        until Millbrook shown 30
        until LoadingScreen/Cover gone 30)");
    game.Play(std::string(intoShop) + "until GlobalMoneyCounter text=50\ntap TownWarpItem/Buy\n");
    game.Play(buyAtStore("DiamondTiny") + untilDiamonds(500) + "tap ItemsTab\ntap TownWarpItem/Buy\nwait 0.5");
    // The answer has the form x,y. The part after the comma is the height, and more than 840 of
    // 960 means that the items reach down into the last 120 pixels.
    const std::string lowest = game.Ask("where KeyItem");
    EXPECT_GT(std::stoi(lowest.substr(lowest.find(',') + 1)), 840);
    // A town warp can be bought on the map but not used there, so the player is advised to enter a
    // town.
    game.Play("tap TownWarpItem/Use\nuntil AdvicePopup text~\"Enter the town\"");
}

TEST(TheShop, SellsPremiumThatSparesTheFilms) {
    const Scratch machine;
    Game game(machine);
    game.Play(std::string(intoTown) + "tap Lots/Farm\ntap LotPanel/Build\n" + intoShop + "tap PremiumTab\n");
    game.Play("until PremiumSmall shown\nuntil State gone 0\n" + buyAtStore("PremiumSmall"));
    // Premium for ever is bought while the small one still runs, and must replace its countdown.
    // After 8 hours away (28800 seconds) the double reward is then offered without a film.
    game.Play("until TimeLeft text~06:23: 20\n" + buyAtStore("PremiumForever") + R"(until TimeLeft text="For ever" 20
        until PremiumSmall/Description text~"350 diamonds"
        key Escape
        minimise
        clock 28800
        restore
        until OfflineTimePopup/Premium text="Take 2x"
        until OfflineTimePopup/Watch gone 0)");
}

// The blocks are the starts of one machine, and the stock goes from 0 over 500 to 1000. Only two
// of the purchases that are begun may bring goods.
TEST(APurchaseThatIsBrokenOff, BringsItsGoodsOnceOrNotAtAllAndSaysWhich) {
    const Scratch machine;
    const std::string atTheStore = std::string(intoShop) + "tap DiamondsTab\ntap DiamondTiny/Buy\n";
    const auto expectDiamonds = [](Game& game, int count) {
        game.Play("until Header/DiamondStock text=" + std::to_string(count) + " 20");
    };
    {
        Game game(machine);
        // Closing the sheet brings no message. After that the game ends with the sheet open and
        // nothing bought, so the next start must still show 0.
        game.Play(intoTown + atTheStore + "tap LocalStore/Close\nuntil LocalStore gone\nwait 1");
        game.Play("until InfoTextPopup gone 0\ntap DiamondTiny/Buy\nuntil LocalStore/Buy shown");
    }
    {
        Game game(machine);
        game.Play(intoTown);
        expectDiamonds(game, 0);
        // The store does not confirm this purchase. The player is told so and gets nothing yet,
        // but the purchase stays open for a later start.
        game.Play(atTheStore + "tap LocalStore/Silent\nuntil InfoTextPopup text~\"not confirmed\"\n" +
                  untilDiamonds(0));
    }
    {
        // While somebody else plays on this device, the purchase waits for its buyer.
        const engine::Files device(machine / "data/stonefall");
        const char* const account[] = {"user.cry", "preferences.json"};
        // Without these two files the next game begins as somebody else. They are moved back
        // afterwards, so that the buyer returns to the same account.
        for (const std::string file : account) device.Move(file, file + ".buyer");
        {
            Game game(machine);
            game.Play(std::string(intoTown) + "wait 2");
            expectDiamonds(game, 0);
        }
        for (const std::string file : account) device.Move(file + ".buyer", file);
    }
    {
        Game game(machine);
        game.Play(std::string(intoTown) + "until InfoTextPopup text~arrived 20\nkey Escape");
        expectDiamonds(game, 500);
        // The game is killed as soon as the sheet lets go, which leaves it hardly any time to book
        // the goods itself.
        game.Play(atTheStore + "tap LocalStore/Buy\nuntil LocalStore/Dim gone");
        game.Kill();
    }
    // The first start must show 500 + 500 = 1000. The second proves that the same purchase is not
    // granted again.
    for (int start = 0; start < 2; ++start) {
        Game game(machine);
        game.Play(std::string(intoTown) + "wait 2");
        expectDiamonds(game, 1000);
    }
}

TEST(TheStoresSheet, ClosesWhenTheGameRestartsAndOpensAgain) {
    Household home;
    home.UseOwnDesign();
    Game game = home.Start();
    const std::string toTheDiamonds = std::string(intoTown) + intoShop + "tap DiamondsTab\n";
    game.Play(toTheDiamonds + "tap DiamondTiny/Buy\nuntil LocalStore/Buy shown");
    // The new configuration makes the game restart when it returns from being minimised. The sheet
    // from before must not outlive that, and a purchase afterwards must work as usual.
    home.PublishConfiguration();
    game.Play("minimise\nrestore\nuntil Entry shown 20\nuntil LocalStore gone 0\n" + toTheDiamonds);
    game.Play(buyAtStore("DiamondTiny") + untilDiamonds(500));
}

TEST(TheDailyCards, GiveOneRewardADayAndSellTheNext) {
    const Scratch machine;
    OwnDesign design(machine);
    design.Change("config/config.json", R"("Diamonds": 3\})", R"("Key": 1})");  // three diamonds are not for sale
    Game game(machine, {"--design", design.Folder()});
    game.Play(std::string(intoTown) + intoShop + "tap DiamondsTab\n");
    game.Play(buyAtStore("DiamondTiny") + untilDiamonds(500) + R"(key Escape
        tap MenuButton
        tap DailyCards/Entry
        until Cards/Days text="Free, 30 days left"
        until DailySlot[1]/Amount gone 0
        wait 1)");
    // Keeps the position rather than the name, so the later taps hit the same spot whatever has
    // taken the button's place by then.
    const std::string collect = "tap " + game.Ask("where Cards/Collect") + "\nwait 0.25\n";
    for (int tap = 0; tap < 6; ++tap) game.Play(collect);
    game.Play("until Cards/Countdown shown\nuntil Sold/Amount shown\nwait 1");
    // Read from the screen instead of assumed, because the card's reward may have raised the
    // stock.
    const int diamonds = std::stoi(game.Ask("text DiamondStockCounter"));
    EXPECT_GE(diamonds, 500) << "impatient taps buy nothing";

    // A double tap must buy a single card, so the stock falls by 20 and not by 40.
    game.TapTwice("Cards/Buy");
    game.Play("until SmallDailySlot[1]/Done shown\nwait 0.1");
    EXPECT_EQ(std::stoi(game.Ask("text DiamondStockCounter")), diamonds - 20);
    // The clock moves by 1, 27 and 3 days. From 30 days left, 1 + 27 leave 2, and 3 more go past
    // the end, so a new round begins with 30 days and no card done.
    game.Play(R"(key Escape
        tap MenuButton
        until DailyCards/Entry shown
        until DailyCards/Badge gone
        clock 86400
        until DailyCards/Badge shown
        tap DailyCards/Entry
        tap Cards/Collect
        until SmallDailySlot[2]/Done shown
        until Slots/Clock gone 0
        clock 2332800
        until Cards/Days text="Free, 2 days left"
        until LargeDailySlot/Clock shown
        clock 259200
        until Cards/Days text="Free, 30 days left"
        until Slots/Done gone 0)");
}
