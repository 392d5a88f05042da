/*
 * Keeps the cards of a shop page in step with what is on sale, and shows the remaining premium
 * time. The page is rebuilt from its shelves at the start, when products load and when a purchase
 * ends. A shelf keeps its card between these calls and only has it filled again, so fill must work
 * on new and old cards alike.
 */
#include "package_tabs.hpp"

#include "shop/membership.hpp"

void ShopPackagesTab::Construct(Shop& shop, const VIPService& vip) {
    _shop = &shop;
    _vip = &vip;
}

void ShopPackagesTab::OnStart() {
    Keep(_shop->OnProductsLoaded.Subscribe({this, &ShopPackagesTab::show}));
    Keep(_shop->OnPurchaseEnded.Subscribe({this, &ShopPackagesTab::show}));
    show();
}

void ShopPackagesTab::show() {
    for (int index = 0; index < std::ssize(_shelves); ++index) {
        Shelf& shelf = _shelves[index];
        if (_shop->IsOnSale(shelf.Package)) fill(shelf, index);
        else if (shelf.Element) shelf.Element->Owner().Destroy();
    }
    // Shelves can share a hook. This runs after all shelves are handled, so that a shelf without a
    // card does not switch off a hook that holds another's card.
    for (const Shelf& shelf : _shelves) {
        const auto isOnItsHook = [&](const Shelf& other) { return other.Element && other.Hook == shelf.Hook; };
        shelf.Hook->SetActive(std::ranges::any_of(_shelves, isOnItsHook));
    }
    _whileEmpty->SetActive(std::ranges::none_of(_shelves, [](const Shelf& shelf) { return bool(shelf.Element); }));
}

void ShopPackagesTab::fill(Shelf& shelf, int index) {
    if (!shelf.Element)
        shelf.Element = &shelf.Card.value_or(_prefabs->GetShopElementByPackage(shelf.Package)).Create(*shelf.Hook);
    const ProductInfo& product = *_shop->ProductOf(shelf.Package);
    // The sum is made as a double and capped, because converting a double beyond the range of int
    // is undefined. 2147483000 + 1000 points become 2147483647.
    const double points = std::min<double>(double(*_vip->Points) + product.vipValue, std::numeric_limits<int>::max());
    ShopElement& card = *shelf.Element;
    card.SetIndex(index);
    card.Owner().Name = engine::NameOf(shelf.Package);
    card.SetFront(*_shop, product, shelf.IsBestOffer);
    card.SetBack(card.getInfoText(product, _vip->GetLevelForPoints(int(points))));
}

void PremiumStateView::Construct(const PremiumTimeService& premium, const TimeFormattingService& times) {
    _premium = &premium;
    _times = &times;
}

void PremiumStateView::OnFrame(float) {
    _row->SetActive(_premium->IsBonusActive());
    if (_premium->IsForever()) _timeText->Show({"shop.package.forever"});
    else _timeText->Show({'=' + _times->FormatTime(float(std::ceil(_premium->BonusDuration())))});
}
