#pragma once
#include <string_view>

#include "engine/core/event.hpp"

class ConfigService;
class IBattleExperienceService;
class MessagingService;
class MilitaryService;
class TownService;

// Unlocks cards and raises their levels. Both cost battle experience, and Money from all towns. The prices are not
// rounded.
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
    // This and EnoughMoneyToUnlock are false while the kingdom's level is too low.
    bool EnoughExpToUnlock(std::string_view id) const;
    bool EnoughMoneyToUnlock(std::string_view id) const;
    bool CanUnlock(std::string_view id) const { return EnoughExpToUnlock(id) && EnoughMoneyToUnlock(id); }
    bool RequestUnlock(std::string_view id);  // returns false if the card is already unlocked

    double GetLevelUpGoldCost(std::string_view id) const;
    double GetLevelUpExpCost(std::string_view id) const;
    bool EnoughExpToLevelUp(std::string_view id) const;
    bool EnoughMoneyToLevelUp(std::string_view id) const;
    // True if the card is unlocked and the player can pay, even if it has its highest level.
    bool CanLevelUp(std::string_view id) const;
    bool UpgradeAllowed(std::string_view id) const;  // true if the card is below its highest level
    bool RequestLevelUp(std::string_view id);
    bool IsAnyCardRaisable() const;  // true if an unlocked card is below its highest level
    bool IsAnyCardBelowTop() const;  // counts locked cards, too

    engine::Event<> OnLevelUp, OnUnlock;

private:
    void pay(double experience, double money);

    MilitaryService& _military;
    IBattleExperienceService& _experience;
    TownService& _towns;
    const ConfigService& _config;
    MessagingService& _messages;
};
