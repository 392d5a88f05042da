#pragma once
#include "catalogue.hpp"
#include "engine/core/container.hpp"
#include "engine/platform/store.hpp"
#include "foundation/observable.hpp"

class AsyncProcessor;
class BackendUser;
class DataSaveHandler;
class ModuleManager;
class PackageService;
class PaymentModule;
class RemoteSaveLoadService;

// The purchases that this save game includes.
struct PurchasesData {
    static constexpr auto Version = "PurchasesData_v1";

    std::map<std::string, PaymentPackage> Granted;  // by the transaction id of the store

    DESCRIBE(PurchasesData, (Granted))
};

// A package that is on sale, with its price in the store.
struct ProductInfo {
    PaymentItem Item;
    engine::StoreProduct Product;
    int vipValue = 0;

    const std::string& ID() const { return Product.Id; }
};

enum class PurchaseResult {
    Granted,
    Cancelled,
    Failed,      // the player has not paid
    Unconfirmed  // if the player has paid, the goods come at the next start, or when they try to buy the product again
};

// Sells packages for real money. A purchase is paid at the store, confirmed by the payment server, granted, saved, and
// only then marked as finished at the store. If this is interrupted, the store still lists the purchase when its buyer
// plays again, and the save game shows whether it was granted. So the goods are granted exactly once.
class Shop : public engine::Object, public engine::Hooks {
public:
    Shop(const ShopCatalogue& catalogue, PurchasesData& purchases, PackageService& packages, engine::Store& store,
         PaymentModule& payment, ModuleManager& modules, DataSaveHandler& saves, const RemoteSaveLoadService& saveGame,
         const BackendUser& player, AsyncProcessor& processor);

    // Empty until the store has answered.
    const std::vector<ProductInfo>& ProductInfos() const { return _products; }
    const ProductInfo* ProductOf(PaymentPackage package) const;
    engine::Event<> OnProductsLoaded;

    bool IsOnSale(PaymentPackage package) const;
    bool Buy(PaymentPackage package);  // false if it is not on sale, or another purchase is running
    Observable<bool> IsBusy;
    Observable<bool> IsStoreOpen;  // true while the store asks the player to pay

    // Also raised for purchases from an earlier run of the game.
    engine::Event<PaymentPackage, PurchaseResult> OnPurchaseEnded;
    // Raised once for each purchase, when its goods are granted.
    engine::Event<ProductInfo, engine::StorePurchase> OnPayment;

private:
    void Initialize() override;
    void Dispose() override;
    void onConnected(const std::vector<engine::StoreProduct>& sold);
    std::vector<engine::StorePurchase> unfinished() const;  // without those of other players
    void onStoreAnswer(const ProductInfo& product, engine::StoreResult result, const engine::StorePurchase& purchase);
    void confirm(const ProductInfo& product, const engine::StorePurchase& purchase);
    bool grant(const ProductInfo& product, const engine::StorePurchase& purchase);
    void finishOnceSaved(const std::string& transactionId);
    void onSaved(std::int64_t save);
    void countUnderway(int change);
    void end(PaymentPackage package, PurchaseResult result);

    const ShopCatalogue& _catalogue;
    PurchasesData& _purchases;
    PackageService& _packages;
    engine::Store& _store;
    PaymentModule& _payment;
    ModuleManager& _modules;
    DataSaveHandler& _saves;
    const RemoteSaveLoadService& _saveGame;
    const BackendUser& _player;
    AsyncProcessor& _processor;
    std::vector<ProductInfo> _products;
    int _underway = 0;
    std::map<std::string, std::int64_t> _unsaved;  // granted purchases, with the first save that includes each
    engine::Subscription _savings;
};
