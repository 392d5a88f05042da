#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/kinds.hpp"
#include "shell/texts/localizer.hpp"

namespace engine {
class Sprite;
}

// What the player gets for one of the store's products. The store knows its price.
struct PaymentItem {
    PaymentPackage Package = PaymentPackage::Unset;
    TextId NameID;
    engine::AssetName<engine::Sprite> Picture;
    int Diamonds = 0;
    int DailyBonusCards = 0;
    int PremiumDays = 0;
    bool IsPremiumForever = false;
    bool IsSoldOnce = false;

    DESCRIBE(PaymentItem,
             (Package, NameID, Picture, Diamonds, DailyBonusCards, PremiumDays, IsPremiumForever, IsSoldOnce))
};

BOOST_DEFINE_ENUM_CLASS(DailyBonusSlotType, SmallRevealed, SmallHidden, MediumRevealed, MediumHidden, Large)

// All that the shop sells, in the order of its shelves, and the days of the two kinds of daily bonus card.
class ShopCatalogue : public engine::Asset {
public:
    std::vector<PaymentItem> Items;
    std::vector<DailyBonusSlotType> MonthlyCard, BoughtCard;

    const PaymentItem& ItemOf(PaymentPackage package) const;  // throws for one that is not in it

    DESCRIBE(ShopCatalogue, (Items, MonthlyCard, BoughtCard))
};
