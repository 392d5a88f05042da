#pragma once
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

class ConfigService;
class CurrencyExchangeService;
class DiamondCostsButton;
class RegionTownsService;
class TownData;
class TownPurchaseService;

std::string BuildTimeText(double seconds);  // rounded up, so that zero means that the time is over

// A popup about one town that is not built yet, or is being built:  popups.Show(_popup, town);
class TownBuildingPopup : public PopupViewModel {
public:
    void Construct(TownData& town, RegionTownsService& towns);

protected:
    TextId townName() const;
    void showTrade() const;

    engine::Ref<Localize> _text;
    TownData* _town = nullptr;
    RegionTownsService* _regionTownService = nullptr;

private:
    engine::Ref<Localize> _trade;  // what the town is known for, so that the player can choose between two
    DESCRIBE(TownBuildingPopup, (_text, _trade), PopupViewModel)
};

// Asks the player whether to spend building material on the town.
class BuildTownPopupViewModel : public TownBuildingPopup {
public:
    void Construct(const ConfigService& config) { _configService = &config; }
    void Build();

private:
    void OnStart() override;

    engine::Ref<engine::Label> _costText, _buildTimeText;
    const ConfigService* _configService = nullptr;
    DESCRIBE(BuildTownPopupViewModel, (_costText, _buildTimeText, Build), TownBuildingPopup)
};

// Base of the two popups that sell something for diamonds. The price is set when the popup opens, and does not change.
class TownPurchasePopup : public TownBuildingPopup {
public:
    void Construct(const CurrencyExchangeService& exchange, TownPurchaseService& purchases);

protected:
    using Purchase = std::function<bool(double price)>;
    void offer(const Purchase& purchase, double price);

    const CurrencyExchangeService* _exchangeService = nullptr;
    TownPurchaseService* _purchases = nullptr;

private:
    engine::Ref<DiamondCostsButton> _costsButton;
    DESCRIBE(TownPurchasePopup, (_costsButton), TownBuildingPopup)
};

// Sells the missing building material, and starts to build the town.
class BuyTownBuildingMaterialPopup : public TownPurchasePopup {
    void OnStart() override;
    DESCRIBE(BuyTownBuildingMaterialPopup, (), TownPurchasePopup)
};

// Sells the remaining building time. It closes when the town is ready.
class ReduceBuildTimePopupViewModel : public TownPurchasePopup {
    void OnStart() override;
    void OnFrame(float) override;

    engine::Ref<engine::Label> _buildTimer;
    DESCRIBE(ReduceBuildTimePopupViewModel, (_buildTimer), TownPurchasePopup)
};
