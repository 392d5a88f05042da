/*
 * Follows a purchase from its start to its result. When the shop becomes busy, the diamonds of
 * each package are noted; when the purchase ends, the player gets a popup or, inside the shop,
 * flying icons made from those notes. The notes must be taken first, because the purchase itself
 * can change what a package is worth.
 */
#include "purchase_feedback.hpp"

#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "shop/packages.hpp"

void PurchaseFeedback::Construct(Shop& shop, const ShopCatalogue& catalogue, const PackageService& packages,
                                 CommonPopups& popups, const ViewService& views, BackActionService& backActions) {
    _shop = &shop;
    _catalogue = &catalogue;
    _packages = &packages;
    _popups = &popups;
    _views = &views;
    _backActions = &backActions;
    Keep(shop.IsBusy.Watch({this, &PurchaseFeedback::onBusyChange}));
    Keep(shop.IsStoreOpen.Subscribe({this, &PurchaseFeedback::holdBackKey}));
    Keep(shop.OnPurchaseEnded.Subscribe({this, &PurchaseFeedback::onPurchaseEnded}));
}

void PurchaseFeedback::onBusyChange() {
    // The end of the busy state must not refresh the notes, or celebrate could read values from
    // after the purchase.
    if (!_shop->IsBusy) return;
    for (const PaymentItem& item : _catalogue->Items) _diamondsOf[item.Package] = _packages->DiamondsOf(item.Package);
}

// While the store asks the player to pay, the back key must not close the shop behind it.
void PurchaseFeedback::holdBackKey() {
    // The empty handler takes the key press and does nothing with it. The hold lasts until the
    // subscription is ended.
    if (_shop->IsStoreOpen) _back = _backActions->HoldInFront([] {});
    else _back.End();
}

void PurchaseFeedback::onPurchaseEnded(PaymentPackage package, PurchaseResult result) {
    const PaymentItem& item = _catalogue->ItemOf(package);
    switch (result) {
        case PurchaseResult::Granted:
            celebrate(item);
            break;
        case PurchaseResult::Failed:
            _popups->ShowInfoText(item.NameID, {"shop.purchase.failed"}, {"icons/bag"});
            break;
        case PurchaseResult::Unconfirmed:
            _popups->ShowInfoText(item.NameID, {"shop.purchase.unconfirmed"}, {"icons/clock"});
            break;
        case PurchaseResult::Cancelled:
            break;
    }
}

void PurchaseFeedback::celebrate(const PaymentItem& item) {
    // Raised before the early return, so listeners hear of granted purchases outside the shop as
    // well.
    OnGranted();
    // Outside the shop, flying icons alone would not explain what the player has received.
    if (!_views->IsStackRegistered(ViewStackType::ShopTabStack)) {
        _popups->ShowInfoText(item.NameID, {"shop.purchase.arrived"}, item.Picture);
        return;
    }
    const double diamonds = _diamondsOf[item.Package];
    // More diamonds than the catalogue lists mean that they replaced the premium time. If the
    // catalogue says 0 and the note says 500, only diamonds fly; if both say 0, the premium icon
    // does.
    const bool isPremium = (item.PremiumDays > 0 || item.IsPremiumForever) && diamonds == item.Diamonds;
    _goods.rewards = {{RewardType::Diamonds, diamonds}, {RewardType::PremiumTime, isPremium ? 1 : 0}};
    // The effects take their rewards from getRewardConfig, which returns _goods, so it must be
    // filled by now.
    playParticleEffects();
    if (item.DailyBonusCards > 0) _cardIcons->SpawnParticles(item.DailyBonusCards);
}
