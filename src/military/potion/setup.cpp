#include "setup.hpp"

#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/services/slot_upgrades.hpp"
#include "military/services/upgrade_manager.hpp"
#include "potion_views.hpp"
#include "shell/texts/wording.hpp"
#include "shop/inventory.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/views.hpp"

void military::potion::Register(engine::Design& design) {
    using namespace SFL::ExperienceBonus;
    design.Register<PotionExperienceUsePopup, ShopPotion, ExperienceBonusExpiredChecker, ExperienceBonusNotification>();
}
