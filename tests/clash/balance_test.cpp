/*
 * Plays many simulated fights with the shipped numbers and checks that the share of victories
 * stays within wide bounds. Fights are repeated with different seeds, since a single outcome says
 * little about the balance.
 */
#include <gtest/gtest.h>

#include "real_fights.hpp"

// battle_balance shows these figures for more players, and for each rival and lord.

TEST(TheShippedBalance, LetsASimplePlayerWinMostOfTheFirstRivalsWithoutLongWaitsForCards) {
    RealFights fights;
    constexpr int players = 8;
    int wins = 0;
    int longWaits = 0;
    for (int seed = 0; seed < players; ++seed) {
        fights.BeginAnew();
        for (int rival = 0; rival < RealFights::FirstRivals; ++rival) {
            const FightOutcome outcome = fights.FightNextRival(Tactic::Simple, seed);
            wins += outcome.IsWon;
            longWaits += outcome.SecondsWithoutCards > 10;
        }
    }
    // As a double it keeps the divisions below from being cut to whole numbers.
    constexpr double all = players * RealFights::FirstRivals;
    EXPECT_GT(wins / all, 0.45);
    EXPECT_LT(wins / all, 0.8);  // about 0.67, but the server chooses the rivals at random
    EXPECT_LT(longWaits / all, 0.1);
}

TEST(TheShippedBalance, MakesALordHarderAndRewardsPatience) {
    RealFights fights;
    fights.SetCardLevels(3);
    const auto winsOf = [&](Tactic tactic) {
        int wins = 0;
        for (int seed = 0; seed < 50; ++seed)
            wins += fights.FightScripted(RiggedFightType::DragonTown, tactic, seed).IsWon;
        return wins;
    };
    const int simple = winsOf(Tactic::Simple);
    EXPECT_LT(simple, 30);
    // The patient tactic has to win at least five more of the 50 fights, so that a small lead does
    // not count.
    EXPECT_GT(winsOf(Tactic::Patient), simple + 4);
}
