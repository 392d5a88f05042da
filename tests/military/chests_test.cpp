#include <gmock/gmock.h>

#include "battle/bridge/fight_observer.hpp"
#include "economy/blueprints.hpp"
#include "economy/timed_bonus.hpp"
#include "foundation/config/config.hpp"
#include "military/chests/chest_rewards.hpp"
#include "military/chests/experience_bonus.hpp"
#include "shell/conditions/condition.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "test_military.hpp"

using namespace SFL::Inventory;
using SFL::ExperienceBonus::IExperienceBonusService;
using enum InventoryItem::State;

namespace {

Chest addChest(TestMilitary& game, const std::string& id, InventoryItem::State state = LOCKED) {
    game.Chests.AddChest(id);
    const Chest chest = game.Chests.Data().InventoryItems()->back();
    chest->LockedState() = state;
    return chest;
}

// Lists each chest as the number of its kind and a letter for its state, such as "1L 3T": N new, L locked, T the timer
// runs, U unlocked.
std::string inventory(TestMilitary& game) {
    std::string all;
    for (const Chest& chest : *game.Chests.Data().InventoryItems())
        all += std::string(all.empty() ? "" : " ") + chest->ChestId().back() + "NLTU"[int(*chest->LockedState())];
    return all;
}

ClashChestRewardConfig rowOf(RewardConfig::Amounts amounts, bool isExciting = false) {
    return {.reward = {.rewards = amounts}, .isExciting = isExciting};
}

void drinkPotion(TestMilitary& game) {
    game.Get<InventoryService>().AddItems(InventoryItemType::ExperiencePotion, 1);
    ASSERT_TRUE(game.Get<IExperienceBonusService>().UsePotion());
}

}

TEST(Chests, TheLastChestWithoutASlotWaitsTenMinutesForOne) {
    for (const auto& [seconds, expected] : {std::pair{600, "1N 1N 1N 3N"}, {601, "1N 1N 1N"}}) {
        TestMilitary game;
        for (const char* id : {"chest1", "", "chest1", "chest1", "chest2", "chest3"}) game.Chests.AddChest(id);

        TestMilitary later({.Saved = game.Save()});
        later.Pass(seconds);
        later.Diamonds = 99;
        later.Chests.UnlockSlot();
        EXPECT_EQ(later.Chests.GetNumberOfUseableSlots(), 3);
        later.Diamonds = 100;
        later.Chests.UnlockSlot();
        EXPECT_EQ(inventory(later), expected);
        EXPECT_FALSE(later.Chests.PeekFloatingItem());
        EXPECT_EQ(*later.Diamonds, 0);
        EXPECT_EQ(later.Chests.InventorySlotCosts(), 200);
    }
}

TEST(Chests, OnlyAsManyTimersRunAsTheVipLevelAllows) {
    TestMilitary game;
    const Chest chests[] = {addChest(game, "chest1", NEW), addChest(game, "chest2"), addChest(game, "chest1")};
    for (const Chest& chest : chests) game.Chests.StartUnlockChest(*chest);
    EXPECT_EQ(inventory(game), "1N 2T 1L");
    game.Get<VIPService>().AddPoints(800);
    for (const Chest& chest : chests) game.Chests.StartUnlockChest(*chest);
    EXPECT_EQ(inventory(game), "1N 2T 1T");

    TestMilitary later({.Saved = game.Save(), .Time = engine::DateTime(2030, 5, 2)});
    later.Pass(0);
    EXPECT_EQ(inventory(later), "1N 2T 1U");  // only one timer ends in a frame, the earliest first
    later.Pass(0);
    EXPECT_EQ(inventory(later), "1N 2U 1U");
}

TEST(Chests, ATimerOfASessionWithAWrongClockTakesItsOwnTimeAtMost) {
    TestMilitary ahead({.Time = engine::DateTime(2031, 5, 1)});
    ahead.Chests.StartUnlockChest(*addChest(ahead, "chest2"));
    for (const char* id : {"chest1", "chest1", "chest3"}) ahead.Chests.AddChest(id);

    TestMilitary later({.Saved = ahead.Save(), .Time = engine::DateTime(2030, 5, 1)});
    later.Pass(479 * 60);
    EXPECT_EQ(inventory(later), "2T 1N 1N");
    later.Pass(60);
    EXPECT_EQ(inventory(later), "2U 1N 1N");
    EXPECT_FALSE(later.Chests.PeekFloatingItem());
}

TEST(Chests, TheAdBonusShortensATimerThatStartsUnderIt) {
    TestMilitary game;
    const Chest chest = addChest(game, "chest3");
    game.Get<ProductionBonusService>().GrantBonus();
    game.Chests.StartUnlockChest(*chest);
    game.Pass(1152 * 60 - 1);
    ASSERT_FALSE(game.Get<ProductionBonusService>().IsBonusActive());
    EXPECT_EQ(inventory(game), "3T");
    game.Pass(1);
    EXPECT_EQ(inventory(game), "3U");
}

TEST(Chests, OpeningEarlyCostsByTheTimeLeft) {
    TestMilitary game({.Numbers = [](Config& config) { config.clashInventoryConfig._chestUnlockValue = "36x"; }});
    const Chest chest = addChest(game, "chest1");
    EXPECT_EQ(game.Chests.KeysToUnlockChest(*chest), 0);
    game.Chests.StartUnlockChest(*chest);
    game.Pass(1799);
    EXPECT_EQ(game.Chests.KeysToUnlockChest(*chest), 2);
    game.Pass(1);
    EXPECT_EQ(game.Chests.KeysToUnlockChest(*chest), 1);

    game.Pass(1170);  // 10.5 minutes are left
    EXPECT_EQ(game.Chests.QuickUnlockingCosts(*chest), 378);
    game.Diamonds = 378.9;
    EXPECT_FALSE(game.Chests.CanQuickUnlock(*chest));
    game.Diamonds = 379;
    EXPECT_TRUE(game.Chests.CanQuickUnlock(*chest));
}

TEST(Chests, EachKindHoldsItsNumberOfRewardsAndExperienceLast) {
    const struct {
        const char* Id;
        std::size_t Rewards;
        double Experience;
    } kinds[] = {{"chest1", 2, 1440}, {"chest2", 3, 1728}, {"chest3", 4, 2160}};
    TestMilitary game;
    game.Get<ProductionBonusService>().GrantBonus();  // this bonus does not raise the experience in chests
    for (const int factor : {1, 2}) {
        for (const auto& [id, count, experience] : kinds) {
            game.Experience = 0;
            const auto rewards = game.Chests.RollItemsAndAddReward(addChest(game, id, UNLOCKED));
            ASSERT_EQ(rewards.size(), count);
            EXPECT_EQ(rewards.back().Value, experience * factor);
            EXPECT_EQ(*game.Experience, experience * factor);
        }
        drinkPotion(game);
    }
}

TEST(Chests, AnUnknownKindCountsAsTheLowestAndKeepsItsId) {
    TestMilitary game;
    const Chest chest = addChest(game, "chest4");
    game.Chests.StartUnlockChest(*chest);
    TestMilitary later({.Saved = game.Save()});
    later.Pass(3599);
    EXPECT_EQ(inventory(later), "4T");
    later.Pass(1);
    EXPECT_EQ(inventory(later), "4U");
    const Chest kept = later.Chests.Data().ChestInSlot(0);
    const auto rewards = later.Chests.RollItemsAndAddReward(kept);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards.back().Value, 1440);
    EXPECT_GE(later.Chests.GetOpeningTime(*kept, rewards), 2);
}

TEST(Chests, FixedRewardsAreGrantedOnceAndOnlyTheirFirstAmounts) {
    using enum RewardType;
    TestMilitary game;
    addChest(game, "chest1", UNLOCKED)->OverrideRewards() = {rowOf({{Diamonds, 0}, {Key, 2}, {Gold, 9}}, true),
                                                             rowOf({{PremiumTime, 5400}})};
    addChest(game, "chest2");

    TestMilitary later({.Saved = game.Save()});
    const Chest chest = later.Chests.Data().ChestInSlot(0);
    EXPECT_TRUE(later.Chests.RollItemsAndAddReward(later.Chests.Data().ChestInSlot(1)).empty());
    const auto rewards = later.Chests.RollItemsAndAddReward(chest);
    ASSERT_EQ(rewards.size(), 3u);
    EXPECT_EQ(rewards[0].Amount + " " + rewards[1].Amount + " " + rewards[2].Amount, "2 1.5h 1440");
    EXPECT_EQ(later.Chests.GetOpeningTime(*chest, rewards), 3);

    EXPECT_TRUE(later.Chests.RollItemsAndAddReward(chest).empty());
    EXPECT_EQ(*later.Get<InventoryService>().GetDataOf(InventoryItemType::Key).Amount, 2);
    EXPECT_EQ(inventory(later), "2L");
}

TEST(Chests, HoldNothingThatThePlayerHasNoUseFor) {
    using enum RewardType;
    const auto partsIn = [](const std::vector<ChestOpeningReward>& rewards) {
        double parts = 0;
        for (const ChestOpeningReward& reward : rewards)
            parts += reward.Kind == ProducerCardFragment ? reward.Value : 0;
        return parts;
    };
    TestMilitary game({.Numbers = [](Config& config) {
        config.clashChestConfig.rewards["chest3"] = {rowOf({{ProducerCardFragment, 8}}), rowOf({{Diamonds, 1}})};
    }});
    CompleteCollections(game, 20);
    for (int chest = 0; chest < 20; ++chest) {
        const int missing = game.Get<BluePrintDropService>().CountMissing();
        const double parts = partsIn(game.Chests.RollItemsAndAddReward(addChest(game, "chest3", UNLOCKED)));
        EXPECT_EQ(game.Get<BluePrintDropService>().CountMissing(), missing - parts);
    }
    EXPECT_EQ(game.Get<BluePrintDropService>().CountMissing(), 4);

    addChest(game, "chest1", UNLOCKED)->OverrideRewards() = {rowOf({{ProducerCardFragment, 5}})};
    const double diamonds = game.Diamonds;
    const auto rewards = game.Chests.RollItemsAndAddReward(game.Chests.Data().ChestInSlot(0));
    EXPECT_EQ(partsIn(rewards), 4);
    EXPECT_EQ(rewards.at(1).Amount, "5");
    EXPECT_EQ(*game.Diamonds, diamonds + 5);
}

TEST(Chests, AFaultyRowPaysNothingAndKeepsTheChest) {
    TestMilitary game;
    const Chest chest = addChest(game, "chest2", UNLOCKED);
    for (const auto& faulty : {rowOf({{RewardType::Key, 0}}), rowOf({{RewardType::Unset, 1}})}) {
        chest->OverrideRewards() = {rowOf({{RewardType::Diamonds, 50}}), faulty};
        EXPECT_THROW(game.Chests.RollItemsAndAddReward(chest), std::runtime_error);
    }
    EXPECT_EQ(*game.Diamonds + *game.Experience, 0);
    EXPECT_EQ(inventory(game), "2U");
}

TEST(Chests, TheFirstRowWinsOneRollMoreThanItsWeight) {
    const std::vector<ClashChestRewardConfig> table(2);  // two rows, each with a weight of 10
    for (const auto& [roll, row] : {std::pair{0, 0}, {10, 0}, {11, 1}, {20, 1}})
        EXPECT_EQ(&ChooseReward(table, roll), &table[row]) << roll;
}

TEST(Chests, ConditionsFollowTheChestThatMovesUp) {
    TestMilitary game;
    game.AddDesign(R"([
        { "name": "FirstIsReady", "ChestInSlotWithIDHasStateCondition": { "_state": "UNLOCKED" } },
        { "name": "SecondIsEmpty", "ChestIsInSlotWithIDCondition": { "_index": 1, "_slotShouldBeFilled": false } }])",
                   "conditions");
    const auto holding = [&] {
        std::string all;
        for (const char* name : {"FirstIsReady", "SecondIsEmpty"})
            all += game.Get<ConditionsData>().At<Condition>(name).ConditionFulfilled() ? '+' : '-';
        return all;
    };
    EXPECT_EQ(holding(), "-+");
    const Chest first = addChest(game, "chest1", UNLOCKED);
    const Chest second = addChest(game, "chest1");
    EXPECT_EQ(holding(), "+-");
    game.Chests.OpenChest(first);
    EXPECT_EQ(holding(), "-+");
    game.Chests.QuickUnlockChest(*second);
    EXPECT_EQ(holding(), "++");
}

TEST(Chests, OneCountsAsCollectedUntilItsFightIsLeft) {
    TestMilitary game;
    game.AddDesign(R"({ "name": "Collected", "ChestCollectedCondition": {} })", "conditions");
    Condition& collected = game.Get<ConditionsData>().At<Condition>("Collected");
    auto& fight = game.Get<SFL::Communication::GlobalFightObserver>();
    fight.IsInFight = true;
    EXPECT_FALSE(collected.ConditionFulfilled());
    fight.InvokeOnChectCollected();
    EXPECT_TRUE(collected.ConditionFulfilled());
    fight.IsInFight = false;
    EXPECT_FALSE(collected.ConditionFulfilled());
}

TEST(ExperienceBonus, PotionsFollowEachOtherAndAddToTheAdBonus) {
    TestMilitary game;
    auto& bonus = game.Get<IExperienceBonusService>();
    EXPECT_FALSE(bonus.UsePotion());
    EXPECT_FALSE(bonus.HasAnyExperienceBonus());

    drinkPotion(game);
    game.Pass(3600);
    drinkPotion(game);
    game.Get<ProductionBonusService>().GrantBonus();
    EXPECT_EQ(bonus.GetCompleteExperienceModifier(), 2.5);
    EXPECT_EQ(*game.Get<InventoryService>().GetUseDataOf(InventoryItemType::ExperiencePotion).Uses, 2);

    TestMilitary later({.Saved = game.Save(), .Time = engine::DateTime(2030, 5, 1, 19, 59, 59)});
    EXPECT_EQ(later.Get<IExperienceBonusService>().GetCurrentPotionExperienceModifier(), 2);
    later.Pass(1);
    EXPECT_EQ(later.Get<IExperienceBonusService>().GetCurrentPotionExperienceModifier(), 1);
}
