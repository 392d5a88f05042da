#include "economy/production.hpp"

#include <gmock/gmock.h>

#include "backend/save/data_save_handler.hpp"
#include "economy/blueprints.hpp"
#include "economy/managers.hpp"
#include "economy/time_warps.hpp"
#include "economy/timed_bonus.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/config.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "test_kingdom.hpp"

using namespace engine;
using enum ProducerType;

namespace {

constexpr double hour = 3600;

// The first town earns 2 Money and 1 Glory per tick. It has no Money at the beginning, and never reaches a new level.
struct Farming : TestKingdom {
    explicit Farming(KingdomSetting setting = {}) : TestKingdom(withoutLevels(setting)) {
        if (setting.Saved.empty()) Give(First, Farm, 1);
    }
    static KingdomSetting withoutLevels(KingdomSetting setting) {
        setting.Numbers = [own = setting.Numbers](Config& numbers) {
            numbers.townConfigs._configTypeToConfig[TownLayoutType::GrasTown0].layout.gloryToLevel = "10^30";
            if (own) own(numbers);
        };
        return setting;
    }

    ProducerData& Give(TownData& town, ProducerType type, int level) {
        town.Currencies.Money = 0;
        town.Producers.at(type).OutputLevel = level;
        Upgrades.Refresh(town);
        return town.Producers.at(type);
    }
    void Earn(double money) { Get<SoftCurrencyService>().AddCurrency(First, SoftCurrency::Money, money); }
    void CallForeman() {
        Get<WorkerManagerService>().Hire(First);
        Get<WorkerManagerService>().ActivateBonus(First);
    }
    BluePrint& Complete(ProducerType type) {
        for (int part = 0; part < 4; ++part) BluePrints.Grant({NameOf(type), part});
        return *Get<ProducerBluePrintService>().FindByProducerType(type);
    }

    ProducerUpgradeService& Upgrades = Get<ProducerUpgradeService>();
    BluePrintService& BluePrints = Get<BluePrintService>();
    OfflineTimeData& Waiting = First.OfflineTimeEarnings;
    double& Money = First.Currencies.Money;
};

ProducerConfig& producerOf(Config& numbers, ProducerConfigType variant) {
    return numbers.producerConfigs._configTypeToConfig[variant];
}

}

TEST(AProducersOutput, IsTheProductOfAllItsFactors) {
    const struct {
        int Level, NeighborLevel;
        bool HasAd, HasBluePrint;
        double Money, Glory;
    } cases[] = {{0, 50, true, true, 0, 0},
                 {10, 0, false, false, 20 * 1.5, 10 * 1.5},
                 {10, 50, false, false, 20 * 1.5 * 1.5, 10 * 1.5 * 1.5},
                 {15, 0, true, false, 60 * 1.5 * 2, 15 * 1.5 * 2},
                 {49, 0, false, true, 196 * 1.5, 49 * 1.5},
                 {50, 0, false, false, 400 * 1.5, 50 * 1.5},
                 {50, 50, true, true, 400 * 1.5 * 1.5 * 2, 50 * 1.5 * 1.5 * 2 * 2}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Farming game;
        const ProducerData& farm = game.Give(game.Build("GrasSettingTown2"), Farm, each.Level);
        game.Get<TownLevelService>().SetLevel(game.First, each.NeighborLevel);
        if (each.HasAd) game.Get<ProductionBonusService>().GrantBonus();
        BluePrint& plan = game.Complete(Farm);
        game.BluePrints.Assemble(plan);
        game.BluePrints.FinishAssembly(plan);
        if (each.HasBluePrint) game.BluePrints.Claim(plan);
        EXPECT_NEAR(farm.TotalMoneyPerTick, each.Money, 1e-3);
        EXPECT_NEAR(farm.TotalGloryPerTick, each.Glory, 1e-3);

        const double announced = game.Get<ProducerOutputCalculationService>().CalculateGloryProduction(farm, 50);
        game.Give(*farm.DataParent, Farm, 50);
        EXPECT_NEAR(farm.TotalGloryPerTick, announced, 1e-3);
    }
}

TEST(ALevel, CostsThePriceOfTheCurrentOneAndOpensOtherProducers) {
    Farming game;
    ProducerData &farm = game.First.Producers.at(Farm), &mill = game.First.Producers.at(Mill);
    game.Earn(26.9);  // the level costs 24 * 1.15 = 27.6, rounded down
    EXPECT_EQ(game.Upgrades.CheckUpgrade(farm), UpgradeObstacle::Money);
    EXPECT_FALSE(game.Upgrades.UpgradeOutputLevelOfProducer(farm));
    game.Earn(0.1);
    EXPECT_TRUE(game.Upgrades.UpgradeOutputLevelOfProducer(farm));
    EXPECT_EQ(game.Money, 0);

    game.Earn(31 + 36 + 41 + 288);
    EXPECT_FALSE(game.Upgrades.UpgradeOutputLevelOfProducer(mill));
    EXPECT_EQ(game.Upgrades.GetRequiredLevelOf(&mill, Farm), 5);
    for (int count : {-1, 0, 30, 2'000'000'000})
        EXPECT_FALSE(game.Upgrades.MultipleOutputUpgradesForProducer(farm, count)) << count;
    EXPECT_TRUE(game.Upgrades.MultipleOutputUpgradesForProducer(farm, 3));
    EXPECT_THROW(game.Upgrades.GetRequiredLevelOf(&mill, Farm), std::invalid_argument);
    EXPECT_TRUE(game.Upgrades.UpgradeOutputLevelOfProducer(mill));
    EXPECT_EQ(game.Money, 0);
    EXPECT_EQ(game.Get<ProducerLevelService>().ProducersBuilt(), 2);
}

TEST(TheOpenTown, IsPaidTickByTick) {
    const struct {
        float TickSeconds;
        bool HasForeman;
        int Ticks;
        // A tick of 0.1 seconds takes seven steps of the game, as its remainder is dropped.
    } cases[] = {{1, false, 10}, {1, true, 20}, {4, false, 2}, {0.1f, false, 91}};
    for (const auto& each : cases) {
        Farming game({.Numbers = [&](Config& numbers) { numbers.production.secondsPerTick = each.TickSeconds; }});
        if (each.HasForeman) game.CallForeman();
        game.Open(game.First);
        game.Play(10);
        EXPECT_EQ(game.Money, 2 * each.Ticks) << each.TickSeconds;
        EXPECT_TRUE(game.Waiting.IsEmpty());
    }
}

TEST(ATick, IsToldBeforeItIsPaidAndIsPaidWhoeverFails) {
    Farming game({.Numbers = [](Config& numbers) {
        numbers.townConfigs._configTypeToConfig[TownLayoutType::GrasTown0].layout.gloryToLevel = "1";
    }});
    Journal journal;
    const auto failing = [&](const char* name) {
        return [&journal, name](auto&&...) {
            journal.Write(name);
            throw std::runtime_error("a broken view");
        };
    };
    const Subscription views[] = {
        game.Get<MessagingService>().Subscribe(ProducerEvents::ProducerTickFinished, failing("bus")),
        game.First.Producers.at(Farm).OnTickFinished.Subscribe(failing("tick")),
        game.First.MoneyAdded.Subscribe(failing("money")),
        game.First.GloryAdded.Subscribe(failing("glory")),
        game.First.GlorySpent.Subscribe(failing("spent")),
        game.Kingdom.HardCurrencyStock.Subscribe(failing("diamonds")),
        game.First.Level.Subscribe(failing("level"))};
    const LogCapture log;
    game.Open(game.First);
    game.Play(1);
    EXPECT_EQ(journal.Read(), "bus tick money glory spent money diamonds level");
    EXPECT_DOUBLE_EQ(game.Money, 2 + 158);
    EXPECT_EQ(*game.Kingdom.Level, 1);
    EXPECT_THAT(log.Text(), testing::HasSubstr("a broken view"));
}

TEST(EverySecond, IsEarnedOnceWhereverThePlayerIs) {
    Farming game;
    game.Play(5.5);
    game.Open(game.First);
    game.Play(10);
    // The game was hidden, or the machine has slept.
    game.Clock.SetServerTime(game.Clock.UtcNow() + TimeSpan::FromSeconds(100));
    game.Play(10);
    game.Get<MessagingService>().Broadcast(TownEvents::TownUnloading, game.First);
    game.Play(4.25);
    game.Get<DataSaveHandler>().Save(DataSaveHandler::Shown::No);
    EXPECT_EQ(game.Money, 2 * 20);
    EXPECT_DOUBLE_EQ(game.Waiting.Seconds, 109.75);

    Farming later({.Saved = game.Save(), .Time = game.Clock.UtcNow() + TimeSpan::FromSeconds(20.25)});
    EXPECT_DOUBLE_EQ(later.Waiting.Money, 2 * 130);
}

TEST(AnAbsence, EarnsWithEachBonusForAsLongAsItRan) {
    const struct {
        const char* What;
        double Hours;
        bool HasAd, HasForeman;
        float OfflineFactor;
        double PaidHours;
    } cases[] = {{"across midnight", 20, false, false, 1, 20},
                 {"a week", 168, false, false, 1, 168},
                 {"within the ad's 4 hours", 3, true, false, 1, 6},
                 {"beyond them", 10, true, false, 1, 4 * 2 + 6},
                 {"between the ends of both", 10, true, true, 1, 4 * 4 + 6 * 2},
                 {"beyond both", 168, true, true, 1, 4 * 4 + 8 * 2 + 156},
                 {"at half the rate", 10, false, true, 0.5f, 10},
                 {"the clock was set back", -5, true, true, 1, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.What);
        const auto numbers = [&](Config& own) { own.production.offlineTimeProduction = each.OfflineFactor; };
        Farming running({.Numbers = numbers});
        if (each.HasAd) running.Get<ProductionBonusService>().GrantBonus();
        if (each.HasForeman) running.CallForeman();
        const DateTime back = running.Clock.UtcNow() + TimeSpan::FromHours(each.Hours);
        Farming restarted({.Numbers = numbers, .Saved = running.Save(), .Time = back});
        running.Open(running.First);
        running.Clock.SetServerTime(back);
        running.Pass(0);

        for (Farming* game : {&running, &restarted}) {
            EXPECT_DOUBLE_EQ(game->Waiting.Money, 2 * each.PaidHours * hour);
            EXPECT_DOUBLE_EQ(game->Waiting.Glory, each.PaidHours * hour);
            EXPECT_EQ(*game->First.WorkerManagerData.BonusActive, each.HasForeman && each.Hours < 12);
            EXPECT_EQ(*game->First.Producers.at(Farm).TotalMoneyPerTick, each.HasAd && each.Hours < 4 ? 4 : 2);
        }
        restarted.Play(1);
        EXPECT_GT(restarted.Waiting.Glory, each.PaidHours * hour);
    }
}

TEST(AClockThatJumpsBackAndForth, BringsNoHourTwice) {
    const struct {
        double Jump, Played, Paid;  // Paid is the sum of all steps so far
    } steps[] = {{hour, 0, hour},       {-hour, 0, hour},
                 {hour, 0, hour},       {-5 * hour, 10, hour + 10},
                 {hour, 10, hour + 20}, {4 * hour + 30, 0, hour + 50}};
    Farming running;
    auto saved = running.Save();
    for (const auto& [jump, played, paid] : steps) {
        SCOPED_TRACE(paid);
        const DateTime time = running.Clock.UtcNow() + TimeSpan::FromSeconds(jump);
        running.Clock.SetServerTime(time);
        running.Pass(0);
        Farming restarted({.Saved = saved, .Time = time});
        for (Farming* game : {&running, &restarted}) {
            game->Play(played);
            EXPECT_DOUBLE_EQ(game->Waiting.Money, 2 * paid);
        }
        saved = restarted.Save();
    }
}

TEST(ASave, EarnsNothingInTheHourThatComesTwiceAtTheEndOfSummerTime) {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    for (int utcHour : {0, 1}) {
        Farming game({.Time = DateTime(2030, 10, 27, utcHour, 30, 0, DateTime::Utc)});
        game.Get<DataSaveHandler>().Save(DataSaveHandler::Shown::No);
        game.Play(1);
        EXPECT_EQ(game.Waiting.Seconds, 1) << utcHour;
    }
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST(OfflineEarnings, AreShownAfterMoreThanFiveMinutesAndPaidOnce) {
    Farming game;
    auto& offline = game.Get<OfflineTimeService>();
    game.Play(300);
    EXPECT_FALSE(offline.ShouldShowPopup(game.Waiting));
    game.Play(1);
    EXPECT_TRUE(offline.ShouldShowPopup(game.Waiting));
    offline.GrantEarningsWithAdBonus(game.First);
    offline.GrantEarnings(game.First);
    EXPECT_EQ(game.Money, 2 * 2 * 301);
    EXPECT_EQ(game.First.Currencies.Glory, 2 * 301);
    EXPECT_EQ(game.Waiting.Seconds, 0);
}

TEST(OfflineEarnings, TellTheLevelThatTheyWillBring) {
    TestKingdom game;
    const auto& levels = game.Get<TownLevelService>();
    EXPECT_EQ(levels.LevelWithEarnings(game.First), *game.First.Level);
    game.First.OfflineTimeEarnings.Glory = 5000;
    const int promised = levels.LevelWithEarnings(game.First);
    EXPECT_GT(promised, *game.First.Level);
    game.Get<OfflineTimeService>().GrantEarnings(game.First);
    EXPECT_EQ(*game.First.Level, promised);
}

TEST(TheAdBonus, AddsUpAndHasNewUsesOnTheNextDay) {
    Farming game({.Numbers = [](Config& numbers) { numbers.production.bonusUsePerDay = 2.7f; },
                  .Time = DateTime(2030, 5, 1, 23, 59)});
    auto& bonus = game.Get<ProductionBonusService>();
    for (bool isGranted : {true, true, false}) EXPECT_EQ(bonus.GrantBonus(), isGranted);
    EXPECT_EQ(bonus.BonusDuration(), 8 * hour);
    game.Pass(59);
    EXPECT_EQ(bonus.RemainingUses(), 0);
    game.Pass(1);
    EXPECT_EQ(bonus.RemainingUses(), 2);

    game.Pass(10 * hour);
    EXPECT_FALSE(bonus.IsBonusActive());
    bonus.GrantBonus();
    EXPECT_EQ(bonus.BonusDuration(), 4 * hour);
    EXPECT_EQ(bonus.RemainingUses(), 1);
}

TEST(TheForeman, WorksWhereHeIsHiredAndOneShiftAtATime) {
    Farming game;
    const auto& foremen = game.Get<WorkerManagerService>();
    const WorkerManagerData& foreman = game.First.WorkerManagerData;
    Journal journal;
    const Subscription views[] = {foreman.BonusActive.Subscribe([&] { journal.Write("active"); }),
                                  foreman.BonusFactor.Subscribe([&] { journal.Write("factor"); })};
    const LogCapture log;
    EXPECT_EQ(foremen.Check(game.Build("GrasSettingTownBoss")), ManagerObstacle::BossTown);
    EXPECT_FALSE(foremen.ActivateBonus(game.First));
    game.CallForeman();
    EXPECT_EQ(journal.Read(), "factor active");

    game.Pass(11 * hour);
    EXPECT_FALSE(foremen.ActivateBonus(game.First));
    game.Pass(hour);
    EXPECT_EQ(journal.Read(), "active factor");
    EXPECT_EQ(foremen.Check(game.First), ManagerObstacle::None);

    // The clock is back at a time at which the bonus was active.
    game.Clock.SetServerTime(game.Clock.UtcNow() - TimeSpan::FromHours(1));
    game.Pass(0);
    EXPECT_EQ(journal.Read(), "factor active");
}

TEST(TheMasterBuilder, BuysWhatGainsMostWithAllThatItNeeds) {
    Farming game({.Numbers = [](Config& numbers) {
        producerOf(numbers, ProducerConfigType::GrasTownZeroMill).moneyOutput = "1000*x";
    }});
    auto& builder = game.Get<MaximizeEfficiencyService>();
    EXPECT_EQ(builder.Check(game.First), ManagerObstacle::NotHired);
    builder.Hire(game.First);
    EXPECT_EQ(builder.Check(game.First), ManagerObstacle::Money);

    game.Earn(1000);
    const auto result = builder.Simulate(game.First);
    Journal journal;
    for (const ProducerSimulationData& each : result.BestOption.GetAllSimDatas())
        journal.Write(NameOf(each.Data->ProducerType) + '+' + std::to_string(each.UpgradeCount));
    EXPECT_EQ(journal.Read(), "Farm+4 Mill+2");
    EXPECT_EQ(result.BestOptionCosts, 27 + 31 + 36 + 41 + 288 + 331);

    game.Earn(-500);
    EXPECT_FALSE(builder.Apply(result));
    game.Earn(5000);
    game.First.MultiBuildUnlocked = false;
    EXPECT_FALSE(builder.Apply(result));
    builder.Hire(game.First);
    EXPECT_TRUE(builder.Apply(result));
    EXPECT_FALSE(builder.Apply(result));
    EXPECT_EQ(game.Money, 5500 - result.BestOptionCosts);
    EXPECT_EQ(*game.First.Producers.at(Mill).OutputLevel, 2);
}

TEST(TheMasterBuilder, DoesNotHangOnRequirementsInACircleOrLevelsForNothing) {
    Farming game({.Numbers = [](Config& numbers) {
        ProducerConfig& farm = producerOf(numbers, ProducerConfigType::GrasTownZeroFarm);
        farm._producerLevelRequirements = {{3, {{Mill, 1}}}};
        producerOf(numbers, ProducerConfigType::DefaultWell) = {.moneyCost = "0"};
    }});
    game.Earn(1e6);
    const auto result = game.Get<MaximizeEfficiencyService>().Simulate(game.First);
    ASSERT_EQ(result.BestOption.GetAllSimDatas().size(), 1u);
    EXPECT_EQ(result.BestOption.GetAllSimDatas()[0].Data->ProducerType, Well);
}

TEST(ATimeWarp, PaysWhatItShowed) {
    Farming game;
    auto& warps = game.Get<TimeWarpService>();
    TownData& second = game.Build("GrasSettingTown2");
    EXPECT_FALSE(warps.UntilAffordable(second.Producers.at(Mill)));
    game.Give(second, Farm, 2);
    game.Give(game.Build("TropicalSettingTown1"), Farm, 9);
    EXPECT_EQ(warps.OfRegion(*game.First.DataParent).Total.Money, (2 + 6) * hour);

    const ProducerData& sawmill = game.First.Producers.at(Sawmill);
    warps.Grant(warps.UntilAffordable(sawmill).value());
    EXPECT_TRUE(sawmill.EnoughMoneyForUpgrade);
    EXPECT_LE(game.Money, sawmill.CurrentProducerCosts + 2);

    const TimeWarp shown = warps.OfTown(game.First);
    game.Give(game.First, Farm, 10);
    warps.Grant(shown);
    EXPECT_EQ(game.Money, 2 * 4 * hour);
}

TEST(TheWaitForALevel, CountsEachBonusAsLongAsItLasts) {
    for (const auto& [hasAd, hasForeman] : {std::pair(false, false), {true, false}, {false, true}, {true, true}}) {
        SCOPED_TRACE(2 * hasAd + hasForeman);
        Farming game({.Numbers = [](Config& numbers) { numbers.production.bonusTime = 1200; }});
        if (hasAd) game.Get<ProductionBonusService>().GrantBonus();
        if (hasForeman) game.CallForeman();
        const ProducerData& bakery = game.First.Producers.at(Bakery);
        for (const double work : {600, 5000, 200'000}) {
            game.Money = bakery.CurrentProducerCosts - work * game.First.BaseProductionPerSecond.Money;
            const double wait = game.Get<TimeWarpService>().SecondsUntilAffordable(bakery);
            game.Waiting = {};
            game.Pass(wait);
            EXPECT_NEAR(game.Waiting.Money, bakery.CurrentProducerCosts - game.Money, 2) << work;
        }
    }
}

TEST(ABluePrint, GoesItsStepsInOrder) {
    Farming game;
    BluePrint& plan = *game.Get<ProducerBluePrintService>().FindByProducerType(Mill);
    int claims = 0;
    const auto claimed = plan.OnClaim.Subscribe([&](BluePrint&) { ++claims; });
    EXPECT_TRUE(game.BluePrints.Grant({"Mill", 0}));
    for (const BluePrintPart& part : {BluePrintPart{"Mill", 0}, {"Mill", 7}, {"Castle", 0}})
        EXPECT_FALSE(game.BluePrints.Grant(part));
    EXPECT_FALSE(game.BluePrints.Assemble(plan));
    EXPECT_EQ(game.BluePrints.CountWaitingForPlayer(), 0);

    game.Complete(Mill);
    EXPECT_EQ(game.BluePrints.CountWaitingForPlayer(), 1);
    EXPECT_TRUE(game.BluePrints.Assemble(plan));
    game.Pass(599);
    EXPECT_FALSE(game.BluePrints.Assemble(plan));
    EXPECT_FALSE(game.BluePrints.Claim(plan));
    game.Pass(1);
    for (bool isClaimed : {true, false}) EXPECT_EQ(game.BluePrints.Claim(plan), isClaimed);
    EXPECT_EQ(claims, 1);
}

TEST(Parts, DropByTheirRarityUntilNoneIsLeft) {
    Farming game({.Numbers = [](Config& numbers) {
        const BluePrintConfig plan{.id = "Farm", .parts = {{0, {1, true}}, {1, {9, true}}, {2, {50, false}}}};
        numbers.bluePrintsConfig.bluePrintConfigs = {plan, plan};
    }});
    auto& drops = game.Get<BluePrintDropService>();
    int counts[3] = {};
    for (int draw = 0; draw < 10'000; ++draw) ++counts[drops.RandomNewWeighted().value().Number];
    EXPECT_NEAR(counts[0], 1000, 200);
    EXPECT_EQ(counts[2], 0);

    for (int draw = 0; draw < 4; ++draw) EXPECT_TRUE(game.BluePrints.Grant(drops.RandomNewWeighted().value()));
    EXPECT_FALSE(drops.RandomNewWeighted());
}
