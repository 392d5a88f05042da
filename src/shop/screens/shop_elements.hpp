#pragma once
#include "engine/core/world.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/special_adjusters.hpp"
#include "shell/texts/localize.hpp"
#include "shop/shop.hpp"

class ConfigService;
class RewardLooks;

// A card in a list of the shop or of rewards. The component that creates it also sets its front and its back.
class ShopElement : public engine::Component, public engine::IIndexedElement {
public:
    int Index() const override { return _index; }
    void SetIndex(int index) { _index = index; }

    void SetFront(Shop& shop, const ProductInfo& productInfo, bool isBestOffer);
    void SetBack(const std::string& text) { onSetBack(text); }
    virtual std::string getInfoText(const ProductInfo& /*productInfo*/, int /*vipLevelReached*/) const {
        return "Info";
    }

    Shop* GetShop() const { return _shop; }  // null before SetFront
    const ProductInfo& Product() const { return _productInfo; }
    engine::Event<> OnProductInfoChange;

protected:
    virtual void onSetFront(bool /*isBestOffer*/) {}
    virtual void onSetBack(const std::string& /*text*/) {}

private:
    int _index = 0;
    Shop* _shop = nullptr;
    ProductInfo _productInfo;
    DESCRIBE(ShopElement, ())
};

// The templates of the cards for each kind of package. The asset "ShopPrefabs" contains those of the shop, and
// "GiftPrefabs" small ones without a price, for lists of rewards.
class ShopPrefabs : public engine::Asset {
public:
    const engine::Template<ShopElement>& GetShopElementByPackage(PaymentPackage package) const;

private:
    engine::Template<ShopElement> _diamondCard, _dailyBonusCard, _premiumCard;
    DESCRIBE(ShopPrefabs, (_diamondCard, _dailyBonusCard, _premiumCard))
};

// A card with the picture of a package. A tap turns it, and its back tells more.
class PackageTile : public ShopElement {
public:
    void Construct(const Localizer& localizer) { _localizer = &localizer; }
    // The VIP points of the package, and the level that the player reaches with them.
    std::string getInfoText(const ProductInfo& productInfo, int vipLevelReached) const override;

protected:
    void onSetFront(bool isBestOffer) override;
    void turn(bool isFrontUp);

    engine::Ref<Localize> _nameText;
    const Localizer* _localizer = nullptr;

private:
    void onSetBack(const std::string& text) override { _infoText->SetText(text); }
    void SwapSides();  // called in the middle of the animation that turns the card

    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _front, _back;
    engine::Ref<engine::Label> _infoText;
    DESCRIBE(PackageTile, (_nameText, _picture, _front, _back, _infoText, SwapSides), ShopElement)
};

// A package that the player gets as a reward. Its front tells what is inside.
class GiftTile : public PackageTile {
public:
    void Construct(const PackageService& packages) { _packages = &packages; }

private:
    void onSetFront(bool isBestOffer) override;

    const PackageService* _packages = nullptr;
    DESCRIBE(GiftTile, (), PackageTile)
};

// A package on sale. Its button shows the price and opens the store; its back lists the contents.
class PackageCard : public PackageTile {
public:
    void Construct() { _buyButton->OnClick.Add({this, &PackageCard::buy}); }
    std::string getInfoText(const ProductInfo& productInfo, int vipLevelReached) const final;

protected:
    void onSetFront(bool isBestOffer) override;
    virtual std::string contentsText(const PaymentItem& item) const = 0;

private:
    void buy();
    void showBusy();

    engine::Ref<engine::Node> _golden;
    engine::Ref<engine::Label> _vipText, _priceText;
    engine::Ref<engine::Button> _buyButton;
    std::vector<engine::Ref<engine::Node>> _fan;  // additional pictures behind the first one
    std::map<PaymentPackage, int> _fanSizes;      // the number of additional pictures by package
    engine::Subscription _busy;
    DESCRIBE(PackageCard, (_golden, _vipText, _priceText, _buyButton, _fan, _fanSizes), PackageTile)
};

// A pack of diamonds.
class DiamondShopElement : public PackageCard {
    void onSetFront(bool isBestOffer) override;
    std::string contentsText(const PaymentItem& item) const override;

    engine::Ref<engine::Label> _diamondsText;
    DESCRIBE(DiamondShopElement, (_diamondsText), PackageCard)
};

// Premium time. A player who has it for ever gets diamonds instead.
class PremiumShopElement : public PackageCard {
public:
    void Construct(const PackageService& packages) { _packages = &packages; }

private:
    void onSetFront(bool isBestOffer) override;
    std::string contentsText(const PaymentItem& item) const override;

    engine::Ref<Localize> _descriptionText;
    const PackageService* _packages = nullptr;
    DESCRIBE(PremiumShopElement, (_descriptionText), PackageCard)
};

// Daily bonus cards, and the kinds of reward that they can contain.
class DailyBonusShopElement : public PackageCard {
public:
    void Construct(const ShopCatalogue& catalogue, const ConfigService& config, const RewardLooks& looks);

private:
    void OnStart() override;
    void onSetFront(bool isBestOffer) override;
    std::string contentsText(const PaymentItem& item) const override;

    engine::Ref<Localize> _descriptionText;
    engine::Ref<engine::Label> _countText;
    engine::Ref<engine::Node> _rewardsHook;
    engine::Template<engine::Image> _rewardIcon;
    const ConfigService* _config = nullptr;
    const RewardLooks* _looks = nullptr;
    int _rewardsPerCard = 0;
    DESCRIBE(DailyBonusShopElement, (_descriptionText, _countText, _rewardsHook, _rewardIcon), PackageCard)
};
