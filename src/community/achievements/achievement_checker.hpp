#pragma once
#include "engine/core/container.hpp"

class Achievements;
class BossTownDataRepository;
class ConfigService;
class KingdomData;
class MessagingService;
class MilitaryService;
class OnlineAchievements;
class ProducerLevelService;
class RegionTownsService;
struct MilitaryData;

// Updates the progress of the achievements when the game starts, when values change, and when the platform's records
// have been loaded. It does not claim any rewards.
class AchievementChecker : public engine::Hooks, engine::Subscriber {
public:
    AchievementChecker(Achievements& achievements, OnlineAchievements& online, MessagingService& messages,
                       const KingdomData& kingdom, const RegionTownsService& towns,
                       const ProducerLevelService& producers, BossTownDataRepository& bossTowns,
                       const MilitaryData& profile, const MilitaryService& military, const ConfigService& config)
        : _achievements(achievements),
          _online(online),
          _messages(messages),
          _kingdom(kingdom),
          _towns(towns),
          _producers(producers),
          _bossTowns(bossTowns),
          _profile(profile),
          _military(military),
          _config(config) {}

private:
    using Getter = std::function<double()>;

    void Initialize() override;
    // Adds the achievement to the full check; returns a function that checks only this one.
    engine::Callback<> add(const std::string& id, Getter value);
    void addKingdomChecks();
    void addMilitaryChecks();
    template <class Number> void follow(const std::string& id, const Number& value);
    void check(const std::string& id, const Getter& value);
    int unitsAtMaxLevel() const;

    Achievements& _achievements;
    OnlineAchievements& _online;
    MessagingService& _messages;
    const KingdomData& _kingdom;
    const RegionTownsService& _towns;
    const ProducerLevelService& _producers;
    BossTownDataRepository& _bossTowns;
    const MilitaryData& _profile;
    const MilitaryService& _military;
    const ConfigService& _config;
    engine::Event<> _fullCheck;
};
