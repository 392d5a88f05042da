#pragma once
#include "shop_elements.hpp"

class PremiumTimeService;
class VIPService;

// A page of the shop with a card for each of its packages that is on sale.
class ShopPackagesTab : public engine::Component {
public:
    struct Shelf {
        PaymentPackage Package = PaymentPackage::Unset;
        engine::Ref<engine::Node> Hook;
        bool IsBestOffer = false;
        std::optional<engine::Template<ShopElement>> Card;  // replaces the usual card of this kind of package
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

// Shows a row with the remaining premium time, if there is any.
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
