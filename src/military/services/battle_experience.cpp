#include "battle_experience.hpp"

#include "economy/currency.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_service.hpp"
#include "military/records/military_data.hpp"
#include "shop/rewards.hpp"

void BattleExperienceService::Initialize() {
    _receiving = _rewards.Receive(RewardType::Experience, {this, &BattleExperienceService::AddBattleExperience});
}

double BattleExperienceService::CalculateExperience(bool won, float timePercentile, int referenceLeague) const {
    const Config& config = _config.Config();
    const float seconds = won ? _config.ClashGameTime() : _config.ClashGameTime() * timePercentile;
    const double league = config.leagueLocalizeConfig._leagueExperienceModifier.ValueOr(referenceLeague, 1);
    const double win = won ? config.clashRewardConfig._winExperienceModifier : 1;
    return config.clashRewardConfig._experienceOverTime.Evaluate(seconds) * (win * league);
}

double BattleExperienceService::GetBattleExperience() const { return _profile.BattleExperience; }

void BattleExperienceService::AddBattleExperience(double amount) {
    _profile.BattleExperience = SaturatedSum(_profile.BattleExperience, amount);
}

bool BattleExperienceService::RequestBattleExperience(double amount) {
    if (!Covers(_profile.BattleExperience, amount)) return false;
    AddBattleExperience(-amount);
    return true;
}
