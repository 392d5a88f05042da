/*
 * Finds the item of a payment package by a linear search, so the first match wins.
 */
#include "catalogue.hpp"

const PaymentItem& ShopCatalogue::ItemOf(PaymentPackage package) const {
    const auto item = std::ranges::find(Items, package, &PaymentItem::Package);
    if (item == Items.end())
        throw std::invalid_argument("the ShopCatalogue lacks the package " + engine::NameOf(package));
    return *item;
}
