#pragma once
#include <string_view>

#include "engine/core/event.hpp"

class ConfigService;
class IBattleExperienceService;
class MessagingService;
class MilitaryService;
class TownService;

// Unlocks cards and raises their levels, for battle experience and the Money of all towns. Prices are not rounded.
class UpgradeManager {
public:
    UpgradeManager(MilitaryService& military, IBattleExperienceService& experience, TownService& towns,
                   const ConfigService& config, MessagingService& messages)
        : _military(military), _experience(experience), _towns(towns), _config(config), _messages(messages) {}

    double CurrentGoldAmount() const;
    double CurrentBattleExperienceAmount() const;

    bool IsUnlockLevelReached(std::string_view id) const;
    int GetUnlockLevel(std::string_view id) const;
    double GetUnlockGoldCost(std::string_view id) const;
    double GetUnlockExpCost(std::string_view id) const;
    bool EnoughExpToUnlock(std::string_view id) const;  // both also need the kingdom's level
    bool EnoughMoneyToUnlock(std::string_view id) const;
    bool CanUnlock(std::string_view id) const { return EnoughExpToUnlock(id) && EnoughMoneyToUnlock(id); }
    bool RequestUnlock(std::string_view id);  // a card that is unlocked already is refused

    double GetLevelUpGoldCost(std::string_view id) const;
    double GetLevelUpExpCost(std::string_view id) const;
    bool EnoughExpToLevelUp(std::string_view id) const;
    bool EnoughMoneyToLevelUp(std::string_view id) const;
    bool CanLevelUp(std::string_view id) const;      // it is unlocked and affordable, even at its top level
    bool UpgradeAllowed(std::string_view id) const;  // it is below its top level
    bool RequestLevelUp(std::string_view id);

    engine::Event<> OnLevelUp, OnUnlock;

private:
    void pay(double experience, double money);

    MilitaryService& _military;
    IBattleExperienceService& _experience;
    TownService& _towns;
    const ConfigService& _config;
    MessagingService& _messages;
};
