/*
 * Makes the components of the shop screens known to the design data and binds what they share.
 * Register lists the types by area: screen, packages, inventory, VIP and daily cards. Bind also
 * leads from a lack of diamonds to the shop.
 */
#include "setup.hpp"

#include "backend/time_sync_service.hpp"
#include "daily_cards.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/orientation.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "inventory_item.hpp"
#include "package_tabs.hpp"
#include "purchase_feedback.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/packages.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/spare_rewards.hpp"
#include "shop_screen.hpp"
#include "vip_views.hpp"

void shop::screens::Register(engine::Design& design) {
    design.Register<ShopScreen, ShopNeedView, PageFiller, DiamondStockLabel, PurchaseFeedback>();
    // PackageTile and PackageCard are missing from the list because they serve as bases here;
    // PackageCard is abstract.
    design.Register<ShopPrefabs, GiftTile, DiamondShopElement, PremiumShopElement, DailyBonusShopElement,
                    ShopPackagesTab, PremiumStateView>();
    design.Register<InventoryItem, DailyUsesText, InventoryItemPositionSetter>();
    design.Register<VIPProgressBar, VIPInfoElement, LocalizeVIPLevel, LocalizeVIPUses, VIPInfoPopup>();
    design.Register<DailyBonusRewardEntry, DailyBonusRewardsDisplay, SoldDailyRewardDisplay,
                    DailyBonusParticleAnimationPlayer, ShowOnDailyBonusRewardUnreachable, DailyBonusCardView,
                    DailyBonusCardsScreen, DailyBonusNotification>();
}

void shop::screens::Bind(engine::Container& base) {
    base.Asset<RewardTemplates>("RewardTemplates");
    base.Single<RewardLooks>();
    // The lambda keeps a reference to the container, which must therefore outlive the signal's
    // use. The navigation and the wallet are looked up only when the signal is raised, so the need
    // is worked out from the wallet of that moment.
    base.Get<NotEnoughDiamondsSignal>().Add([&base](double price) {
        base.Get<NavigationService>().OpenShopWithDiamondTab(DiamondNeed(base.Get<HardCurrencyService>(), price));
    });
}
