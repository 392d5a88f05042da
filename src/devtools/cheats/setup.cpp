/*
 * Switches the cheats on in two separate steps. Register makes the components of the cheat menu
 * known to the design, and Bind loosens some game rules and then binds the shared list, its key
 * handler and the services that fill it.
 */
#include "setup.hpp"

#include "backend/time_sync_service.hpp"
#include "boss_town_cheats.hpp"
#include "cheat_controls.hpp"
#include "cheat_service.hpp"
#include "chest_cheats.hpp"
#include "economy/blueprints.hpp"
#include "economy/managers.hpp"
#include "economy/time_warps.hpp"
#include "economy/wallets.hpp"
#include "engine/core/scenes.hpp"
#include "engine/core/world.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "fight_cheats.hpp"
#include "foundation/config/config_service.hpp"
#include "kingdom_map/boss_towns/boss_town_service.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/payment_module.hpp"
#include "shop/rewards.hpp"
#include "shop_cheats.hpp"

static void relaxRules(engine::Container& base) {
    // The bonus lasts 45 seconds, which is 0.0125 hours. The decimal point matters, because 45 /
    // 3600 in integers would be 0.
    base.Get<ManagerCheats>() = {.WorkInBossTowns = true, .BonusHours = 45.0 / 3600};
    // A day takes 3 seconds here, so the 300 seconds of a card cover 100 such days.
    base.Get<DailyBonusCheats>() = {.DaySeconds = 3, .CardLifeSeconds = 300};
    base.Get<BossTownCheats>().SessionSeconds = 180;
    base.Get<PaymentModule>().IsTestMode = true;
}

void devtools::cheats::Register(engine::Design& design) { design.Register<SideMainMenuCheatHandler, CheatPanel>(); }

void devtools::cheats::Bind(engine::Container& base) {
    relaxRules(base);
    // One list is shared by all: the services add to it, and the handler keeps a reference, so it
    // also sees entries that come later.
    base.Single<CheatList>();
    base.Single<CheatHandler>();

    // The order of these services is also the order of their buttons.
    base.Single<CheatService>();
    base.Single<ShopCheatService>();
    base.Single<BossTownCheatService>();
    base.Single<ChestCheatService>();
    base.Single<FightCheatService>();
}
