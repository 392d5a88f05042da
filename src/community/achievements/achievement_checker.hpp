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

// Turns the state of the game into the progress of its achievements: at the start, at every change, and once more
// when the platform's percentages have arrived. It never claims.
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
    engine::Callback<> add(const std::string& id, Getter value);  // to the full check; gives the check of this id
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
