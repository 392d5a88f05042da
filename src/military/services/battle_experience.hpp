#pragma once
#include "engine/core/container.hpp"

class ConfigService;
class RewardForwarder;
struct MilitaryData;

// The wallet of battle experience, with which cards and deck slots are raised.
class IBattleExperienceService {
public:
    virtual ~IBattleExperienceService() = default;

    // What a fight is worth. The share of the fight's time counts only for a lost one.
    virtual double CalculateExperience(bool won, float timePercentile, int referenceLeague) const = 0;
    virtual double GetBattleExperience() const = 0;
    virtual void AddBattleExperience(double amount) = 0;
    virtual bool RequestBattleExperience(double amount) = 0;  // all or nothing
};

// Keeps the experience in the battle profile, and receives all rewards of that kind.
class BattleExperienceService : public IBattleExperienceService, public engine::Hooks {
public:
    BattleExperienceService(MilitaryData& profile, const ConfigService& config, RewardForwarder& rewards)
        : _profile(profile), _config(config), _rewards(rewards) {}

    double CalculateExperience(bool won, float timePercentile, int referenceLeague) const override;
    double GetBattleExperience() const override;
    void AddBattleExperience(double amount) override;
    bool RequestBattleExperience(double amount) override;

private:
    void Initialize() override;

    MilitaryData& _profile;
    const ConfigService& _config;
    RewardForwarder& _rewards;
    engine::Subscription _receiving;
};
