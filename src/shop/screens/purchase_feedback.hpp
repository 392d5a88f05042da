#pragma once
#include "shop/reward_views/reward_particles.hpp"
#include "shop/shop.hpp"

class BackActionService;
class CommonPopups;
class ViewService;

// Tells the player how a purchase has ended, on whatever screen they are. While the store asks the player to pay, the
// game ignores the back key.
class PurchaseFeedback : public RewardParticleAnimationPlayer {
public:
    void Construct(Shop& shop, const ShopCatalogue& catalogue, const PackageService& packages, CommonPopups& popups,
                   const ViewService& views, BackActionService& backActions);

private:
    RewardConfig getRewardConfig() const override { return _goods; }
    void onBusyChange();
    void holdBackKey();
    void onPurchaseEnded(PaymentPackage package, PurchaseResult result);
    void celebrate(const PaymentItem& item);

    engine::Event<> OnGranted;
    engine::Ref<UIParticleSpawner> _cardIcons;
    Shop* _shop = nullptr;
    const ShopCatalogue* _catalogue = nullptr;
    const PackageService* _packages = nullptr;
    CommonPopups* _popups = nullptr;
    const ViewService* _views = nullptr;
    BackActionService* _backActions = nullptr;
    // The diamonds in each package as they were before the purchase. Buying premium for ever changes them.
    std::map<PaymentPackage, double> _diamondsOf;
    RewardConfig _goods;
    engine::Subscription _back;
    DESCRIBE(PurchaseFeedback, (OnGranted, _cardIcons), RewardParticleAnimationPlayer)
};
