/*
 * Reads a season's sums and reward table from its config, with the reached grade as a zero-based
 * index.
 */
#include "wonder.hpp"

#include "engine/records/record_members.hpp"

template struct engine::RecordText<WonderData>;

double WonderSeason::CurrencyNeededForCurrentGrade() const {
    return SeasonConfig._grades.at(*CurrentLevel)._currencyForCompletion;
}

double WonderSeason::CurrencyNeededForNextGrade() const {
    const int next = *CurrentLevel + 1;
    // Level -1 leads to grade 0. Of three grades, level 2 has no successor and falls back to
    // itself.
    return HasGrade(next) ? SeasonConfig._grades[next]._currencyForCompletion : CurrencyNeededForCurrentGrade();
}

const WonderRewardDistributionConfig& WonderSeason::CurrentRewardDistributionConfig() const {
    return SeasonConfig._grades.at(*CurrentLevel)._rewardsDistribution;
}
