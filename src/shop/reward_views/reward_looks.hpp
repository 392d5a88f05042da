#pragma once
#include "foundation/portraits.hpp"
#include "shop/reward_templates.hpp"

// Holds the pictures and the flying icons of all rewards for the views.
class RewardLooks {
public:
    explicit RewardLooks(const engine::Design& design) : _assets(design.CopyAssets({templatesName, portraitsName})) {}

    const RewardTemplates& Templates() const {
        return dynamic_cast<const RewardTemplates&>(*_assets.at(templatesName));
    }
    const PortraitDatabase& Portraits() const {
        return dynamic_cast<const PortraitDatabase&>(*_assets.at(portraitsName));
    }

private:
    static constexpr auto templatesName = "RewardTemplates";
    static constexpr auto portraitsName = "Portraits";
    engine::Assets _assets;
};
