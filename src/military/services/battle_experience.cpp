/*
 * Calculates, stores and spends battle experience. The balance itself lies in MilitaryData, and
 * both gains and payments change it through AddBattleExperience. Rewards reach that method too,
 * once Initialize has subscribed it.
 */
#include "battle_experience.hpp"

#include "economy/currency.hpp"
#include "foundation/config/chest_sections.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "military/records/military_data.hpp"
#include "shell/views/views.hpp"
#include "shop/rewards.hpp"

// The missing amount is worked out at each call: at a price of 500 and a balance of 320 it is 180,
// and after a gain of 100 it is 80. The service is captured by reference, so it must outlive the
// returned need.
ShopNeed ExperienceNeed(const IBattleExperienceService& experience, double price) {
    return {"shop.need.experience", [&experience, price] { return price - experience.GetBattleExperience(); }};
}

void BattleExperienceService::Initialize() {
    _receiving = _rewards.Receive(RewardType::Experience, {this, &BattleExperienceService::AddBattleExperience});
}

double BattleExperienceService::CalculateExperience(bool won, float timePercentile, int referenceLeague) const {
    // A win counts the full game time and ignores `timePercentile`, which is a fraction: 0.5 of
    // 180 seconds gives 90.
    const float seconds = won ? _config.ClashGameTime() : _config.ClashGameTime() * timePercentile;
    const double league = Section<LeagueLocalizeConfig>(_config)._leagueExperienceModifier.ValueOr(referenceLeague, 1);
    const ClashRewardConfig& rewards = Section<ClashRewardConfig>(_config);
    const double win = won ? rewards._winExperienceModifier : 1;
    // The curve's value is multiplied by both modifiers. A value of 100 with 2 for the win and 1.5
    // for the league gives 300. After a defeat the win factor is 1, as is the factor of a league
    // without an entry.
    return rewards._experienceOverTime.Evaluate(seconds) * (win * league);
}

double BattleExperienceService::GetBattleExperience() const { return _profile.BattleExperience; }

void BattleExperienceService::AddBattleExperience(double amount) {
    _profile.BattleExperience = SaturatedSum(_profile.BattleExperience, amount);
}

bool BattleExperienceService::RequestBattleExperience(double amount) {
    if (!Covers(_profile.BattleExperience, amount)) return false;
    // Reached only if the balance covers the amount: 40 out of 100 leaves 60, while a request for
    // 150 has already returned false.
    AddBattleExperience(-amount);
    return true;
}
