#include <gmock/gmock.h>

#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config.hpp"
#include "kingdom_map/boss_towns/boss_town_rewards.hpp"
#include "kingdom_map/boss_towns/boss_town_service.hpp"
#include "shell/conditions/blockables.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/rewards.hpp"
#include "shop/test_shop.hpp"
#include "test_map.hpp"
#include "toolkit/notifications/requests.hpp"

using testing::ElementsAre;

namespace {

constexpr double day = 86400;

// A kingdom in which the boss town Dragon Rock is built.
struct DragonRock : TestMap {
    explicit DragonRock(const KingdomSetting& setting = {}) : TestMap(setting) {
        AddDesign(R"({ "name": "Overlay", "Canvas": {} })", "overlay");
        Seen<ScreenPositionsRepository>().AddPosition(KeyOf(ScreenPositionKey::Center), glm::vec2(0));
        Frames(1);
    }

    void BuildFarm() { Town.GetProducerDataOfLocation(ProducerType::Farm)->OutputLevel = 1; }
    void Reach(int level) { Get<TownLevelService>().SetLevel(Town, level); }
    double SecondsLeft() { return Service.SecondsLeft(Data); }

    engine::Node& OpenRewards() {
        engine::Node& overlay = World.Make("Overlay", *Device, [](engine::Container& context) {
            BindAll<RewardLooks, TimeFormattingService, BackActionService, PopupQueue, PopupHandler>(context);
        });
        auto& popup = engine::Template<BossTownRewardsPopup>{"BossRewardsPopup"}.Create(overlay, Data);
        popup.StartInAnimation();
        Frames(2);
        return popup.Owner();
    }

    TownData& Town = Build("GrasSettingTownBoss");
    BossTownData& Data = Boss();
    BossTownService& Service = Get<BossTownService>();
};

// Lists the level of each row, with "!" if it can be claimed and "x" if it is claimed.
std::string rowsOf(engine::Node& popup) {
    std::string rows;
    for (const BossTownRewardEntry* row : popup.GetAll<BossTownRewardEntry>())
        if (!row->IsDestroyed())
            rows += std::to_string(row->LevelToReach()) + (row->Claimable() ? "! " : row->Claimed() ? "x " : " ");
    return rows;
}

TEST(ABossTown, StartsItsSessionWithTheFirstProducerAndTakesBoughtTimeBeforeAndAfter) {
    DragonRock game;
    game.Service.AddBossTownTime(game.Data, day);
    game.Pass(10 * day);
    EXPECT_EQ(game.SecondsLeft(), 4 * day);
    EXPECT_EQ(game.Service.ShareOfTimeLeft(game.Data), 1);

    game.BuildFarm();
    game.Pass(2 * day);
    EXPECT_NEAR(game.Service.ShareOfTimeLeft(game.Data), 0.5, 1e-4);
    game.Service.AddBossTownTime(game.Data, 4 * day);
    EXPECT_NEAR(game.SecondsLeft(), 6 * day, 1);
    EXPECT_NEAR(game.Service.ShareOfTimeLeft(game.Data), 0.75, 1e-4);
}

TEST(ABossTown, KeepsTheLengthOfItsSessionAfterADayWithAWrongClock) {
    const engine::DateTime first(2030, 5, 1, 12), second(2030, 5, 2, 12), third(2030, 5, 3, 12);
    const auto daysLeft = [](DragonRock& game) { return std::round(10 * game.SecondsLeft() / day) / 10; };
    {
        DragonRock game({.Time = first});
        game.BuildFarm();
        DragonRock behind({.Saved = game.Save(), .Time = engine::DateTime(2029, 5, 2)});
        EXPECT_EQ(daysLeft(behind), 3);
        behind.Service.AddBossTownTime(behind.Data, day);
        DragonRock later({.Saved = behind.Save(), .Time = third});
        EXPECT_EQ(daysLeft(later), 2);
    }
    DragonRock ahead({.Time = engine::DateTime(2031, 5, 1)});
    ahead.BuildFarm();
    DragonRock later({.Saved = ahead.Save(), .Time = second});
    EXPECT_EQ(daysLeft(later), 3);
    EXPECT_EQ(daysLeft(*std::make_unique<DragonRock>(KingdomSetting{.Saved = later.Save(), .Time = third})), 2);
}

TEST(ABossTown, WaitsForTheMapToBeResetAndKeepsItsBestLevelAndItsRegion) {
    DragonRock game;
    game.BuildFarm();
    game.Reach(36);
    game.Service.ClaimBossTownReward(game.Data, 5);
    game.Service.ClaimInfiniteBossTownReward(game.Data, 35);
    game.Service.UnlockNextSetting(game.Data);
    game.Service.AddBossTownTime(game.Data, day);
    game.Pass(4 * day);
    game.Frames(120);
    EXPECT_TRUE(game.Data.Active && game.Data.ReadyForReset);

    game.OpenMap();
    game.Frames(50);
    EXPECT_TRUE(game.At("DragonRock", "Collapse").IsActive());
    EXPECT_EQ(game.Town.Level, 36);
    game.Frames(15);
    EXPECT_EQ(game.Town.Level, 0);
    EXPECT_EQ(game.Town.GetProducerDataOfLocation(ProducerType::Farm)->OutputLevel, 0);
    EXPECT_FALSE(game.Data.Active || game.Data.IsRewardOfLevelClaimed(5));
    EXPECT_EQ(game.Data.CurrentInfinitRewardLevelCondition, 35);
    EXPECT_EQ(game.SecondsLeft(), 3 * day);
    EXPECT_EQ(game.Data.HighestLevelReached, 36);
    EXPECT_TRUE(game.Data.NextSettingUnlocked());

    game.BuildFarm();
    game.Frames(120);
    EXPECT_TRUE(game.Data.Active && !game.Data.ReadyForReset);
}

TEST(ABossTown, PaysAtItsResetWhatWasReachedAndNotClaimed) {
    DragonRock game;
    std::vector<RewardConfig> paid;
    const auto paying = game.Service.OnUnclaimedPaid.Subscribe(
        [&](const BossTownData&, const RewardConfig& all) { paid.push_back(all); });
    game.BuildFarm();
    game.Reach(36);
    for (const int level : {5, 10, 15, 20}) game.Service.ClaimBossTownReward(game.Data, level);
    const double diamonds = game.Kingdom.HardCurrencyStock;

    game.Service.ResetBossTown(game.Town);
    ASSERT_EQ(paid.size(), 1u);
    const RewardConfig::Amounts expected{
        {RewardType::ExperiencePotion, 1}, {RewardType::Diamonds, 30}, {RewardType::Experience, 2 * 300}};
    EXPECT_EQ(paid[0].rewards, expected);
    EXPECT_EQ(game.Kingdom.HardCurrencyStock, diamonds + 30);
    EXPECT_TRUE(game.Data.NextSettingUnlocked());

    game.Service.ResetBossTown(game.Town);
    EXPECT_EQ(paid.size(), 1u);
}

TEST(ABossTown, IsResetWhenTheMapClosesDuringTheDelayUnlessTimeWasBought) {
    for (const bool buysTime : {false, true}) {
        DragonRock game;
        game.BuildFarm();
        game.OpenMap();
        game.Pass(5 * day);
        game.Frames(10);
        if (buysTime) game.Service.AddBossTownTime(game.Data, day);
        game.CloseMap();
        game.Frames(1);
        EXPECT_EQ(game.Data.Active, buysTime);
    }
}

TEST(ABossTown, HasATabWithItsClockBuiltOrNot) {
    DragonRock game;
    for (const char* town : {"GrasSettingTownBoss", "TropicalSettingTownBoss"})
        EXPECT_TRUE(game.Seen<NotificationsData>().Find(NotificationType::BossTown, &game.TestMap::Town(town))) << town;
}

TEST(ABossTown, HasATabForItsRewardsWhileAnyIsReachedAndUnclaimed) {
    DragonRock game;
    const auto hasTab = [&] {
        return game.Seen<NotificationsData>().Find(NotificationType::BossTownReward, &game.Town) != nullptr;
    };
    game.Reach(4);
    EXPECT_FALSE(hasTab());
    game.Reach(12);
    EXPECT_EQ(game.Data.RewardsToClaim, 2);
    game.Service.ClaimBossTownReward(game.Data, 10);
    EXPECT_TRUE(hasTab());
    game.Service.ClaimBossTownReward(game.Data, 5);
    EXPECT_FALSE(hasTab());

    const double diamonds = game.Kingdom.HardCurrencyStock;
    EXPECT_ANY_THROW(game.Service.ClaimBossTownReward(game.Data, 5));
    EXPECT_ANY_THROW(game.Service.ClaimBossTownReward(game.Data, 6));
    EXPECT_THAT(*game.Data.RewardClaimedOfLevel, ElementsAre(10, 5));
    EXPECT_EQ(game.Kingdom.HardCurrencyStock, diamonds);
}

TEST(ABossTown, ShowsAndPaysDiamondsForPartsThatNobodyNeeds) {
    DragonRock game;
    game.Reach(12);
    engine::Node& popup = game.OpenRewards();
    BossTownDefaultRewardEntry& row = *popup.GetAll<BossTownDefaultRewardEntry>()[1];
    ASSERT_EQ(row.LevelToReach(), 10);
    const auto isWorth = [&](RewardType kind, double amount) {
        return row.RewardConfig().rewards == RewardConfig::Amounts({{kind, amount}});
    };
    EXPECT_TRUE(isWorth(RewardType::ProducerCardFragment, 5));
    CompleteCollections(game);
    EXPECT_TRUE(isWorth(RewardType::Diamonds, 25));

    const double diamonds = game.Kingdom.HardCurrencyStock;
    RewardConfig paid;
    const auto paying =
        game.Service.OnUnclaimedPaid.Subscribe([&](BossTownData&, const RewardConfig& reward) { paid = reward; });
    game.Service.ResetBossTown(game.Town);
    EXPECT_TRUE(paid.rewards == RewardConfig::Amounts({{RewardType::Diamonds, 10 + 25}}));
    EXPECT_EQ(game.Kingdom.HardCurrencyStock, diamonds + 10 + 25);
}

TEST(ABossTown, MovesItsRepeatingRowOnWithEachClaimAndBackWithAReset) {
    DragonRock game;
    game.Reach(36);
    engine::Node& popup = game.OpenRewards();
    for (int tap = 0; tap < 3; ++tap) popup.GetAll<BossTownInfiniteRewardEntry>().front()->claimReward();
    popup.GetAll<BossTownUnlockRegionRewardEntry>().front()->claimReward();
    EXPECT_EQ(rowsOf(popup), "5! 10! 15! 20! 25! 30x 30! 35x 36x 37 ");
    EXPECT_EQ(rowsOf(game.OpenRewards()), rowsOf(popup));

    game.Service.ResetBossTown(game.Town);
    EXPECT_EQ(rowsOf(popup), "5 10 15 20 25 30x 30 35 ");
}

TEST(ABossTown, GetsTheHoursOfItsOwnRewardWhereverThePlayerIs) {
    DragonRock game({.Numbers = [](Config& numbers) {
        numbers.bossTownConfigs.bossTowns[BossTownType::TropicsSettingBoss].continiousReward = {
            .rewards = {{RewardType::AdditionalBossTownHours, 24}}};
    }});
    game.BuildFarm();
    BossTownData& kraken = game.Boss(BossTownType::TropicsSettingBoss);
    game.Service.ClaimInfiniteBossTownReward(kraken, 35);
    EXPECT_EQ(game.Service.SecondsLeft(kraken), 4 * day);

    game.Get<RewardService>().ClaimReward(RewardType::AdditionalBossTownHours, 12);
    EXPECT_NEAR(game.SecondsLeft(), 3.5 * day, 1) << "other hours go to the session that runs";
    EXPECT_THROW(game.Service.AddBossTownTimeToCurrentTown(day), std::invalid_argument);
}

TEST(ABossTown, SwitchesConditionsAndNodesWhenItOpensTheNextRegion) {
    DragonRock game;
    game.AddDesign(R"([
        { "name": "StillClosed",
          "BossTownNextRegionUnlockedCondition": { "_bossTownType": "GrasSettingBoss", "_unlock": false } },
        { "name": "Harbour", "children": [ { "name": "Ferry" } ],
          "ShowOnNextRegionUnlocked": { "_bossTownType": "GrasSettingBoss", "_objectToControl": "#Ferry" } } ])",
                   "harbour");
    Condition& isClosed = game.Get<ConditionsData>().At<Condition>("StillClosed");
    const engine::Node& ferry = *game.World.Make("Harbour", *game.Device).Find("Ferry");
    game.Frames(1);
    for (const bool isOpen : {false, true, false}) {
        game.Data.NextSettingUnlocked() = isOpen;
        EXPECT_EQ(ferry.IsActive(), isOpen);
        EXPECT_NE(isClosed.ConditionFulfilled(), isOpen);
    }
}

TEST(ABossTown, IsWholeInTheSaveThatAClaimCauses) {
    DragonRock game;
    game.BuildFarm();
    game.Reach(36);
    game.Service.UnlockNextSetting(game.Data);
    std::map<std::string, std::string> saved;
    const auto saving = game.Get<RewardClaimedSignal>().Subscribe([&] { saved = game.Save(); });
    game.Service.ClaimInfiniteBossTownReward(game.Data, 35);

    DragonRock later({.Saved = saved});
    EXPECT_LT((*game.Data.TimeOfReset() - *later.Data.TimeOfReset()).TotalSeconds(), 1);
    EXPECT_TRUE(later.Data.IsRewardOfLevelClaimed(35));
    EXPECT_EQ(later.Data.CurrentInfinitRewardLevelCondition, 36);
    EXPECT_EQ(later.Data.RewardsToClaim, 6 + 1);  // those of levels 5 to 30, and the repeating one of level 36
    EXPECT_FALSE(later.Get<RegionTownsService>().TownBuildingLocked(later.TestMap::Town("TropicalSettingTown1")));
}

}
