#include "building_popups.hpp"

#include "economy/town_building.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/formatting.hpp"
#include "shop/diamond_costs_button.hpp"
#include "town_purchases.hpp"

std::string BuildTimeText(double seconds) {
    return TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(std::ceil(seconds)));
}

void TownBuildingPopup::Construct(TownData& town, RegionTownsService& towns) {
    _town = &town;
    _regionTownService = &towns;
}

TextId TownBuildingPopup::townName() const { return {_town->Template->NameLocalisationKey}; }

void TownBuildingPopup::showTrade() const { _trade->Show({_town->Template->NameLocalisationKey + ".trade"}); }

void BuildTownPopupViewModel::OnStart() {
    showTrade();
    _text->SetParameters(townName());
    _costText->SetText(PriceText(_regionTownService->BuildCost(*_town)));
    _buildTimeText->SetText(BuildTimeText(_configService->TownTemplateBuildTime(*_town)));
}

void BuildTownPopupViewModel::Build() {
    _regionTownService->StartBuildingTown(*_town);
    StartOutAnimation();
}

void TownPurchasePopup::Construct(const CurrencyExchangeService& exchange, TownPurchaseService& purchases) {
    _exchangeService = &exchange;
    _purchases = &purchases;
}

void TownPurchasePopup::offer(const Purchase& purchase, double price) {
    if (TrackingID* spend = _costsButton->Owner().Get<TrackingID>()) spend->ID += _town->LocationID;
    _costsButton->SetCosts(std::ceil(price));
    _costsButton->Deal = [this, purchase] { return purchase(_costsButton->Costs()); };
}

void BuyTownBuildingMaterialPopup::OnStart() {
    showTrade();
    const double missing = _regionTownService->MissingMaterial(*_town);
    _text->SetParameters(townName(), PriceText(std::ceil(missing)));
    offer([this, missing](double price) { return _purchases->BuyMaterialAndBuild(*_town, missing, price); },
          _exchangeService->CalculateDiamondConstsForBuildingMaterial(missing));
}

void ReduceBuildTimePopupViewModel::OnStart() {
    _text->SetParameters(townName());
    offer([this](double price) { return _purchases->BuyBuildTime(*_town, price); },
          _exchangeService->CalculateDiamondCostsForTownBuildTime(*_town));
}

void ReduceBuildTimePopupViewModel::OnFrame(float) {
    _buildTimer->SetText(BuildTimeText(_regionTownService->RemainingBuildSeconds(*_town)));
    if (_town->TownBuildData.ReadyToFinishBuild) StartOutAnimation();
}
