/*
 * Checks what limits and prices the use of the shop's helpers: VIP levels, daily uses, power-ups
 * and the inventory. The VIP tests of levels run the service on a bare config, the others on a
 * whole game. The power-up tests share one idea: set the diamonds to a known amount, try to buy,
 * and compare the state, so that a refused purchase is shown to cost nothing.
 */
#include <gmock/gmock.h>

#include "economy/wallets.hpp"
#include "foundation/config/config.hpp"
#include "journal.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/power_ups.hpp"
#include "test_shop.hpp"

using engine::DateTime;

namespace {

constexpr auto warpItem = InventoryItemType::TownTimeWarp;

// One producer works. Each action has one use a day; further ones cost 20, 40, ... diamonds more. A town time warp
// costs 70.
struct Working : TestShop {
    // The members below are initialised before this body runs, so Producer can be used here. It
    // raises the output from level 0 to 1, which makes the producer work.
    Working() { Get<ProducerUpgradeService>().UpgradeOutputLevelOfProducer(Producer); }

    ProducerData& Producer = *First.GetProducerDatas()[0];
    PowerUpService& PowerUps = Get<PowerUpService>();
    DailyUseService& Uses = Get<DailyUseService>();
    InventoryService& Inventory = Get<InventoryService>();
};

}

// Thresholds are read from the front, and the first one that is not reached ends the search. With
// {500, 100, 0} and 200 points the level stays 0, although the later two are reached. Level 0 also
// holds when even the first threshold is too high, as with {50, 100} and 0 points.
TEST(VIP, TheLevelIsTheLastOfTheLeadingOnesThatAreReached) {
    const struct {
        std::vector<int> Thresholds;
        int Points, Level;
    } cases[] = {
        {{0, 100}, 99, 0}, {{0, 100}, 100, 1}, {{0, 100}, 5000, 1}, {{50, 100}, 0, 0}, {{500, 100, 0}, 200, 0}};
    for (const auto& [thresholds, points, level] : cases) {
        TestConfig config;
        config.Numbers.vipConfig.levels.clear();
        for (const int threshold : thresholds) config.Numbers.vipConfig.levels.push_back({.points = threshold});
        VIP vip{points};
        EXPECT_EQ(VIPService(vip, config).Level(), level) << points;
    }
}

// The second level allows two chests instead of one, so it is worth advising. Maximize stands in
// neither level, and at 100 points no higher level is left.
TEST(VIP, AHigherLevelIsAdvisedOnlyWhereItAllowsMore) {
    TestConfig config;
    config.Numbers.vipConfig.levels = {{.points = 0, .uses = {{UsageType::ChestOpen, 1}}},
                                       {.points = 100, .uses = {{UsageType::ChestOpen, 2}}}};
    VIP vip;
    const VIPService service(vip, config);
    EXPECT_TRUE(service.CanRaiseUses(UsageType::ChestOpen));
    EXPECT_FALSE(service.CanRaiseUses(UsageType::Maximize));
    // The service reads the points through its reference, so the change counts without a new
    // service.
    vip.points = 100;
    EXPECT_FALSE(service.CanRaiseUses(UsageType::ChestOpen));
}

// The use is made on 1 May 2030. Another time of that day brings nothing back, a later date does.
// A date a little earlier, down to 29 April at 1:00, is taken for another time zone. 28 April at
// 23:00 is too far back for that, and the use returns.
TEST(DailyUses, ComeBackWithALaterDateButNotWithAnEarlierOneOfAnotherTimeZone) {
    const struct {
        DateTime Then;
        int Left;
    } cases[] = {{DateTime(2030, 5, 1, 23, 59, 59), 0}, {DateTime(2030, 5, 1, 0, 0, 0), 0},
                 {DateTime(2030, 5, 2, 0, 0, 0), 1},    {DateTime(2030, 6, 1, 12), 1},
                 {DateTime(2030, 4, 30, 23), 0},        {DateTime(2030, 4, 29, 1), 0},
                 {DateTime(2030, 4, 28, 23), 1}};  // the clock was wrong before
    for (const auto& [then, left] : cases) {
        TestShop game;
        game.Get<DailyUseService>().CountUse(UsageType::Maximize);
        // Stays bound to the first game, which goes on running. The same date is thus tried in two
        // ways: on a restart from the save and on a change of the clock during the game.
        const Observable<int>& watched = game.Get<DailyUseService>().GetUseDataOf(UsageType::Maximize).Uses;

        TestShop restarted({.Saved = game.Save(), .Time = then});
        EXPECT_EQ(restarted.Get<DailyUseService>().UsesLeft(UsageType::Maximize), left) << then.ToText();
        game.Clock.SetServerTime(then);
        // No time passes, but the game gets the chance to notice the new date.
        game.Pass(0);
        EXPECT_EQ(watched, 1 - left) << then.ToText();
    }
}

TEST(DailyUses, AHigherVIPLevelCountsAtOnceAndNoPriceIsNegative) {
    TestShop game;
    DailyUseService& uses = game.Get<DailyUseService>();
    uses.CountUse(UsageType::Distribute);
    // These points reach a level with two uses, so one is left although one was made at the lower
    // level.
    game.Get<VIPService>().AddPoints(800);
    EXPECT_EQ(uses.UsesLeft(UsageType::Distribute), 1);

    uses.CountUse(UsageType::Distribute);
    game.Rules.Numbers.managerConfig = {};  // its formula begins at -150
    EXPECT_EQ(uses.CostsOfNextUse(UsageType::Distribute), 0);
}

TEST(PowerUps, ATimeWarpTakesJustWhatWasOfferedOrNothing) {
    // The price has two parts. Without an item the warp itself costs 70, and each use after the
    // free one adds 20: after three uses 3 * 20 = 60, and without an item 70 + 60 = 130.
    const struct {
        int Items, UsesMade;
        double Price;
    } cases[] = {{2, 0, 0}, {0, 0, 70}, {1, 1, 20}, {1, 3, 60}, {0, 1, 90}, {0, 3, 130}};
    for (const auto& [items, usesMade, price] : cases) {
        SCOPED_TRACE(price);
        Working game;
        game.Inventory.AddItems(warpItem, items);
        // Set directly, so that the earlier uses cost neither items nor diamonds.
        game.Inventory.GetUseDataOf(warpItem).Uses = usesMade;
        const TimeWarp warp = game.Get<TimeWarpService>().OfTown(game.First);
        const auto state = [&] {
            return std::tuple(*game.Inventory.GetDataOf(warpItem).Amount, *game.Inventory.GetUseDataOf(warpItem).Uses,
                              *game.Diamonds, game.First.Currencies.Money);
        };
        EXPECT_EQ(game.PowerUps.OfferFor(UsageType::TownTimeWarp).Diamonds, price);

        // One diamond too few must be refused. A free offer cannot fail for that reason, so it is
        // tried with an empty TimeWarp instead.
        game.Diamonds = std::max(price - 1, 0.0);
        const auto before = state();
        EXPECT_FALSE(game.PowerUps.BuyTimeWarp(warpItem, price > 0 ? warp : TimeWarp()));
        EXPECT_EQ(state(), before);

        game.Diamonds = price;
        EXPECT_TRUE(game.PowerUps.BuyTimeWarp(warpItem, warp));
        // An item is taken only if there was one, the use is counted, and the diamonds, which were
        // exactly the price, are used up.
        EXPECT_EQ(state(), std::tuple(std::max(items - 1, 0), usesMade + 1, 0, std::get<3>(before)));
    }
}

TEST(PowerUps, AManagerWhoCannotWorkCostsNothing) {
    Working game;
    const LogCapture log;
    game.Diamonds = 100;
    game.Get<WorkerManagerService>().Hire(game.First);
    EXPECT_TRUE(game.PowerUps.DistributeWorkers(game.First));
    EXPECT_FALSE(game.PowerUps.DistributeWorkers(game.First));  // the foreman is working already

    auto& builder = game.Get<MaximizeEfficiencyService>();
    builder.Hire(game.First);
    game.Get<SoftCurrencyService>().AddCurrency(game.First, SoftCurrency::Money, 1e4);
    const auto plan = builder.Simulate(game.First);
    // Uses up the free one, so the plan below costs 20 diamonds.
    game.Uses.CountUse(UsageType::Maximize);
    EXPECT_TRUE(game.PowerUps.MaximizeEfficiency(plan));
    EXPECT_FALSE(game.PowerUps.MaximizeEfficiency(plan));  // the Money for the plan is spent

    // From 100 only the 20 for the second use of Maximize are gone. The first distribution was
    // free, and the two refused calls neither cost nor counted.
    EXPECT_EQ(*game.Diamonds, 80);
    EXPECT_EQ(game.Uses.GetUseDataOf(UsageType::Distribute).Uses, 1);
    EXPECT_EQ(game.Uses.GetUseDataOf(UsageType::Maximize).Uses, 2);
}

// With exactly the Money for the next level there is no offer, since the player can buy it the
// usual way. Without Money, Buy still refuses until the diamonds cover the price. The level ends
// at 2 because Working has already raised it once.
TEST(PowerUps, TheWaitForALevelIsSoldWhileOnlyMoneyIsMissing) {
    Working game;
    auto& sale = game.Get<BuyProducerUpgradeService>();
    auto& money = game.Get<SoftCurrencyService>();
    money.Reset(game.First, {game.Producer.CurrentProducerCosts, 0});
    EXPECT_FALSE(sale.OfferFor(game.Producer));

    money.Reset(game.First, {});
    EXPECT_FALSE(sale.Buy(game.Producer));
    game.Diamonds = sale.OfferFor(game.Producer).value().Diamonds;
    EXPECT_TRUE(sale.Buy(game.Producer));
    EXPECT_EQ(game.Producer.OutputLevel, 2);
    EXPECT_EQ(*game.Diamonds, 0);
}

// A key costs 12 diamonds: two of them leave 6 of the 30, too few for a third. Amounts and
// diamonds survive the restart, but the item marked as in use does not.
TEST(Inventory, ItemsAreBoughtKeptAndTakenAllOrNothing) {
    TestShop game;
    game.Diamonds = 30;
    for (const bool isBought : {true, true, false})
        EXPECT_EQ(game.Get<InventoryService>().BuyItem(InventoryItemType::Key), isBought);
    game.Get<InventoryService>().SetItemCurrentlyUsed(InventoryItemType::Key);

    TestShop later({.Saved = game.Save()});
    InventoryService& inventory = later.Get<InventoryService>();
    EXPECT_EQ(*later.Diamonds, 6);
    EXPECT_FALSE(inventory.IsAnyItemCurrentlyUsed());
    EXPECT_FALSE(inventory.CanBeUsedFromShop(InventoryItemType::Key));
    // The order matters, as each request works on what the one before has left. Asking for 3 of 2
    // keys takes none, so the 2 can still be had, and then not even 1 is left. A negative count is
    // refused and does not add keys.
    for (const auto& [count, isTaken] : {std::pair(3, false), {-1, false}, {2, true}, {1, false}})
        EXPECT_EQ(inventory.RequestItems(InventoryItemType::Key, count), isTaken) << count;
}
