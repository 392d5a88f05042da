#include "shop.hpp"

#include <ranges>

#include "backend/save/data_save_handler.hpp"
#include "economy/kingdom_data.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/reward_config.hpp"
#include "packages.hpp"
#include "payment_module.hpp"

using namespace engine;

Shop::Shop(const ShopCatalogue& catalogue, PurchasesData& purchases, PackageService& packages, Store& store,
           PaymentModule& payment, ModuleManager& modules, DataSaveHandler& saves, AsyncProcessor& processor)
    : _catalogue(catalogue),
      _purchases(purchases),
      _packages(packages),
      _store(store),
      _payment(payment),
      _modules(modules),
      _saves(saves),
      _processor(processor) {}

void Shop::Initialize() {
    _modules.RegisterModule(_payment);
    std::vector<std::string> ids;
    for (const PaymentItem& item : _catalogue.Items) ids.push_back(ProductIdOf(item.Package));
    _store.Connect(ids, {this, &Shop::onConnected});
}

void Shop::Dispose() { _modules.UnregisterModule<PaymentModule>(); }

void Shop::onConnected(const std::vector<StoreProduct>& sold) {
    for (const StoreProduct& product : sold)
        for (const PaymentItem& item : _catalogue.Items)
            if (ProductIdOf(item.Package) == product.Id)
                _products.push_back({item, product, _packages.VIPValueOf(item.Package)});
    OnProductsLoaded();

    for (const StorePurchase& purchase : _store.Unfinished()) {
        const auto product = std::ranges::find(_products, purchase.ProductId, &ProductInfo::ID);
        if (_purchases.Granted.contains(purchase.TransactionId)) finishOnceSaved(purchase.TransactionId);
        else if (product != _products.end()) confirm(*product, purchase);
        else LogWarning("the purchase of " + purchase.ProductId + " waits for a shop that knows it");
    }
}

const ProductInfo* Shop::ProductOf(PaymentPackage package) const {
    const auto found = std::ranges::find(_products, ProductIdOf(package), &ProductInfo::ID);
    return found == _products.end() ? nullptr : &*found;
}

bool Shop::IsOnSale(PaymentPackage package) const {
    const ProductInfo* const product = ProductOf(package);
    if (!product) return false;
    return !product->Item.IsSoldOnce || std::ranges::count(_purchases.Granted | std::views::values, package) == 0;
}

bool Shop::Buy(PaymentPackage package) {
    if (IsBusy || !IsOnSale(package)) return false;
    const ProductInfo& product = *ProductOf(package);
    // If the player has paid for this product before but got nothing, that purchase is completed, and not paid again.
    for (const StorePurchase& paid : _store.Unfinished()) {
        if (paid.ProductId != product.ID() || _purchases.Granted.contains(paid.TransactionId)) continue;
        confirm(product, paid);
        return true;
    }
    _atTheStore = package;
    IsStoreOpen = true;
    _store.Buy(product.ID(), {this, &Shop::onStoreAnswer});
    countUnderway(1);
    return true;
}

void Shop::onStoreAnswer(StoreResult result, const StorePurchase& purchase) {
    IsStoreOpen = false;
    switch (result) {
        case StoreResult::Cancelled:
            return end(_atTheStore, PurchaseResult::Cancelled);
        case StoreResult::Failed:
            return end(_atTheStore, PurchaseResult::Failed);
        case StoreResult::Unanswered:
            return end(_atTheStore, PurchaseResult::Unconfirmed);
        case StoreResult::Paid:
            confirm(*ProductOf(_atTheStore), purchase);
            return countUnderway(-1);
    }
}

void Shop::confirm(const ProductInfo& product, const StorePurchase& purchase) {
    countUnderway(1);
    // It may use `this`: the payment module is destroyed together with the shop, and its routine with it.
    const auto onAnswer = [=, this](bool isConfirmed) {
        const bool isGranted = isConfirmed && grant(product, purchase);
        end(product.Item.Package, isGranted ? PurchaseResult::Granted : PurchaseResult::Unconfirmed);
    };
    _processor.Start(_payment.Confirm(purchase, product.Product, onAnswer));
}

bool Shop::grant(const ProductInfo& product, const StorePurchase& purchase) {
    if (!_purchases.Granted.contains(purchase.TransactionId)) {
        if (!Guard(typeid(*this), [&] { _packages.Grant(product.Item.Package); })) return false;
        _purchases.Granted[purchase.TransactionId] = product.Item.Package;
        OnPayment(product, purchase);
    }
    finishOnceSaved(purchase.TransactionId);
    return true;
}

void Shop::finishOnceSaved(const std::string& transactionId) {
    if (const auto saving = _saves.Save(DataSaveHandler::Shown::No))
        saving->Then([&store = _store, transactionId](const SaveGameResponse&) { store.Finish(transactionId); });
}

void Shop::countUnderway(int change) {
    _underway += change;
    IsBusy = _underway > 0;
}

void Shop::end(PaymentPackage package, PurchaseResult result) {
    countUnderway(-1);
    OnPurchaseEnded(package, result);
}
