#include "setup.hpp"

#include "backend/time_sync_service.hpp"
#include "boss_town_notifications.hpp"
#include "boss_town_reminders.hpp"
#include "boss_town_reset.hpp"
#include "boss_town_rewards.hpp"
#include "boss_town_service.hpp"
#include "boss_town_templates.hpp"
#include "boss_town_time.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/orientation.hpp"
#include "engine/ui/scroll_view.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/rewards.hpp"
#include "shop/spare_rewards.hpp"
#include "toolkit/effects/scene_effects.hpp"

void kingdom_map::boss_towns::Register(engine::Design& design) {
    design.Register<BossTownTemplates, BossTownNextRegionUnlockedCondition>();
    design.Register<BossTownsStarter, BossTownsReseter, BossTownsCurrentLevelSetter, BossTownsHighestLevelSetter,
                    BossTownRewardChecker, BossTownReminders>();
    design.Register<BossTownRegionViewReseter, BossTownTownViewReseter, GrasBossTownWorldResetEffect>();
    design.Register<BossTownCurrentLevel, BossTownMaxLevel, BossTownRewardBadge, LocalizeBossTownName,
                    LocalizeAdditionalBossTownTime, BossTownTimer, BossTownTimeProgressBar, ShowOnNextRegionUnlocked>();
    design.Register<BossTownRewardsPopup, BossTownRewardEntriesList, BossTownDefaultRewardEntry,
                    BossTownInfiniteRewardEntry, BossTownUnlockRegionRewardEntry, BossTownRewardLevelToReach,
                    BossTownRewardViewDisplayer, BossTownRewardEntryRewardsDisplay,
                    BossTownRewardEntryParticleAnimationPlayer, BossTownPaidNotice, BossTownPaidRewardsDisplay>();
    design.Register<BossTownNotificationCreator, BossTownRewardNotificationCreator, BossTownNotification,
                    BossTownRewardNotification, AddBossTownTimeButton, AddBossTownTimePopup>();
}

void kingdom_map::boss_towns::Bind(engine::Container& base) {
    base.Asset<BossTownTemplates>("BossTownTemplates");
    BindAll<BossTownDataRepository, BossTownCheats, BossTownService>(base);
}
