#include "wallets.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"

void SoftCurrencyService::AddCurrency(TownData& town, SoftCurrency currency, double amount) {
    const bool isMoney = currency == SoftCurrency::Money;
    town.Currencies[currency] = SaturatedSum(town.Currencies[currency], amount);
    town.TotalEarnedCurrencies[currency] = SaturatedSum(town.TotalEarnedCurrencies[currency], amount);
    (isMoney ? town.MoneyAdded : town.GloryAdded).Announce();
    _messages.Broadcast(TownEvents::CurrencyEarned, town);
}

void SoftCurrencyService::AddCurrencies(TownData& town, CurrencyAmounts amounts) {
    for (SoftCurrency currency : {SoftCurrency::Money, SoftCurrency::Glory})
        if (amounts[currency] != 0) AddCurrency(town, currency, amounts[currency]);
}

bool SoftCurrencyService::RequestCurrency(TownData& town, SoftCurrency currency, double amount) {
    if (!Covers(town.Currencies[currency], amount)) return false;
    const bool isMoney = currency == SoftCurrency::Money;
    town.Currencies[currency] -= amount;
    town.TotalSpentCurrencies[currency] = SaturatedSum(town.TotalSpentCurrencies[currency], amount);
    (isMoney ? town.MoneySpent : town.GlorySpent).Announce();
    _messages.Broadcast(TownEvents::CurrencySpent, town);
    return true;
}

void SoftCurrencyService::Reset(TownData& town, CurrencyAmounts stock) {
    town.Currencies = stock;
    town.TotalEarnedCurrencies = town.TotalSpentCurrencies = {};
    town.MoneySpent.Announce();
    town.GlorySpent.Announce();
    _messages.Broadcast(TownEvents::CurrencySpent, town);
}

static void add(Observable<double>& stock, double amount) { stock = SaturatedSum(stock, amount); }

static bool take(Observable<double>& stock, double amount) {
    if (!Covers(stock, amount)) return false;
    add(stock, -amount);
    return true;
}

void HardCurrencyService::AddHardCurrency(double amount) { add(_stock, amount); }
bool HardCurrencyService::RequestHardCurrency(double amount) { return take(_stock, amount); }

void BuildingMaterialService::AddMaterial(double amount) { add(_stock, amount); }
bool BuildingMaterialService::RequestMaterial(double amount) { return take(_stock, amount); }

double CurrencyExchangeService::CalculateDiamondConstsForBuildingMaterial(double amount) const {
    return priceOf(amount, _config.CurrencyDiamondsToBuildingMaterial());
}

double CurrencyExchangeService::CalculateDiamondCostsForTownBuildTime(const TownData& town) const {
    return CalculateDiamondCostsForBuildTime(town.TownBuildData.TimeTownBuildingIsFinished);
}

double CurrencyExchangeService::CalculateDiamondCostsForBuildTime(engine::DateTime end) const {
    return priceOf(_clock.SecondsUntil(end), _config.CurrencyDiamondsToBuildSecond());
}

double CurrencyExchangeService::CalculateDiamondCostsForTimeWarp(double seconds) const {
    return std::max(1.0, priceOf(seconds, _config.CurrencyDiamondsToTimeWarpSeconds()));
}

// The rates are floats, and 0.05 as a float is slightly larger than 0.05. Without this correction, 60 seconds would
// cost 4 diamonds instead of 3.
double CurrencyExchangeService::priceOf(double amount, double rate) const {
    const double price = SaturatedSum(0, amount * rate) * (1 - double(std::numeric_limits<float>::epsilon()));
    return std::min(std::ceil(price), _config.CurrencyMaximumDiamondCost());
}
