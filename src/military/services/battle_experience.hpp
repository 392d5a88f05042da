#pragma once
#include "engine/core/container.hpp"

class ConfigService;
class RewardForwarder;
struct MilitaryData;
struct ShopNeed;

// Adds and spends battle experience, the currency for upgrades of cards and deck slots.
class IBattleExperienceService {
public:
    virtual ~IBattleExperienceService() = default;

    // The experience for a fight. For a lost fight it is calculated from a share of the game time,
    // `timePercentile`.
    virtual double CalculateExperience(bool won, float timePercentile, int referenceLeague) const = 0;
    virtual double GetBattleExperience() const = 0;
    virtual void AddBattleExperience(double amount) = 0;
    // Returns false, and takes nothing, if there is too little.
    virtual bool RequestBattleExperience(double amount) = 0;
};

// What the shop says when it opens because the player lacks experience for that price.
ShopNeed ExperienceNeed(const IBattleExperienceService& experience, double price);

// Stores the experience in MilitaryData, and receives all rewards of that kind.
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
