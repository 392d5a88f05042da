#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/scenes.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/show_hide.hpp"
#include "stand_in.hpp"
#include "store.hpp"

namespace engine {

class DeviceInfo;
class Files;
class Input;

struct LocalProduct {
    std::string Id;
    std::string Title, Description;  // the sheet's template translates them
    int Amount = 0;                  // the number in the description
    SpriteName Picture;
    int Cents = 0;

    StoreProduct AsSold(const DeviceInfo& device) const;
    DESCRIBE(LocalProduct, (Id, Title, Description, Amount, Picture, Cents))
};

// The products that the makers of a game would register at a real store.
class LocalStoreShelf : public Asset {
public:
    std::vector<LocalProduct> Products;
    DESCRIBE(LocalStoreShelf, (Products))
};

// Asks whether to buy, and offers the ways in which that can go wrong. It removes itself after the choice.
class LocalStoreSheet : public Component {
public:
    void Construct(LocalProduct& product, const DeviceInfo& device, const Input& input);
    Event<StoreResult> OnChosen;

private:
    void OnStart() override { _sheet->Show(); }
    void OnFrame(float) override;
    void Buy() { choose(StoreResult::Paid); }
    void Cancel() { choose(StoreResult::Cancelled); }
    void Refuse() { choose(StoreResult::Failed); }
    void StaySilent() { choose(StoreResult::Unanswered); }
    void Remove() { Owner().Destroy(); }
    void choose(StoreResult result);

    Ref<ShowHide> _sheet;
    Ref<Label> _price;
    Ref<Image> _picture;
    const Input* _input = nullptr;
    DESCRIBE(LocalStoreSheet, (_sheet, _price, _picture, Buy, Cancel, Refuse, StaySilent, Remove))
};

// A desktop has no store. This one takes no money: it sells the products of the asset "LocalStoreShelf" through the
// template "LocalStore", and keeps unfinished purchases in a file.
class LocalStore : public Store, public StandIn {
public:
    LocalStore(const LocalStoreShelf& shelf, World& world, const Files& files, const DeviceInfo& device)
        : _shelf(shelf), _world(world), _files(files), _device(device) {}

    void Connect(const std::vector<std::string>& productIds, Callback<std::vector<StoreProduct>> whenDone) override;
    void Buy(const std::string& productId, const std::string& buyer,
             Callback<StoreResult, StorePurchase> whenDone) override;
    std::vector<StorePurchase> Unfinished() const override;
    void Finish(const std::string& transactionId) override;

private:
    std::optional<LocalProduct> find(const std::string& productId) const;
    StorePurchase charge(const std::string& productId, const std::string& buyer) const;

    const LocalStoreShelf& _shelf;
    World& _world;
    const Files& _files;
    const DeviceInfo& _device;
    Ref<LocalStoreSheet> _asking;
};

}
