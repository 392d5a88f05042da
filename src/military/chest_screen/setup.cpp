/*
 * Registers the component classes of the chest tab, of its popups and of the opening of a chest
 * with the design.
 */
#include "setup.hpp"

#include "backend/time_sync_service.hpp"
#include "chest_opening.hpp"
#include "chest_popups.hpp"
#include "economy/timed_bonus.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "inventory_view.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/fight_reward_database.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/reward_views/reward_looks.hpp"

void military::chest_screen::Register(engine::Design& design) {
    using namespace SFL::Inventory;
    // InventoryItemPart is abstract, so it is not in the list; the four classes derived from it
    // are, next to the views of the tab, the slot and the tile.
    design.Register<InventoryView, InventoryItemSlotView, InventorySlotPositionSetter, InventorySlotLockedView,
                    InventoryItemView, InventoryItemButton, InventoryItemLockView, InventoryItemTextView,
                    InventoryOpenChestNowText>();
    design.Register<OpenChestNowPopup, OpenChestNowKeyButton, OpenChestNowDiamondButton, UnlockSlotNowPopup>();
    design.Register<ChestOpeningControl, ChestOpeningAnimation, RewardCardViewControl, TapChestText>();
}
