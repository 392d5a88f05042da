/*
 * Registers the components of the military screen with the engine's design in a single call. The
 * types come from several headers, which must be included in full here, as the templates are
 * instantiated with them.
 */
#include "setup.hpp"

#include "badges.hpp"
#include "card_view.hpp"
#include "displays.hpp"
#include "economy/towns.hpp"
#include "engine/design/register.hpp"
#include "foundation/messaging_service.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "military/services/upgrade_manager.hpp"
#include "military_screen.hpp"
#include "profile/alias.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/views.hpp"
#include "shop/inventory.hpp"

// StockDisplay is not in the lists: its amount() is pure virtual, so objects exist only of its
// subclasses.
void military::screen::Register(engine::Design& design) {
    design.Register<MilitaryScreen, MilitaryButton, MilitaryBackButton, MilitaryViewManager,
                    MilitaryViewContentAdjuster, PlaySoundFromDatabase, MilitaryCardView, MilitaryOverview>();
    design.Register<GlobalMoneyAmountDisplay, BattleExperienceAmountDisplay, KeyAmountDisplay, FightPrizeDisplay>();
    design.Register<MilitaryNotification, MilitaryInventoryNotification, MilitaryTroopNotification>();
}
