/*
 * Registers the component types of the troops screen with the engine's design, grouped by their
 * task: dragging, deck and slots, scrolling, the troop list, unit displays, upgrades of units, and
 * the sale of slot upgrades. It creates no components and keeps no state.
 */
#include "setup.hpp"

#include "card_wheel.hpp"
#include "engine/core/input.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/button.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "military/records/military_data.hpp"
#include "military/screen/card_view.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/decks.hpp"
#include "military/services/military_service.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"
#include "slot_upgrade_views.hpp"
#include "troop_list.hpp"
#include "unlock_overlay.hpp"
#include "upgrade_popup.hpp"
#include "upgrade_previews.hpp"

void military::troops::Register(engine::Design& design) {
    using namespace SFL::MilitaryView;
    design.Register<DragManager, MoveCard, DragCard, DropCard, DeleteCardOnDrop, DeckHint>();
    design.Register<MilitaryDeckView, CardSlot, SlotAnimation, MakeIndexedSlotBlockable, CardPositionSetter>();
    // ScrolledCards is missing here because it is abstract; CardCarousel is registered as one of
    // its concrete types.
    design.Register<MilitaryTroopScrollViewLerpSnap, MilitaryTroopScrollViewDrag, CardCarousel, CardCarouselItem>();
    // CarouselItemDivider stands among the types of the list, but CardCarousel has a template of
    // it as well.
    design.Register<MilitaryTroopScrollViewPositioner, TroopScrollViewItem, TroopScrollViewItemDrag,
                    TroopScrollViewItemHold, MakeUnitCardBlockable, UnitElementFocusSetter, CarouselItemDivider>();
    design
        .Register<UnitTypeIconDisplay, UnitTypeDisplay, UnitSummary, CardUnlockOverlayHandler, CardUnlockOverlayView>();
    design.Register<UpgradePreview, UpgradeCard, TroopScrollViewItemUpgrade, UpgradePopupViewModel, UpgradeView,
                    UnitUpgradeDisplay>();
    // The abstract SlotUpgradeView is left out too; its four subclasses are registered instead.
    design.Register<SlotPriceDisplay, UnlockDeckSlotNowPopup, UpgradeNextSlotsButton, UpgradeSlotButton,
                    UnitSlotBackgroundView, UnitSlotUpgradedBadge>();
}
