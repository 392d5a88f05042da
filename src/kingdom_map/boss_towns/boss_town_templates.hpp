#pragma once
#include "economy/templates.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/sprites.hpp"
#include "shell/texts/localizer.hpp"

class BossTownRewardsPopup;
class GameNotification;
class OneTimeUIAnimation;

// The texts, pictures and templates of one boss town.
struct BossTownTemplate {
    BossTownType Type = BossTownType::Unset;
    TextId NameLocalisationKey;
    TextId ResetTimePushNotificationLocalisationKey;  // push notification before the session ends
    TextId ResetedPushNotificationLocalisationKey;    // push notification after the session has ended
    TextId AddBossTownTimePopupDescriptionLocalisationKey;
    engine::SpriteName AdditionalBossTownTimeAdvisor;
    engine::Template<BossTownRewardsPopup> BossTownRewardsPopupPrefab;
    engine::Template<GameNotification> BossTownNotificationPrefab;
    // Unused: which boss town unlocks a region is set in the region's template.
    RegionName RegionTypeToUnlock = RegionName::Undefinied;
    engine::Template<OneTimeUIAnimation> TownResetAnimation;

    DESCRIBE(BossTownTemplate, (Type, NameLocalisationKey, ResetTimePushNotificationLocalisationKey,
                                ResetedPushNotificationLocalisationKey, AddBossTownTimePopupDescriptionLocalisationKey,
                                AdditionalBossTownTimeAdvisor, BossTownRewardsPopupPrefab, BossTownNotificationPrefab,
                                RegionTypeToUnlock, TownResetAnimation))
};

// The templates of all boss towns.
class BossTownTemplates : public engine::Asset {
public:
    const BossTownTemplate& GetTemplateOf(BossTownType type) const {
        for (const BossTownTemplate& each : Templates)
            if (each.Type == type) return each;
        throw std::out_of_range("There is no template for the boss town " + engine::NameOf(type));
    }

    std::vector<BossTownTemplate> Templates;
    DESCRIBE(BossTownTemplates, (Templates))
};
