#pragma once
#include "shop_elements.hpp"

class PremiumTimeService;
class VIPService;

// A page of the shop: a card for each of its packages, for as long as the store sells it.
class ShopPackagesTab : public engine::Component {
public:
    struct Shelf {
        PaymentPackage Package = PaymentPackage::Unset;
        engine::Ref<engine::Node> Hook;
        bool IsBestOffer = false;
        std::optional<engine::Template<ShopElement>> Card;  // in place of the usual one of its kind
        engine::Ref<ShopElement> Element;
        DESCRIBE(Shelf, (Package, Hook, IsBestOffer, Card))
    };
    void Construct(Shop& shop, const VIPService& vip);

private:
    void OnStart() override;
    void show();
    void fill(Shelf& shelf, int index);

    engine::Ref<const ShopPrefabs> _prefabs;
    std::vector<Shelf> _shelves;
    engine::Ref<engine::Node> _whileEmpty;
    Shop* _shop = nullptr;
    const VIPService* _vip = nullptr;
    DESCRIBE(ShopPackagesTab, (_prefabs, _shelves, _whileEmpty))
};

// Shows a row with the premium time that is left, while there is any.
class PremiumStateView : public engine::Component {
public:
    void Construct(const PremiumTimeService& premium, const TimeFormattingService& times);

private:
    void OnFrame(float) override;

    engine::Ref<engine::Node> _row;
    engine::Ref<Localize> _timeText;
    const PremiumTimeService* _premium = nullptr;
    const TimeFormattingService* _times = nullptr;
    DESCRIBE(PremiumStateView, (_row, _timeText))
};
