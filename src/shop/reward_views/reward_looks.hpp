#pragma once
#include "foundation/portraits.hpp"
#include "shop/reward_templates.hpp"

// Provides the pictures and the flying icons of all rewards.
class RewardLooks {
public:
    RewardLooks(const RewardTemplates& templates, const PortraitDatabase& portraits)
        : _templates(templates), _portraits(portraits) {}

    const RewardTemplates& Templates() const { return _templates; }
    const PortraitDatabase& Portraits() const { return _portraits; }

private:
    const RewardTemplates& _templates;
    const PortraitDatabase& _portraits;
};
