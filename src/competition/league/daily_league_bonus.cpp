/*
 * Measures the time since the last daily bonus and pays the next one. The repository supplies the
 * stored time, Tick raises CanRecieveBonus once the interval has passed, and ClaimRewards clears
 * it and pays. The flag is observable, so views can follow it without asking the service each
 * frame.
 */
#include "daily_league_bonus.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/text_tools.hpp"
#include "profile/alias.hpp"
#include "shop/rewards.hpp"

// Stands outside the namespace below, because an explicit instantiation must be in a namespace
// that encloses its template.
template struct engine::RecordText<SFL::DailyLeagueBonus::DailyLeagueBonusData>;

namespace SFL::DailyLeagueBonus {

static constexpr double negligibleAmount = 0.01;

void DailyLeagueBonusDataRepository::LoadDataSpecific() {
    // Without stored data the interval starts now. Otherwise the default time would count as the
    // last bonus.
    if (loadStored()) _clock.Limit(_data->LastBonusRecieved);
    else _data.emplace().LastBonusRecieved = _clock.UtcNow();
}

void DailyLeagueBonusService::Tick(float) {
    // Once raised, the flag stays up until the claim, even if the player loses the rank meanwhile.
    if (*_data.CanRecieveBonus) return;
    const auto interval = engine::TimeSpan::FromMinutes(Section<LeagueRewardConfig>(_config).minutesUntilNewReward);
    // The interval must be exceeded: with 60 minutes and a last bonus at 12:00, 13:00 sharp is
    // still too early. If the player cannot be paid yet, the flag stays false and each tick tries
    // again, so the bonus comes as soon as they have a rank and an alias.
    if (_clock.UtcNow() - *_data.LastBonusRecieved > interval) _data.CanRecieveBonus = PaysThePlayer();
}

bool DailyLeagueBonusService::PaysThePlayer() const { return *_standing.IsRanked && _alias.HasAlias(); }

DailyLeagueBonusRewards DailyLeagueBonusService::RewardsOf(int league) const {
    const RewardConfig* bonus = Section<LeagueRewardConfig>(_config).rewards.Find(league);
    if (!bonus) {
        engine::LogError(Format("League {0} has no daily bonus", league));
        return {};
    }
    DailyLeagueBonusRewards lines;
    for (const auto& [kind, amount] : _rewards.Due(*bonus).rewards)
        if (amount > negligibleAmount) lines.push_back({kind, amount});
    return lines;
}

void DailyLeagueBonusService::ClaimRewards(const DailyLeagueBonusRewards& rewards) {
    if (!*_data.CanRecieveBonus) return;
    // The next interval counts from the claim, not from when the bonus fell due. The maximum keeps
    // the stored time from moving back if the clock is behind it.
    _data.LastBonusRecieved = std::max(*_data.LastBonusRecieved, _clock.UtcNow());
    // Cleared before the payment, so that a further call finds nothing due.
    _data.CanRecieveBonus = false;
    for (const DailyLeagueBonusReward& line : rewards) _rewards.ClaimReward(line.RewardType, line.AmountNumber);
}

}
