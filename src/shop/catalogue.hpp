#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/kinds.hpp"
#include "shell/texts/localizer.hpp"

namespace engine {
class Sprite;
}

// What the player gets for one of the store's products. Its price is known only to the store.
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

// All packages of the shop in their order on the screen, and the slots of the two kinds of daily bonus card.
class ShopCatalogue : public engine::Asset {
public:
    std::vector<PaymentItem> Items;
    std::vector<DailyBonusSlotType> MonthlyCard, BoughtCard;

    const PaymentItem& ItemOf(PaymentPackage package) const;  // throws if the catalogue lacks the package

    DESCRIBE(ShopCatalogue, (Items, MonthlyCard, BoughtCard))
};
