#pragma once
// How rewards look and what they are called.
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/kinds.hpp"

namespace engine {
class Sprite;
}

struct RewardTemplate {
    RewardType Type = RewardType::Unset;
    engine::AssetName<engine::Sprite> RewardImage;       // a drawing, good in every size
    engine::Ref<const engine::Asset> ParticleAnimation;  // a UIParticleAnimationTemplate, which only views know

    DESCRIBE(RewardTemplate, (Type, RewardImage, ParticleAnimation))
};

// The asset "RewardTemplates".
class RewardTemplates : public engine::Asset {
public:
    const RewardTemplate* GetTemplateOf(RewardType kind) const;

private:
    std::vector<RewardTemplate> _templates;
    DESCRIBE(RewardTemplates, (_templates))
};

// The ids of texts that take the amount as {0}. Asking for one that a reward lacks throws.
namespace RewardsToLocalizationID {
bool HasID(RewardType kind);
bool HasID(const std::string& image);
const std::string& RewardTypeToID(RewardType kind);
const std::string& ProfileImageIDToID(const std::string& image);
}
