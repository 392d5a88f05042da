#pragma once
// What fights pay: experience, and chests with their contents.
#include "chest_reward_config.hpp"
#include "expression.hpp"

template <class T> using ByChest = OrderedMap<std::string, T>;

struct ClashRewardConfig {
    // Ascending upper bounds of a random number.
    ByChest<double> _chestValues = {{"chest1", 100}, {"chest2", 500}, {"chest3", 2000}};
    // Lowers the bound of chest1 for each chest1 won in a row.
    float _chest1ValueDeteriation = 0.05f;
    Expression _experienceOverTime = "5x";  // x: seconds of the fight
    double _winExperienceModifier = 3;
    double _fightPart = 0.2;  // share of the experience that the fight pays; its chest holds the rest
    ByChest<double> _chestExperienceModifier = {{"chest1", 1}, {"chest2", 1.2f}, {"chest3", 1.5}};
    RewardConfig _additionalWinReward = {{{RewardType::Gold, 300}}};
    DESCRIBE(ClashRewardConfig, (_chestValues, _chest1ValueDeteriation, _experienceOverTime, _winExperienceModifier,
                                 _fightPart, _chestExperienceModifier, _additionalWinReward))
};

struct ClashChestConfig {
    ByChest<std::vector<ClashChestRewardConfig>> rewards = {{"chest1", {{}}}, {"chest2", {{}}}, {"chest3", {{}}}};
    ByChest<int> numberOfRewards = {{"chest1", 2}, {"chest2", 3}, {"chest3", 4}};  // including the experience
    // Seconds that the opening of a chest takes on the screen.
    ByChest<float> openingTimeNormal = {{"chest1", 2}, {"chest2", 3}, {"chest3", 6}};
    ByChest<float> openingTimeExciting = {{"chest1", 3}, {"chest2", 4}, {"chest3", 7}};
    ByChest<float> openingTimeVeryExciting = {{"chest1", 4}, {"chest2", 6}, {"chest3", 8}};
    DESCRIBE(ClashChestConfig,
             (rewards, numberOfRewards, openingTimeNormal, openingTimeExciting, openingTimeVeryExciting))
};

struct ClashInventoryConfig {
    ByChest<int> _chestUnlockTime = {{"chest1", 60}, {"chest2", 480}, {"chest3", 1440}};  // minutes
    float _openingTimeInMinToKey = 30;
    Expression _slotUnlockValue = "200x";  // x: 1 for the first slot that is bought
    Expression _chestUnlockValue = "36x";  // x: minutes left
    int _numberFreeSlots = 3;
    int _floatingMinutes = 10;  // how long a chest waits for a free slot
    float _openingTimeModifierAdBonus = 0.8f;
    DESCRIBE(ClashInventoryConfig, (_chestUnlockTime, _openingTimeInMinToKey, _slotUnlockValue, _chestUnlockValue,
                                    _numberFreeSlots, _floatingMinutes, _openingTimeModifierAdBonus))
};

struct ClashExperienceBonusConfig {
    int PotionBonusTimeInMinutes = 240;
    float AdBonus = 0.5f;  // 0.5 adds half of the experience; the bonuses are summed
    float PotionBonus = 1;
    DESCRIBE(ClashExperienceBonusConfig, (PotionBonusTimeInMinutes, AdBonus, PotionBonus))
};
