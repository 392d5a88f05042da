#include "shop.hpp"

#include <ranges>

#include "backend/accounts/backend_user.hpp"
#include "backend/save/data_save_handler.hpp"
#include "economy/kingdom_data.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/reward_config.hpp"
#include "packages.hpp"
#include "payment_module.hpp"

using namespace engine;

Shop::Shop(const ShopCatalogue& catalogue, PurchasesData& purchases, PackageService& packages, Store& store,
           PaymentModule& payment, ModuleManager& modules, DataSaveHandler& saves,
           const RemoteSaveLoadService& saveGame, const BackendUser& player, AsyncProcessor& processor)
    : _catalogue(catalogue),
      _purchases(purchases),
      _packages(packages),
      _store(store),
      _payment(payment),
      _modules(modules),
      _saves(saves),
      _saveGame(saveGame),
      _player(player),
      _processor(processor),
      _savings(saves.OnWholeSave.Subscribe({this, &Shop::onSaved})) {}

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

    for (const StorePurchase& purchase : unfinished()) {
        const auto product = std::ranges::find(_products, purchase.ProductId, &ProductInfo::ID);
        if (_purchases.Granted.contains(purchase.TransactionId)) finishOnceSaved(purchase.TransactionId);
        else if (product != _products.end()) confirm(*product, purchase);
        else LogWarning("the purchase of " + purchase.ProductId + " waits for a shop that knows it");
    }
}

std::vector<StorePurchase> Shop::unfinished() const {
    std::vector<StorePurchase> purchases = _store.Unfinished();
    std::erase_if(purchases,
                  [this](const StorePurchase& each) { return !each.Buyer.empty() && each.Buyer != _player.UserId(); });
    return purchases;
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
    for (const StorePurchase& paid : unfinished()) {
        if (paid.ProductId != product.ID() || _purchases.Granted.contains(paid.TransactionId)) continue;
        confirm(product, paid);
        return true;
    }
    IsStoreOpen = true;
    _store.Buy(product.ID(), _player.UserId(),
               {this, [this, product](StoreResult result, const StorePurchase& purchase) {
                    onStoreAnswer(product, result, purchase);
                }});
    countUnderway(1);
    return true;
}

void Shop::onStoreAnswer(const ProductInfo& product, StoreResult result, const StorePurchase& purchase) {
    IsStoreOpen = false;
    switch (result) {
        case StoreResult::Cancelled:
            return end(product.Item.Package, PurchaseResult::Cancelled);
        case StoreResult::Failed:
            return end(product.Item.Package, PurchaseResult::Failed);
        case StoreResult::Unanswered:
            return end(product.Item.Package, PurchaseResult::Unconfirmed);
        case StoreResult::Paid:
            confirm(product, purchase);
            return countUnderway(-1);
    }
}

void Shop::confirm(const ProductInfo& product, const StorePurchase& purchase) {
    countUnderway(1);
    // The callback may use `this`: the payment module is destroyed together with the shop, and its routine with it.
    const auto onAnswer = [=, this](bool isConfirmed) {
        const bool isGranted = isConfirmed && grant(product, purchase);
        end(product.Item.Package, isGranted ? PurchaseResult::Granted : PurchaseResult::Unconfirmed);
    };
    _processor.Start(_payment.Confirm(purchase, product.Product, onAnswer));
}

bool Shop::grant(const ProductInfo& product, const StorePurchase& purchase) {
    if (!_purchases.Granted.contains(purchase.TransactionId)) {
        if (!_saves.SavesAllRecords()) return false;  // the goods may belong to the record that is not saved
        if (!Guard(typeid(*this), [&] { _packages.Grant(product.Item.Package); })) return false;
        _purchases.Granted[purchase.TransactionId] = product.Item.Package;
        OnPayment(product, purchase);
    }
    finishOnceSaved(purchase.TransactionId);
    return true;
}

// During a fight nothing is saved here, and the next save does it.
void Shop::finishOnceSaved(const std::string& transactionId) {
    _unsaved.emplace(transactionId, _saveGame.Container().Increment + 1);
    _saves.Save(DataSaveHandler::Shown::No);
}

void Shop::onSaved(std::int64_t save) {
    std::erase_if(_unsaved, [=, this](const auto& purchase) {
        if (purchase.second > save) return false;
        _store.Finish(purchase.first);
        return true;
    });
}

void Shop::countUnderway(int change) {
    _underway += change;
    IsBusy = _underway > 0;
}

void Shop::end(PaymentPackage package, PurchaseResult result) {
    countUnderway(-1);
    OnPurchaseEnded(package, result);
}
