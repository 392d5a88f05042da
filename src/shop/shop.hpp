#pragma once
#include "catalogue.hpp"
#include "engine/core/container.hpp"
#include "engine/platform/store.hpp"
#include "foundation/observable.hpp"

class AsyncProcessor;
class DataSaveHandler;
class ModuleManager;
class PackageService;
class PaymentModule;

// The purchases whose goods are in this save game.
struct PurchasesData {
    static constexpr auto Version = "PurchasesData_v1";

    std::map<std::string, PaymentPackage> Granted;  // by the store's transaction id

    DESCRIBE(PurchasesData, (Granted))
};

// A package that the store sells, and for what.
struct ProductInfo {
    PaymentItem Item;
    engine::StoreProduct Product;
    int vipValue = 0;

    const std::string& ID() const { return Product.Id; }
};

enum class PurchaseResult {
    Granted,
    Cancelled,
    Failed,      // nothing was paid
    Unconfirmed  // if it was paid, the goods come at the next start, or when the player asks for them again
};

// Sells packages for real money. A purchase is paid at the store, confirmed by the payment server, granted, saved, and
// only then finished at the store. Wherever that is broken off, the store still has it at the next start, and the save
// game knows whether it was granted: so the goods come exactly once.
class Shop : public engine::Object, public engine::Hooks {
public:
    Shop(const ShopCatalogue& catalogue, PurchasesData& purchases, PackageService& packages, engine::Store& store,
         PaymentModule& payment, ModuleManager& modules, DataSaveHandler& saves, AsyncProcessor& processor);

    // Empty until the store has answered.
    const std::vector<ProductInfo>& ProductInfos() const { return _products; }
    const ProductInfo* ProductOf(PaymentPackage package) const;
    engine::Event<> OnProductsLoaded;

    bool IsOnSale(PaymentPackage package) const;
    bool Buy(PaymentPackage package);  // false if it is not on sale, or the shop is busy
    Observable<bool> IsBusy;
    Observable<bool> IsStoreOpen;  // it asks the player to pay

    engine::Event<PaymentPackage, PurchaseResult> OnPurchaseEnded;  // also for those of an earlier run
    engine::Event<ProductInfo, engine::StorePurchase> OnPayment;    // once for each, with its goods

private:
    void Initialize() override;
    void Dispose() override;
    void onConnected(const std::vector<engine::StoreProduct>& sold);
    void onStoreAnswer(engine::StoreResult result, const engine::StorePurchase& purchase);
    void confirm(const ProductInfo& product, const engine::StorePurchase& purchase);
    bool grant(const ProductInfo& product, const engine::StorePurchase& purchase);
    void finishOnceSaved(const std::string& transactionId);
    void countUnderway(int change);
    void end(PaymentPackage package, PurchaseResult result);

    const ShopCatalogue& _catalogue;
    PurchasesData& _purchases;
    PackageService& _packages;
    engine::Store& _store;
    PaymentModule& _payment;
    ModuleManager& _modules;
    DataSaveHandler& _saves;
    AsyncProcessor& _processor;
    std::vector<ProductInfo> _products;
    PaymentPackage _atTheStore = PaymentPackage::Unset;  // which the player is asked to pay
    int _underway = 0;
};
