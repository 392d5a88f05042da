#include "fight_rewards.hpp"

#include "foundation/config/chest_sections.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/config/section.hpp"
#include "match_data.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"
#include "shop/rewards.hpp"

namespace SFL::Clashes {

using Inventory::LowestChest;

static constexpr float concededTimeShare = 0.2f;
static constexpr double reportWait = 0.1;  // in seconds
static constexpr int maxReportWaits = 50;  // after so many waits, the result is shown without the score

std::string ChestForRoll(double roll, int lowestChestStreak, const ConfigService& config) {
    const ClashRewardConfig& rewards = Section<ClashRewardConfig>(config);
    if (rewards._chestValues.empty()) return "";
    auto bounds = rewards._chestValues;
    bounds[LowestChest] = bounds.at(LowestChest) - rewards._chest1ValueDeteriation * float(lowestChestStreak);
    std::string chest;
    for (const auto& [id, upperBound] : bounds) {
        chest = id;
        if (roll < upperBound) break;
    }
    return chest;
}

FightRewardService::FightRewardService(const ConfigService& config, Matchmaking::IMatchHandler& matches,
                                       IBattleExperienceService& experience,
                                       const ExperienceBonus::IExperienceBonusService& bonus, MilitaryData& profile,
                                       RewardService& rewards, Inventory::IClashInventoryService& chests)
    : _config(config),
      _matches(matches),
      _experience(experience),
      _bonus(bonus),
      _profile(profile),
      _rewards(rewards),
      _chests(chests) {}

std::string FightRewardService::RollChest() {
    const std::string chest = ChestForRoll(_random.Next(), _profile.LowestChestStreak, _config);
    _profile.LowestChestStreak = chest == LowestChest ? *_profile.LowestChestStreak + 1 : 0;
    return chest;
}

engine::Routine FightRewardService::CreateRewards(bool won, bool conceded, std::shared_ptr<FightReward> reward) {
    using Matchmaking::MatchResult;
    reward->Won = won;
    if (won) engine::Guard(typeid(*this), [&] { reward->RewardId = RollChest(); });
    _chests.Data().UnclaimedChestId() = reward->RewardId;
    engine::Guard(typeid(*this), [&] { payExperience(*reward, conceded); });
    if (won) engine::Guard(typeid(*this), [&] { payWinReward(*reward); });

    const Matchmaking::MatchData* match = _matches.CurrentMatchData();
    const bool hasScore = match && match->MatchmakingFight;
    const Matchmaking::PendingReport report = _matches.SubmitResult(won ? MatchResult::WIN : MatchResult::LOSS, false);
    reward->HasScore = hasScore;
    for (int waits = 0; !report->IsDone && waits < maxReportWaits; ++waits) co_await engine::Seconds(reportWait);
    reward->Score = report->IsDone ? std::optional(report->Points) : std::nullopt;
}

void FightRewardService::payExperience(FightReward& reward, bool conceded) {
    int referenceLeague = _profile.LeagueData.CurrentPlayerLeague;
    if (const Matchmaking::MatchData* match = _matches.CurrentMatchData())
        referenceLeague = std::clamp(*match->OpponentLeagueData.CurrentPlayerLeague, 0, referenceLeague);
    reward.Experience = _experience.CalculateExperience(reward.Won, conceded ? concededTimeShare : 1, referenceLeague);
    reward.HasBonusExperience = _bonus.HasAnyExperienceBonus();
    reward.BonusExperience = reward.Experience * _bonus.GetCompleteExperienceBonus();
    _experience.AddBattleExperience(reward.Experience);
    if (reward.HasBonusExperience) _experience.AddBattleExperience(reward.BonusExperience);
}

void FightRewardService::payWinReward(FightReward& reward) {
    const RewardConfig extra = _rewards.Due(Section<ClashRewardConfig>(_config)._additionalWinReward);
    _rewards.ClaimReward(extra);
    reward.BonusReward = extra;
}

}
