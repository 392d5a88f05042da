#include <gtest/gtest.h>

#include "greedy_player.hpp"

TEST(TheShippedNumbers, KeepThePaceThatIsMeant) {
    constexpr double minutes = 60, hours = 3600;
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
    for (const auto& [what, seconds] : meant) EXPECT_NEAR(player.SecondsUntil(what), seconds, seconds / 4) << what;
}
