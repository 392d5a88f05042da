#include "local_store.hpp"

#include "device_info.hpp"
#include "engine/core/characters.hpp"
#include "engine/core/input.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"

namespace engine {

BOOST_DESCRIBE_STRUCT(StorePurchase, (), (ProductId, TransactionId, Receipt, Buyer))

static constexpr auto purchasesFile = "unfinished_purchases.json";

StoreProduct LocalProduct::AsSold(const DeviceInfo& device) const {
    const char point = device.Language == "en" ? '.' : ',';
    return {Id, Cents / 100.0, "EUR", std::to_string(Cents / 100) + point + TwoDigits(Cents % 100) + " €"};
}

void LocalStoreSheet::Construct(LocalProduct& product, const DeviceInfo& device, const Input& input) {
    _input = &input;
    _price->SetText(product.AsSold(device).PriceText);
    _picture->Sprite = product.Picture;
}

void LocalStoreSheet::OnFrame(float) {
    if (_input->WasReleased(Key::Escape)) Cancel();
}

void LocalStoreSheet::choose(StoreResult result) {
    if (!_sheet->IsVisible()) return;
    _sheet->Hide();
    OnChosen(result);
}

void LocalStore::Connect(const std::vector<std::string>& productIds, Callback<std::vector<StoreProduct>> whenDone) {
    std::vector<StoreProduct> sold;
    for (const std::string& id : productIds)
        if (const auto product = find(id)) sold.push_back(product->AsSold(_device));
    later([=] { whenDone(sold); });
}

// A restart of the game removes the sheet, and then there is no answer.
void LocalStore::Buy(const std::string& productId, const std::string& buyer,
                     Callback<StoreResult, StorePurchase> whenDone) {
    auto product = find(productId);
    if (!product || _asking) return later([=] { whenDone(StoreResult::Failed, {}); });

    _asking = &Template<LocalStoreSheet>{"LocalStore"}.Create(Scenes::Overlay(_world), std::move(*product));
    _asking->OnChosen.Add([=, this](StoreResult result) {
        _asking = nullptr;
        StorePurchase purchase;
        const bool isCharged = result == StoreResult::Paid || result == StoreResult::Unanswered;
        if (isCharged && !Guard(typeid(*this), [&] { purchase = charge(productId, buyer); }))
            result = StoreResult::Failed;
        later([=] { whenDone(result, result == StoreResult::Paid ? purchase : StorePurchase()); });
    });
}

std::vector<StorePurchase> LocalStore::Unfinished() const {
    if (!_files.Has(purchasesFile)) return {};
    return FromJson<std::vector<StorePurchase>>(_files.Read(purchasesFile));
}

void LocalStore::Finish(const std::string& transactionId) {
    std::vector<StorePurchase> purchases = Unfinished();
    std::erase_if(purchases, [&](const StorePurchase& each) { return each.TransactionId == transactionId; });
    _files.Write(purchasesFile, ToJson(purchases));
}

std::optional<LocalProduct> LocalStore::find(const std::string& productId) const {
    for (const LocalProduct& product : _shelf.Products)
        if (product.Id == productId) return product;
    return std::nullopt;
}

StorePurchase LocalStore::charge(const std::string& productId, const std::string& buyer) const {
    std::vector<StorePurchase> purchases = Unfinished();
    purchases.push_back({productId, "local-" + ToHex(RandomBytes(12)), "no money was taken", buyer});
    _files.Write(purchasesFile, ToJson(purchases));
    return purchases.back();
}

}
