#pragma once
// The pictures and the names of rewards.
#include <vector>

#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/kinds.hpp"

namespace engine {
class Sprite;
}

struct RewardTemplate {
    RewardType Type = RewardType::Unset;
    engine::AssetName<engine::Sprite> RewardImage;       // a vector picture, sharp in every size
    engine::Ref<const engine::Asset> ParticleAnimation;  // a UIParticleAnimationTemplate, a type that only views know

    DESCRIBE(RewardTemplate, (Type, RewardImage, ParticleAnimation))
};

// The type of the asset "RewardTemplates".
class RewardTemplates : public engine::Asset {
public:
    const RewardTemplate* GetTemplateOf(RewardType kind) const;

private:
    std::vector<RewardTemplate> _templates;
    DESCRIBE(RewardTemplates, (_templates))
};

// The ids of texts in which {0} is the amount. They throw for a reward that has no such text.
namespace RewardsToLocalizationID {
bool HasID(RewardType kind);
bool HasID(const std::string& image);
const std::string& RewardTypeToID(RewardType kind);
const std::string& ProfileImageIDToID(const std::string& image);
}
