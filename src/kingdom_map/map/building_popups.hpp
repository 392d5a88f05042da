#pragma once
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

class ConfigService;
class CurrencyExchangeService;
class DiamondCostsButton;
class RegionTownsService;
class TownData;
class TownPurchaseService;

std::string BuildTimeText(double seconds);  // rounded up, so that zero means done

// A popup about one town on its way to being built:  popups.Show(_popup, town);
class TownBuildingPopup : public PopupViewModel {
public:
    void Construct(TownData& town, RegionTownsService& towns);

protected:
    TextId townName() const;

    engine::Ref<Localize> _text;
    TownData* _town = nullptr;
    RegionTownsService* _regionTownService = nullptr;
    DESCRIBE(TownBuildingPopup, (_text), PopupViewModel)
};

// Asks whether to spend the material.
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

// What the two popups that take diamonds share. The price is the one of their first frame.
class TownPurchasePopup : public TownBuildingPopup {
public:
    void Construct(const CurrencyExchangeService& exchange, TownPurchaseService& purchases);

protected:
    using Purchase = bool (TownPurchaseService::*)(TownData&, double);
    void offer(Purchase purchase, double price);

    const CurrencyExchangeService* _exchangeService = nullptr;

private:
    engine::Ref<DiamondCostsButton> _costsButton;
    TownPurchaseService* _purchases = nullptr;
    DESCRIBE(TownPurchasePopup, (_costsButton), TownBuildingPopup)
};

// Sells the material that is missing, and starts building with it.
class BuyTownBuildingMaterialPopup : public TownPurchasePopup {
    void OnStart() override;
    DESCRIBE(BuyTownBuildingMaterialPopup, (), TownPurchasePopup)
};

// Sells the rest of the building time, and closes when that is over.
class ReduceBuildTimePopupViewModel : public TownPurchasePopup {
    void OnStart() override;
    void OnFrame(float) override;

    engine::Ref<engine::Label> _buildTimer;
    DESCRIBE(ReduceBuildTimePopupViewModel, (_buildTimer), TownPurchasePopup)
};
