#pragma once
#include "reward_config.hpp"

// A possible content of a chest.
struct ClashChestRewardConfig {
    RewardConfig reward;
    int frequency = 10;  // its weight in the draw
    bool isExciting = false;
    DESCRIBE(ClashChestRewardConfig, (reward, frequency, isExciting))
};
