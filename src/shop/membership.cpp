/*
 * Derives the VIP level from the points at each call instead of storing it, and looks up the daily
 * uses for it in the configuration. Premium time is only ever extended, with "for ever" as a very
 * long bonus.
 */
#include "membership.hpp"

#include "counts.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"

void VIPService::AddPoints(int points) { AddTo(Points, points); }

int VIPService::GetLevelForPoints(int points) const {
    const auto& levels = Section<VIPConfig>(_config).levels;
    // The levels must be sorted by rising points. With thresholds 0, 100 and 300, 150 points stop
    // at index 2 and give level 1; 300 or more reach the end and give level 2.
    const auto next = std::ranges::find_if(levels, [&](const VIPLevel& level) { return level.points > points; });
    return std::max(int(next - levels.begin()) - 1, 0);
}

int VIPService::GetUses(UsageType usage, int level) const {
    return Section<VIPConfig>(_config).levels.at(level)[usage];
}

bool VIPService::CanRaiseUses(UsageType usage) const {
    const auto& levels = Section<VIPConfig>(_config).levels;
    return std::ranges::any_of(levels, [&](const VIPLevel& level) { return level[usage] > GetUses(usage); });
}

// Premium "for ever" simply ends in the far future, so nothing else has to treat it differently.
static constexpr double secondsOfForever = 1000 * 365.0 * 86400;

void PremiumTimeService::GrantBonus(double seconds) {
    // Once premium is for ever, further grants are ignored, so the end does not move out again.
    if (seconds > 0 && !IsForever()) extend(std::min(seconds, secondsOfForever));
}

void PremiumTimeService::GrantForever() { GrantBonus(secondsOfForever); }

// The remaining time shrinks constantly, so half the span is the limit: comparing with the full
// span would fail soon after the grant.
bool PremiumTimeService::IsForever() const { return BonusDuration() > secondsOfForever / 2; }
