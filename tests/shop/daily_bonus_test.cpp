/*
 * Tests the shop's daily bonus cards: the draw of a reward, one claim a day, further slots bought
 * with diamonds, and cards kept through a save. A test moves the server clock of its game, claims
 * or buys, and reads the outcome from the kingdom's stocks. Some load the save of one game into
 * another that has a different date.
 */
#include "shop/daily_bonus.hpp"

#include <gmock/gmock.h>

#include "foundation/config/config.hpp"
#include "journal.hpp"
#include "test_shop.hpp"

using namespace testing;
using engine::DateTime;

namespace {

// With a single entry in a table the draw has no choice, so the amount tells which table a slot
// was filled from.
DailyRewardConfig material(double amount, int frequency = 10) {
    return {{.rewards = {{RewardType::BuildingMaterial, amount}}}, frequency};
}

// Each kind of slot has its own amount of building material as its reward.
struct Calendar : TestShop {
    explicit Calendar(KingdomSetting setting = {}) : TestShop(withTables(setting)) {}
    static KingdomSetting withTables(KingdomSetting setting) {
        setting.Numbers = [](::Config& numbers) {
            numbers.dailyBonusConfig = {
                {material(1)}, {material(-1)}, {material(100)}, {material(1e4)}, {material(1e6)}};
        };
        return setting;
    }
    // Goes forward or back. Passing zero seconds after the jump gives the cards a turn with the
    // new date before the test looks.
    void GoTo(DateTime time) {
        Clock.SetServerTime(time);
        Pass(0);
    }

    DailyBonusService& Service = Get<DailyBonusService>();
    DailyBonusClaimService& Claims = Get<DailyBonusClaimService>();
    // Is read through Service, so it must be declared after it. It keeps the first card in reach
    // after Cards() has dropped it, and a test can still see that it expired.
    DailyBonusCard Monthly = Service.Cards().at(0);
    Observable<double>& Material = Kingdom.TownBuildCurrencyAmount;
};

}

TEST(DailyBonus, ALotFallsOnTheFirstEntryWhoseRunningSumReachesIt) {
    const DailyRewards table = {material(1, 0), material(2, 3), material(3, 0), material(4, 1)};
    // The running sums are 0, 3, 3 and 4. Lot 0 stops at the first entry despite its frequency of
    // 0, lots 1 and 3 at the second; lot 4 passes the third, which adds nothing, and stops at the
    // fourth.
    for (const auto& [lot, entry] : {std::pair(0, 0), {1, 1}, {3, 1}, {4, 3}})
        EXPECT_EQ(&DailyRewardFor(table, lot), &table[entry].reward) << lot;
}

TEST(DailyBonus, OneRewardADayAndAMissedDayIsNotMadeUp) {
    Calendar game;
    EXPECT_TRUE(game.Claims.Claim(*game.Monthly));
    const struct {
        DateTime Time;
        bool IsClaimable;
    } visits[] = {{DateTime(2030, 5, 1, 23, 59, 59), false}, {DateTime(2030, 5, 2), true},
                  {DateTime(2030, 5, 1, 12), false},         {DateTime(2030, 5, 9, 23), true},
                  {DateTime(2030, 5, 9, 23, 1), false},      {DateTime(2030, 5, 31, 12), false}};
    for (const auto& [time, isClaimable] : visits) {
        game.GoTo(time);
        EXPECT_EQ(game.Monthly->DailyBonusClaimable, isClaimable) << time.ToText();
        EXPECT_EQ(game.Claims.Claim(*game.Monthly), isClaimable) << time.ToText();
    }
    // One for the claim at the start, one for the 2nd and one for the 9th; the days between are
    // lost.
    EXPECT_EQ(*game.Material, 3);
    EXPECT_TRUE(game.Monthly->Expired);
    EXPECT_THAT(game.Service.Cards(), ElementsAre(Ne(game.Monthly)));
    EXPECT_TRUE(game.Service.IsAnyClaimable());
}

TEST(DailyBonus, DiamondsBuyTheRestOfACardWhichGoesTheNextDay) {
    Calendar game;
    game.Diamonds = 5000;
    game.Service.AddBoughtDailyBonusCardDatas(1);
    const DailyBonusCard card = game.Service.Cards().at(1);
    EXPECT_FALSE(game.Claims.Buy(*card));  // the first reward is free, so it cannot be bought
    EXPECT_TRUE(game.Claims.Claim(*card));
    while (game.Claims.Buy(*card)) {}
    // With 3700 diamonds left it was the slots that ran out, not the money. One claimed and 13
    // bought make 14, as do the counts below: 1 + 1 + 4 + 8.
    EXPECT_EQ(*game.Diamonds, 5000 - 13 * 100);
    // Each pair of digits counts the rewards of one kind: large, medium hidden, medium, small.
    EXPECT_EQ(*game.Material, 1'01'04'08);

    game.Pass(60);
    EXPECT_THAT(game.Service.Cards(), Contains(card));
    game.GoTo(DateTime(2030, 5, 2));
    EXPECT_THAT(game.Service.Cards(), ElementsAre(game.Monthly));
}

TEST(DailyBonus, DiamondsAreNotSoldForMoreDiamonds) {
    // The slot costs 100 diamonds, so one that brings exactly 100 is refused too, and 101 is the
    // first amount to be sold.
    for (const auto& [brought, isSold] : {std::pair(3, false), {100, false}, {101, true}}) {
        Calendar game;
        game.Diamonds = 100;
        game.Claims.Claim(*game.Monthly);
        game.Monthly->Slots[1].Reward.rewards = {{RewardType::Diamonds, brought}};
        EXPECT_EQ(game.Claims.Buy(*game.Monthly), isSold) << brought;
    }
}

TEST(DailyBonus, ACardPaysDiamondsForWhatHasBecomeSpareAndANewOneHasOnlyWhatIsOfUse) {
    const RewardConfig::Amounts parts = {{RewardType::ProducerCardFragment, 4}};
    const RewardConfig::Amounts premium = {{RewardType::PremiumTime, 7200}};
    const RewardConfig::Amounts diamonds = {{RewardType::Diamonds, 30}};
    TestShop game({.Numbers = [&](::Config& numbers) {
        DailyRewards all;
        for (const auto& amounts : {parts, premium, diamonds}) all.push_back({{.rewards = amounts}});
        numbers.dailyBonusConfig = {all, all, all, all, all, 20};
    }});
    DailyBonusService& cards = game.Get<DailyBonusService>();
    DailyBonusClaimService& claims = game.Get<DailyBonusClaimService>();
    DailyBonusCardData& old = *cards.Cards().at(0);
    for (int slot : {0, 1, 2}) old.Slots[slot].Reward.rewards = parts;
    claims.Claim(old);
    game.Diamonds = 20;
    EXPECT_TRUE(claims.IsForSale(old));

    CompleteCollections(game);
    EXPECT_TRUE(claims.RewardOf(old, 0).rewards == parts) << "this one is collected";
    // The four fragments of an open slot have turned into 20 diamonds. That equals the price set
    // above, so the slot can still be claimed but no longer bought.
    EXPECT_TRUE(claims.RewardOf(old, 1).rewards == RewardConfig::Amounts({{RewardType::Diamonds, 20}}));
    EXPECT_FALSE(claims.IsForSale(old)) << "20 diamonds for 20 diamonds";
    game.Pass(86400);
    EXPECT_TRUE(claims.Claim(old));
    EXPECT_EQ(*game.Diamonds, 40);
    EXPECT_TRUE(old.Slots[1].Reward.rewards == RewardConfig::Amounts({{RewardType::Diamonds, 20}}));

    cards.AddBoughtDailyBonusCardDatas(1);
    for (const DailyBonusSlot& slot : cards.Cards().at(1)->Slots) EXPECT_TRUE(slot.Reward.rewards == diamonds);
}

TEST(DailyBonus, CardsAreKeptAndTellWhatCanStillBeReached) {
    Calendar game;
    game.Service.AddBoughtDailyBonusCardDatas(2);
    game.Claims.Claim(*game.Monthly);

    Calendar later({.Saved = game.Save(), .Time = DateTime(2030, 5, 29, 20)});  // the cards end on the 31st at noon
    EXPECT_THAT(later.Service.Cards(), SizeIs(3));
    for (const bool hasClaimedToday : {false, true}) {
        // Slot 0 is gone, and the 29th, 30th and 31st allow slots 1 to 3. After today's claim two
        // days remain for slots 2 and 3, so the answer stays the same. The second Claim is
        // refused, hence 2 in total.
        EXPECT_TRUE(later.Service.IsReachable(*later.Monthly, 3)) << hasClaimedToday;
        EXPECT_FALSE(later.Service.IsReachable(*later.Monthly, 4)) << hasClaimedToday;
        later.Claims.Claim(*later.Monthly);
    }
    EXPECT_EQ(*later.Material, 2);
    later.GoTo(DateTime(2030, 6, 1));
    EXPECT_THAT(later.Service.Cards(), SizeIs(1));
}

TEST(DailyBonus, ComesOnTheNextDayAfterASessionWithAWrongClock) {
    Calendar ahead({.Time = DateTime(2031, 5, 1, 12)});
    ahead.Claims.Claim(*ahead.Monthly);
    Calendar later({.Saved = ahead.Save(), .Time = DateTime(2030, 5, 1, 12)});
    EXPECT_FALSE(later.Service.IsAnyClaimable());
    later.GoTo(DateTime(2030, 5, 2));
    EXPECT_TRUE(later.Service.IsAnyClaimable());
    // The card was saved in 2031, yet it has to end thirty days after this load and not a year
    // later.
    later.GoTo(DateTime(2030, 5, 31, 12));
    EXPECT_TRUE(later.Monthly->Expired);
}

TEST(DailyBonus, ABoughtCardOutlivesASessionWithAClockThatIsBehind) {
    Calendar game;
    game.Service.AddBoughtDailyBonusCardDatas(1);
    Calendar behind({.Saved = game.Save(), .Time = DateTime(2029, 5, 1, 12)});
    // Had the session of 2029 cut the card's end to suit its own clock and saved that, the bought
    // card would be over by now.
    Calendar later({.Saved = behind.Save(), .Time = DateTime(2030, 5, 2, 12)});
    EXPECT_THAT(later.Service.Cards(), SizeIs(2));
}

TEST(DailyBonus, EmptyTablesAreToldOnce) {
    // Listens before the game is built, because the message is expected by the time the
    // constructor returns; settling must not repeat it.
    const LogCapture log;
    TestShop game({.Numbers = [](Config& numbers) { numbers.dailyBonusConfig = {}; }});
    const std::string told = log.Text();
    game.Settle();
    EXPECT_THAT(told, HasSubstr("no reward to draw"));
    EXPECT_EQ(log.Text(), told);
    EXPECT_THAT(game.Get<DailyBonusService>().Cards(), IsEmpty());
}
