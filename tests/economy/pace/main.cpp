// Tells when a player reaches what, for tuning design/config/balance.toml. From the project's folder:
//     ninja -C build/development economy_pace && build/development/economy_pace [DAYS]
#include <cstdio>

#include "economy/greedy_player.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/formatting.hpp"

int main(int count, char** arguments) {
    const GreedyPlayer player(count > 1 ? std::atoi(arguments[1]) : 7);
    std::printf("%11s  %6s  %s\n", "after", "Money", "reached");
    for (const auto& [what, seconds, money] : player.Milestones)
        std::printf("%11s  %6s  %s\n",
                    TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(seconds)).c_str(),
                    CurrencyFormattingService::FormatCurrency(money).FormattedNumberString.c_str(), what.c_str());
}
