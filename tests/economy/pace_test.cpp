/*
 * Holds the shipped balance to its goals, so a changed number in the configuration can fail a test
 * here without any change in the code. The tests on pace, growth and beginnings let a GreedyPlayer
 * play and read its milestones or weeks. The others compare values from the configuration and the
 * calculations directly, without playing.
 */
#include <gmock/gmock.h>

#include <ranges>

#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"
#include "greedy_player.hpp"

TEST(TheShippedNumbers, KeepThePaceThatIsMeant) {
    constexpr double minutes = 60, hours = 3600;
    // The texts must match those that GreedyPlayer notes, letter for letter.
    const std::pair<const char*, double> meant[] = {{"GrasSettingTown1 level 5", 1.6 * minutes},
                                                    {"GrasSettingTown1 level 10", 4 * minutes},
                                                    {"GrasSettingTown1 level 20", 22 * minutes},
                                                    {"GrasSettingTown2 level 0", 3.7 * minutes},
                                                    {"GrasSettingTown3 level 0", 7.5 * minutes},
                                                    {"kingdom level 40", 11 * minutes},
                                                    {"GrasSettingTown4 level 0", 15 * minutes},
                                                    {"GrasSettingTown5 level 0", 4 * hours},
                                                    {"GrasSettingTown6 started", 4 * hours},
                                                    {"GrasSettingTownBoss started", 13 * hours},
                                                    {"kingdom level 240", 24 * hours},
                                                    {"region 1 mastered", 36 * hours},
                                                    {"TropicalSettingTown2 level 0", 80 * hours},
                                                    {"region 2 mastered", 144 * hours}};
    TestKingdom game({.From = Balance::Shipped});
    GreedyPlayer player(game);
    player.Play(7);
    // Allows a quarter in both directions: level 5 is meant after 96 seconds and may come between
    // 72 and 120. A milestone that was never reached has an infinite time and fails. The width
    // also matters because players act only during visits: nothing can happen at exactly 24 hours,
    // but the visit at 25.5 hours is within the limits.
    for (const auto& [what, seconds] : meant) EXPECT_NEAR(player.SecondsUntil(what), seconds, seconds / 4) << what;
}

TEST(TheShippedNumbers, LetAKingdomGrowEveryWeek) {
    TestKingdom game({.From = Balance::Shipped});
    GreedyPlayer player(game);
    player.Play(13 * 7);
    // Starts with the third week, as the first two are not held to these limits. Each week is
    // compared with the one before it, and boss towns do not count in the levels.
    for (std::size_t week = 2; week < player.Weeks.size(); ++week) {
        SCOPED_TRACE("week " + std::to_string(week + 1));
        const int gained = player.Weeks[week].Levels - player.Weeks[week - 1].Levels;
        EXPECT_GE(gained, 10);
        EXPECT_LE(gained, 20);
        EXPECT_LT(player.Weeks[week].PaybackDays, 2);
    }
}

// At first and in a late kingdom one town earns nearly all, so the others add nothing to the great one.
TEST(TheShippedNumbers, MakeTheGreatTimeWarpWorthItsPriceEvenWithASingleTown) {
    const TestConfig config(Balance::Shipped);
    const auto& costs = Section<PowerUpConfig>(config).itemCost.costs;
    // Compares the warped time per diamond. If a single town earns everything, both warps bring
    // that town's earnings, so only the time counts.
    EXPECT_GT(config.PowerUpTimeWarpRegionDuration() / costs.at(InventoryItemType::RegionTimeWarp),
              config.PowerUpTimeWarpTownDuration() / costs.at(InventoryItemType::TownTimeWarp));
}

// What a player builds in the first ten minutes of a town, in that order.
static std::vector<std::string> beginningOf(const std::string& town) {
    // The town is built from the start, so its time begins at 0. Play(0) has no days and leaves
    // just the first 45 minutes. The base notes a kind of producer only when a town first gets it,
    // so the milestones give the order without repeats.
    TestKingdom game({.From = Balance::Shipped});
    game.Build(town);
    GreedyPlayer player(game);
    player.Play(0);
    std::vector<std::string> built;
    const std::string start = town + " has a ";
    for (const auto& [what, seconds, money] : player.Milestones)
        if (what.starts_with(start) && seconds < 600) built.push_back(what.substr(start.size()));
    return built;
}

TEST(TheShippedNumbers, LetNoTownBeginLikeAnother) {
    TestKingdom game({.From = Balance::Shipped});
    std::map<std::string, std::vector<std::string>> beginnings;
    // This kingdom only supplies the names; each town is played in a kingdom of its own.
    for (const TownData* town : game.Kingdom.GetTownDatas())
        beginnings[town->LocationID] = beginningOf(town->LocationID);
    for (const auto& [town, built] : beginnings)
        for (const auto& [other, builtThere] : beginnings) {
            // Takes each pair once and no town with itself.
            if (other <= town) continue;
            // Stops here if a list is empty, since front() below needs an element.
            ASSERT_FALSE(built.empty() || builtThere.empty());
            SCOPED_TRACE(testing::PrintToString(std::pair(town, built)) +
                         testing::PrintToString(std::pair(other, builtThere)));
            EXPECT_NE(built.front(), builtThere.front());
            const auto isHere = [&](const std::string& kind) { return std::ranges::count(built, kind) > 0; };
            // Two towns may share at most three kinds of producers in their first ten minutes.
            EXPECT_LE(std::ranges::count_if(builtThere, isHere), 3);
        }
}

TEST(TheShippedNumbers, LetTheTradeOfATownEarnMost) {
    TestKingdom game({.From = Balance::Shipped});
    for (TownData* town : game.Kingdom.GetTownDatas()) {
        // Money at level 1, so that all producers are compared at the same level.
        const auto earnings = [&](const ProducerData* producer) {
            return game.Get<ProducerOutputCalculationService>().CalculateMoneyProduction(*producer, 1);
        };
        const auto factor = [&](const ProducerData* producer) {
            return game.Rules.ProducerProductionBonusOfLayout(*town, producer->ProducerType);
        };
        const std::vector<ProducerData*> producers = town->GetProducerDatas();
        // Compares the factors and not the producers, so it also passes if several share the
        // highest factor. Both calls of max need a town with at least one producer.
        EXPECT_EQ(factor(std::ranges::max(producers, {}, earnings)),
                  std::ranges::max(producers | std::views::transform(factor)))
            << town->LocationID;
    }
}
