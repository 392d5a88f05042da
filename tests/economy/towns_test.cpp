#include "economy/towns.hpp"

#include <gmock/gmock.h>

#include "economy/level_up_bonus.hpp"
#include "economy/managers.hpp"
#include "economy/town_building.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/town_sections.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "test_kingdom.hpp"

using enum SoftCurrency;
using enum ProducerType;

static constexpr double largest = std::numeric_limits<double>::max();

TEST(AStock, PaysAllOrNothingAndStaysASoundNumber) {
    const struct {
        double Added, Price;
        bool IsPaid;
        double Left;
    } cases[] = {{10, 10, true, 0},         {10, 10.5, false, 10}, {10, -1, false, 10}, {10, NAN, false, 10},
                 {10, INFINITY, false, 10}, {-5, 0, true, 0},      {NAN, 1, false, 0},  {INFINITY, 1, true, largest}};
    for (const auto& [added, price, isPaid, left] : cases) {
        SCOPED_TRACE(testing::Message() << added << " - " << price);
        TestKingdom game;
        game.First.Currencies.Money = 0;
        game.Get<SoftCurrencyService>().AddCurrency(game.First, Money, added);
        game.Get<HardCurrencyService>().AddHardCurrency(added);
        EXPECT_EQ(game.Get<TownService>().RequestCurrencyOfAllTowns(Money, price), isPaid);
        EXPECT_EQ(game.Get<HardCurrencyService>().RequestHardCurrency(price), isPaid);
        EXPECT_EQ(game.First.Currencies.Money, left);
        EXPECT_EQ(*game.Kingdom.HardCurrencyStock, left);
    }
}

TEST(AllBuiltTowns, PayTogetherInProportion) {
    TestKingdom game;
    auto& towns = game.Get<TownService>();
    TownData& second = game.Build("GrasSettingTown2");
    second.Currencies.Money = 150;
    // The start Money of towns that are not built does not count.
    EXPECT_FALSE(towns.RequestCurrencyOfAllTowns(Money, 201));
    EXPECT_TRUE(towns.RequestCurrencyOfAllTowns(Money, 100));
    EXPECT_EQ(game.First.Currencies.Money, 25);
    EXPECT_EQ(second.Currencies.Money, 75);

    second.Currencies.Money = 1e40 / 3;
    EXPECT_TRUE(towns.RequestCurrencyOfAllTowns(Money, towns.GetCurrencyOfAllTowns(Money)));
    EXPECT_EQ(towns.GetCurrencyOfAllTowns(Money), 0);
}

TEST(ATownWithoutABuilding, CanStillBeginAfterAllTownsHavePaid) {
    TestKingdom game;
    TownData& town = game.Build("GrasSettingTownBoss");
    ProducerData& farm = town.Producers.at(Farm);
    auto& upgrades = game.Get<ProducerUpgradeService>();
    const auto payAll = [&] {
        auto& towns = game.Get<TownService>();
        EXPECT_TRUE(towns.RequestCurrencyOfAllTowns(Money, towns.GetCurrencyOfAllTowns(Money)));
    };
    payAll();
    EXPECT_FALSE(upgrades.UpgradeOutputLevelOfProducer(farm));
    game.Open(town);
    EXPECT_EQ(town.Currencies.Money, 100);
    EXPECT_TRUE(upgrades.UpgradeOutputLevelOfProducer(farm));

    payAll();
    game.Open(town);
    EXPECT_EQ(town.Currencies.Money, 0);  // a town with a producer earns its own Money, and gets no start Money again
}

TEST(DiamondPrices, AreRoundedUpAndLimited) {
    TestKingdom game({.Numbers = [](Config& numbers) { numbers.currency = {0.05f, 0.5f, 1000, 20}; }});
    const auto& exchange = game.Get<CurrencyExchangeService>();
    for (const auto& [seconds, diamonds] : {std::pair{-5.0, 0}, {0, 0}, {0.1, 1}, {60, 3}, {61, 4}, {1e6, 1000}})
        EXPECT_EQ(
            exchange.CalculateDiamondCostsForBuildTime(game.Clock.UtcNow() + engine::TimeSpan::FromSeconds(seconds)),
            diamonds)
            << seconds;
    EXPECT_EQ(exchange.CalculateDiamondConstsForBuildingMaterial(7), 140);
    EXPECT_EQ(exchange.CalculateDiamondCostsForTimeWarp(0), 1);
    EXPECT_EQ(exchange.CalculateDiamondCostsForTimeWarp(INFINITY), 1000);
}

static LayoutConfig& firstLayout(Config& numbers) {
    return numbers.townConfigs._configTypeToConfig[TownLayoutType::GrasTown0].layout;
}

static void simpleLevels(Config& numbers) {
    LayoutConfig& layout = firstLayout(numbers);
    layout.gloryToLevel = "100+100*x";
    layout.moneyGained = "1000*x";
    layout.diamondsGained = "x";
    layout.diamondsRequiredForBonus = "x";
    layout.moneyGainedFromBonus = "10*x";
    layout.experienceGainedFromBonus = "7";
    layout.keyFindChanceFromBonus = 1;
    layout.additionalDiamondsRequiredForKey = 35;
}

TEST(ATown, RisesSeveralLevelsInOneStep) {
    TestKingdom game({.Numbers = simpleLevels});
    TownData& town = game.First;
    Journal journal;
    const engine::Subscription views[] = {
        town.GlorySpent.Subscribe([&] { journal.Write("spent"); }),
        town.MoneyAdded.Subscribe([&] { journal.Write("money"); }),
        game.Kingdom.HardCurrencyStock.Subscribe([&] { journal.Write("diamonds"); }),
        game.Kingdom.TownBuildCurrencyAmount.Subscribe([&] { journal.Write("material"); }),
        town.Level.Subscribe([&] { journal.Write(std::to_string(town.Level)); }),
        game.Get<MessagingService>().Subscribe(TownEvents::TownLevelChanged,
                                               [&](TownData&) { journal.Write("told"); })};

    game.Get<SoftCurrencyService>().AddCurrency(town, Glory, 99);
    EXPECT_EQ(journal.Read(), "");
    game.Get<SoftCurrencyService>().AddCurrency(town, Glory, 501);
    EXPECT_EQ(journal.Read(), "spent money diamonds 3 material told");
    EXPECT_EQ(town.Currencies.Glory, 0);
    EXPECT_EQ(town.Currencies.Money, 50 + 1000 + 2000 + 3000);
    EXPECT_EQ(*game.Kingdom.HardCurrencyStock, 1 + 2 + 3);
    EXPECT_EQ(*game.Kingdom.TownBuildCurrencyAmount, 3);
    EXPECT_EQ(*game.Kingdom.Level, 3);
    EXPECT_FALSE(town.TownHallUnlocked);

    game.Get<SoftCurrencyService>().AddCurrency(town, Glory, 4900);
    EXPECT_EQ(*town.Level, 10);
    EXPECT_TRUE(town.TownHallUnlocked);
}

TEST(ATown, DoesNotHangOnThresholdsThatNeverGrow) {
    for (const char* formula : {"0", "0-5", "1", "0/0"}) {
        TestKingdom game({.Numbers = [&](Config& numbers) { firstLayout(numbers).gloryToLevel = formula; }});
        game.Get<SoftCurrencyService>().AddCurrency(game.First, Glory, 1e300);
        EXPECT_EQ(*game.First.Level > 0, formula == std::string("1")) << formula;
    }
}

TEST(TheLevelUpBonus, SumsTheLevelsSinceTheLastOneAndIsPaidOnce) {
    TestKingdom game({.Numbers = simpleLevels});
    auto& bonuses = game.Get<LevelUpBonusService>();
    double keys = 0;
    const auto claims = bonuses.OnClaimed.Subscribe([&](const LevelUpBonus& bonus) { keys += bonus.Keys; });
    game.Get<TownLevelService>().SetLevel(game.First, 2);
    game.First.LevelUpBonusData.LevelOfLastBonus = 2;
    EXPECT_FALSE(bonuses.IsPending(game.First));

    game.Get<TownLevelService>().SetLevel(game.First, 6);
    const LevelUpBonus offer = bonuses.Offer(game.First);
    EXPECT_EQ(offer.DiamondCosts, 3 + 4 + 5 + 6 + 3 * 35);
    EXPECT_EQ(offer.Experience, 4 * 7);

    game.Get<TownLevelService>().SetLevel(game.First, 7);  // the player is still looking at the older offer
    EXPECT_TRUE(bonuses.Claim(offer));
    EXPECT_FALSE(bonuses.Claim(offer));
    EXPECT_EQ(game.First.Currencies.Money, 50 + 180);
    EXPECT_EQ(keys, 3);
    EXPECT_TRUE(bonuses.IsPending(game.First));
}

TEST(TheLevelUpBonus, DrawsTheKeyOfALevelOnlyOnce) {
    TestKingdom game({.Numbers = [](Config& numbers) {
        firstLayout(numbers).keyFindChanceFromBonus = 0.5;
        firstLayout(numbers).maxKeysGainedInASingleBonus = 1000;
    }});
    auto& bonuses = game.Get<LevelUpBonusService>();
    double keys = 0;
    for (int level = 1; level <= 40; ++level) {
        game.Get<TownLevelService>().SetLevel(game.First, level);
        const double before = std::exchange(keys, bonuses.Offer(game.First).Keys);
        EXPECT_TRUE(keys == before || keys == before + 1) << level;
        EXPECT_EQ(bonuses.Offer(game.First).Keys, keys);
    }
    EXPECT_GT(keys, 0);
}

TEST(Roads, BringTheLevelsOfBuiltTownsToWhereTheyLead) {
    TestKingdom game;
    auto& levels = game.Get<TownLevelService>();
    levels.SetLevel(game.First, 20);
    EXPECT_FALSE(game.Kingdom.TradeNetwork.GetRoad("GrasSettingTown1", "GrasSettingTown2")->Enabled);
    EXPECT_EQ(*game.Town("GrasSettingTown2").TradeBonusFromOtherTowns, 0);

    levels.SetLevel(game.Build("GrasSettingTown3"), 5);
    EXPECT_FLOAT_EQ(game.Build("GrasSettingTown2").TradeBonusFromOtherTowns, 0.25f);
    EXPECT_FLOAT_EQ(game.First.TradeBonusFromOtherTowns, 0.05f);

    levels.SetLevel(game.Build("GrasSettingTownBoss"), 9);
    levels.SetLevel(game.Build("GrasSettingTown6"), 4);
    EXPECT_FLOAT_EQ(game.Town("GrasSettingTown6").TradeBonusFromOtherTowns, 0.09f);
    EXPECT_EQ(*game.Town("GrasSettingTownBoss").TradeBonusFromOtherTowns, 0);
    EXPECT_EQ(*game.Kingdom.Level, 38);
    EXPECT_EQ(game.Kingdom.PureKingdomLevel(), 29);
}

TEST(ASpot, TellsWhatKeepsItFromBeingBuiltAndRefusesForThat) {
    using enum BuildObstacle;
    TestKingdom game({.Numbers = [](Config& numbers) {
        numbers.kingdom.regions["1"].towns["GrasSettingTown4"].template_.buildingUnlocked = true;
    }});
    auto& towns = game.Get<RegionTownsService>();
    const auto expect = [&](const char* id, BuildObstacle obstacle) {
        EXPECT_EQ(towns.CheckBuild(game.Town(id)), obstacle) << id;
        EXPECT_EQ(towns.StartBuildingTown(game.Town(id)), obstacle == None) << id;
    };
    game.Get<BuildingMaterialService>().AddMaterial(7);
    expect("GrasSettingTown2", Material);
    EXPECT_EQ(towns.MissingMaterial(game.Town("GrasSettingTown2")), 1);

    game.Get<BuildingMaterialService>().AddMaterial(993);
    game.Build("GrasSettingTown3");
    expect("GrasSettingTown1", AlreadyStarted);
    expect("GrasSettingTown4", Locked);
    expect("GrasSettingTown5", Enemy);
    expect("GrasSettingTown6", NoBuiltNeighbor);
    expect("TropicalSettingTown1", Locked);
    EXPECT_EQ(*game.Kingdom.TownBuildCurrencyAmount, 1000);
    EXPECT_THAT(towns.CreateListOfUnbuiltBuildingSpaceNeighbors(game.Town("GrasSettingTown5")),
                testing::ElementsAre("town.GrasSettingTown6"));

    game.Town("GrasSettingTown5").EnemyDefeated = true;
    towns.UnlockRegionBehind(BossTownType::GrasSettingBoss);
    expect("GrasSettingTown5", None);
    expect("GrasSettingTown5", AlreadyStarted);
    expect("TropicalSettingTown1", None);
    expect("TropicalSettingTown2", NoBuiltNeighbor);
    EXPECT_EQ(*game.Kingdom.TownBuildCurrencyAmount, 1000 - 40 - 60);
}

TEST(ABuildingSite, GetsReadyWhileTheGameIsClosedAndWaitsForThePlayer) {
    TestKingdom before;
    before.Get<BuildingMaterialService>().AddMaterial(8);
    before.Get<RegionTownsService>().StartBuildingTown(before.Town("GrasSettingTown2"));

    TestKingdom game({.Saved = before.Save(), .Time = before.Clock.UtcNow() + engine::TimeSpan::FromSeconds(59)});
    TownData& town = game.Town("GrasSettingTown2");
    int notices = 0;
    const auto ready =
        game.Get<MessagingService>().Subscribe(TownEvents::TownFinishedBuilding, [&](TownData&) { ++notices; });
    game.Pass(0.5);
    game.Get<RegionTownsService>().FinishBuildingTown(town);
    EXPECT_FALSE(town.TownBuildData.ReadyToFinishBuild);

    game.Play(2);
    EXPECT_TRUE(town.TownBuildData.ReadyToFinishBuild);
    EXPECT_FALSE(town.IsBuilt());
    game.Get<RegionTownsService>().FinishBuildingTownWithDiamonds(town);
    EXPECT_TRUE(town.IsBuilt());
    EXPECT_EQ(*town.Level, 0);
    EXPECT_EQ(notices, 1);
}

TEST(ATownThatIsReset, BeginsAnew) {
    TestKingdom game;
    game.Get<ManagerCheats>().WorkInBossTowns = true;
    TownData& town = game.Build("GrasSettingTownBoss");
    game.Get<SoftCurrencyService>().AddCurrencies(town, {1e9, 1e6});
    game.Get<ProducerUpgradeService>().MultipleOutputUpgradesForProducer(town.Producers.at(Farm), 9);
    game.Get<WorkerManagerService>().Hire(town);
    game.Get<WorkerManagerService>().ActivateBonus(town);
    game.Get<MaximizeEfficiencyService>().Hire(town);
    game.Get<LevelUpBonusService>().Claim(game.Get<LevelUpBonusService>().Offer(town));
    town.ObjectSelectionData.SelectedObjectSelectableID = "TownHall";
    game.Get<TownService>().Reset(town);
    game.Pass(100);

    TestKingdom fresh;
    fresh.Build("GrasSettingTownBoss");
    auto expected = fresh.Save(), saved = game.Save();
    saved["KingdomData"] = expected["KingdomData"];  // diamonds and material are not reset
    for (const auto& [key, text] : expected) EXPECT_EQ(saved[key], text);
    EXPECT_EQ(*game.Kingdom.Level, 0);
    EXPECT_TRUE(town.Producers.at(Farm).EnoughMoneyForUpgrade);
    EXPECT_FALSE(town.Producers.at(Mill).ProducerLevelUpgradeRequirementsFulfilled);
}
