// Prints when a player reaches each milestone and what each week brings, for tuning design/config/balance.toml. Run it
// from the project's folder:
//     ninja -C build/development economy_pace && build/development/economy_pace [DAYS [PLAYERS]]
// Chests and daily cards contain random rewards, so several players are simulated, and the table shows the median.
#include <cstdio>

#include "foundation/config/reward_config.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/formatting.hpp"
#include "thrifty_player.hpp"

using Milestone = GreedyPlayer::Milestone;
using Week = GreedyPlayer::Week;

// The outer index is the week, the inner one the player. The median is chosen by levels alone, so
// the payback and the money in a row belong to that same player and are not medians of their own.
static void printWeeks(std::vector<std::vector<Week>> weeks) {
    std::printf("%4s  %6s  %6s  %14s  %6s\n", "week", "levels", "gained", "pays back in", "Money");
    int before = 0;
    for (std::size_t number = 0; number < weeks.size(); ++number) {
        std::vector<Week>& players = weeks[number];
        std::ranges::sort(players, {}, &Week::Levels);
        const Week& median = players[players.size() / 2];
        // The exchange returns the levels of the week before and stores the new ones: 40 and then
        // 55 levels give a gain of 15.
        std::printf("%4zu  %6d  %6d  %9.1f days  %6s\n", number + 1, median.Levels,
                    median.Levels - std::exchange(before, median.Levels), median.PaybackDays,
                    AmountText(median.Money).c_str());
    }
}

int main(int count, char** arguments) {
    const int days = count > 1 ? std::atoi(arguments[1]) : 7;
    const int players = count > 2 ? std::max(std::atoi(arguments[2]), 1) : 9;
    std::map<std::string, std::vector<Milestone>> reached;
    // Rounds up, as Play() begins a week on days 0, 7, 14 and so on: 8 days give (8 + 6) / 7 = 2
    // weeks. Both must agree, because player.Weeks is read with this index below.
    std::vector<std::vector<Week>> weeks((days + 6) / 7);
    int bonuses = 0, worthyBonuses = 0;
    double diamonds = 0;
    for (int number = 0; number < players; ++number) {
        WholeKingdom game;
        ThriftyPlayer player(game);
        player.Play(days);
        diamonds += player.UnspentDiamonds();
        bonuses += player.LevelUpBonuses;
        worthyBonuses += player.WorthyLevelUpBonuses;
        for (const Milestone& milestone : player.Milestones) reached[milestone.What].push_back(milestone);
        for (std::size_t week = 0; week < weeks.size(); ++week) weeks[week].push_back(player.Weeks[week]);
    }
    std::vector<Milestone> medians;
    for (auto& [what, times] : reached) {
        std::ranges::sort(times, {}, &Milestone::Seconds);
        // Players who never got there count as later than all others. With 9 players the middle is
        // index 4, so at least 5 must have reached a milestone for it to be printed.
        if (const int middle = players / 2; middle < std::ssize(times)) medians.push_back(times[middle]);
    }
    // Milestones of the same second keep the alphabetical order of the map.
    std::ranges::stable_sort(medians, {}, &Milestone::Seconds);
    std::printf("%11s  %6s  %s\n", "after", "Money", "reached");
    for (const auto& [what, seconds, money] : medians)
        std::printf("%11s  %6s  %s\n",
                    TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(seconds)).c_str(),
                    AmountText(money).c_str(), what.c_str());
    printWeeks(std::move(weeks));
    // This is the mean of all players, unlike the medians above.
    std::printf("%.0f diamonds are left when every offer was bought once\n", diamonds / players);
    // The max avoids a division by zero if no bonus was offered.
    std::printf("%d %% of the level-up bonuses pay more than a time warp for as many diamonds\n",
                100 * worthyBonuses / std::max(bonuses, 1));
}
