#pragma once
#include "foundation/ordered_map.hpp"
#include "kinds.hpp"

// What the player receives, granted in this order. A new RewardConfig grants nothing: amounts of 0, Unset and "" are
// skipped. Gold is counted in seconds of production, PremiumTime in seconds.
struct RewardConfig {
    using Amounts = OrderedMap<RewardType, double>;
    static Amounts Nothing();

    Amounts rewards = Nothing();
    std::vector<PaymentPackage> packageRewards = {PaymentPackage::Unset};
    std::vector<std::string> profileImageRewards = {""};
    DESCRIBE(RewardConfig, (rewards, packageRewards, profileImageRewards))
};

std::string ProductIdOf(PaymentPackage package);  // the id in the store; empty for Unset
