/*
 * Fills the fronts and composes the back texts of the package cards. SetFront stores the shop and
 * the product and then calls onSetFront, in which each class lets its base fill the common parts
 * before adding its own. The back works the other way: the creator asks getInfoText for a text and
 * hands it to SetBack. For packages on sale that text joins the contents, which each kind of card
 * supplies, with the VIP points.
 */
#include "shop_elements.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/config/shop_sections.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/texts/wording.hpp"
#include "shop/packages.hpp"
#include "shop/reward_views/reward_looks.hpp"

void ShopElement::SetFront(Shop& shop, const ProductInfo& productInfo, bool isBestOffer) {
    // The shop and the product are stored before the event and onSetFront, since the overrides
    // read them through GetShop() and Product(). A card can be filled more than once.
    _shop = &shop;
    _productInfo = productInfo;
    OnProductInfoChange();
    onSetFront(isBestOffer);
}

const engine::Template<ShopElement>& ShopPrefabs::GetShopElementByPackage(PaymentPackage package) const {
    // There is no default case. Unset and numbers outside the enumeration end at the exception
    // below, and so does a new package until it gets a case here.
    switch (package) {
        using enum PaymentPackage;
        case DiamondTiny:
        case DiamondSmall:
        case DiamondMedium:
        case DiamondLarge:
        case DiamondGigantic:
        case DiamondStarter:
            return _diamondCard;
        case DailyBonusCardsSmall:
        case DailyBonusCardsMedium:
        case DailyBonusCardsLarge:
            return _dailyBonusCard;
        case PremiumSmall:
        case PremiumMedium:
        case PremiumForever:
            return _premiumCard;
        case Unset:
            break;
    }
    const std::string name = engine::NameOf(package);
    // A value without a name is reported by its number.
    throw std::invalid_argument(Format("The PaymentPackage {0} is not handled by {1}",
                                       name.empty() ? ToText(int(package)) : name, "GetShopElementByPackage"));
}

std::string PackageTile::getInfoText(const ProductInfo& productInfo, int vipLevelReached) const {
    // Level 0 selects the text that speaks of points alone. Both texts get the same two
    // parameters.
    const std::string text = _localizer->Localize(vipLevelReached > 0 ? "shop.info.vip" : "shop.info.vipPoints");
    return Format(text, productInfo.vipValue, vipLevelReached);
}

void PackageTile::onSetFront(bool) {
    _nameText->Show(Product().Item.NameID);
    _picture->Sprite = Product().Item.Picture;
}

void PackageTile::turn(bool isFrontUp) {
    _front->SetActive(isFrontUp);
    _back->SetActive(!isFrontUp);
}

void PackageTile::SwapSides() { turn(!_front->IsSwitchedOn()); }

void GiftTile::onSetFront(bool isBestOffer) {
    PackageTile::onSetFront(isBestOffer);
    turn(true);  // the tile may have shown another package before
    const PaymentItem& item = Product().Item;
    // The first match wins. A package that yields diamonds is named by them whatever else it
    // contains, so premium time that is replaced by diamonds is not promised here. Daily cards are
    // what remains when nothing else fits.
    if (const double diamonds = _packages->DiamondsOf(item.Package); diamonds > 0)
        _nameText->Show(Counted("reward.named.Diamonds", diamonds), AmountText(diamonds));
    else if (item.IsPremiumForever) _nameText->Show({"shop.gift.forever"});
    else if (item.PremiumDays > 0) _nameText->Show({"shop.gift.premium"}, item.PremiumDays);
    else _nameText->Show(Counted("shop.gift.cards", item.DailyBonusCards), item.DailyBonusCards);
}

std::string PackageCard::getInfoText(const ProductInfo& productInfo, int vipLevelReached) const {
    return contentsText(productInfo.Item) + ' ' + PackageTile::getInfoText(productInfo, vipLevelReached);
}

void PackageCard::onSetFront(bool isBestOffer) {
    PackageTile::onSetFront(isBestOffer);
    _golden->SetActive(isBestOffer);
    _vipText->SetText(Format("+{0}", Product().vipValue));
    _priceText->SetText(Product().Product.PriceText);
    const auto fanSize = _fanSizes.find(Product().Item.Package);
    // A package that has no entry shows no additional pictures. With a size of 2 and four nodes,
    // nodes 0 and 1 are on, and 2 and 3 are off; a size above the number of nodes turns on all of
    // them.
    for (int i = 0; i < std::ssize(_fan); ++i) _fan[i]->SetActive(fanSize != _fanSizes.end() && i < fanSize->second);
    // The shop is unknown until SetFront, so the watch starts here and not in Construct. Assigning
    // to _busy replaces the watch of an earlier filling.
    _busy = GetShop()->IsBusy.Watch({this, &PackageCard::showBusy});
}

void PackageCard::buy() {
    // The shop is null until SetFront. A tap before that, or one that the shop does not accept,
    // makes the button refuse.
    if (!GetShop() || !GetShop()->Buy(Product().Item.Package)) _buyButton->Refuse();
}

void PackageCard::showBusy() { _buyButton->SetInteractable(!GetShop()->IsBusy); }

void DiamondShopElement::onSetFront(bool isBestOffer) {
    PackageCard::onSetFront(isBestOffer);
    _diamondsText->SetText(AmountText(Product().Item.Diamonds));
}

std::string DiamondShopElement::contentsText(const PaymentItem& item) const {
    return Format(_localizer->Localize(item.IsSoldOnce ? "shop.info.starter" : "shop.info.diamonds"), item.Diamonds);
}

void PremiumShopElement::onSetFront(bool isBestOffer) {
    PackageCard::onSetFront(isBestOffer);
    const PaymentItem& item = Product().Item;
    const double diamonds = _packages->DiamondsOf(item.Package);
    // More diamonds than the catalogue lists mean that the player gets them instead of premium
    // time. With 0 in the catalogue and 500 from the service, the card offers 500 diamonds.
    if (diamonds > item.Diamonds) _descriptionText->Show({"shop.premium.instead"}, diamonds);
    else _descriptionText->Show({"shop.premium.effect"});
}

std::string PremiumShopElement::contentsText(const PaymentItem& item) const {
    const double diamonds = _packages->DiamondsOf(item.Package);
    // This is the comparison made for the front, and the two must agree, or the sides of the card
    // would promise different things.
    if (diamonds > item.Diamonds) return Format(_localizer->Localize("shop.info.instead"), diamonds);
    return Format(_localizer->Localize(item.IsPremiumForever ? "shop.info.forever" : "shop.info.premium"),
                  item.PremiumDays);
}

void DailyBonusShopElement::Construct(const ShopCatalogue& catalogue, const ConfigService& config,
                                      const RewardLooks& looks) {
    _rewardsPerCard = catalogue.BoughtCard.size();
    _config = &config;
    _looks = &looks;
}

void DailyBonusShopElement::OnStart() {
    // The set merges the four tables, so a kind of reward that occurs in several of them gets one
    // icon. The icons follow the order of the RewardType values.
    std::set<RewardType> kinds;
    for (const DailyRewards* table :
         {&_config->DailyBonusSmallRevealedRewards(), &_config->DailyBonusMediumRevealedRewards(),
          &_config->DailyBonusMediumHiddenRewards(), &_config->DailyBonusLargeRewards()})
        for (const DailyRewardConfig& entry : *table)
            for (const auto& [kind, amount] : entry.reward.rewards)
                if (amount > 0) kinds.insert(kind);

    for (const RewardType kind : kinds)
        if (const RewardTemplate* look = _looks->Templates().GetTemplateOf(kind))
            _rewardIcon.Create(*_rewardsHook).Sprite = look->RewardImage;
}

void DailyBonusShopElement::onSetFront(bool isBestOffer) {
    PackageCard::onSetFront(isBestOffer);
    const int cards = Product().Item.DailyBonusCards;
    _countText->SetText(Format("x{0}", cards));
    // With 30 rewards on a card, a package of 3 cards announces 90 rewards and 3 cards.
    _descriptionText->SetParameters(cards * _rewardsPerCard, cards);
}

std::string DailyBonusShopElement::contentsText(const PaymentItem&) const {
    // The life of a card is configured in seconds and told in days. The text describes a single
    // card, so the package plays no part in it.
    const int days = TimeFormattingService::ToDays(_config->DailyBonusCardLifePeriodInSeconds());
    return Format(_localizer->Localize("shop.info.cards"), _rewardsPerCard, days);
}
