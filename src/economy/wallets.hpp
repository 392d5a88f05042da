#pragma once
// The player's currencies. A payment takes the whole amount or nothing, and balances are always finite and at least 0.
#include "kingdom_data.hpp"

class ConfigService;
class MessagingService;
class TimeSyncService;

// The Money and the Glory of a town. Each change is broadcast as CurrencyEarned or CurrencySpent.
class SoftCurrencyService {
public:
    explicit SoftCurrencyService(MessagingService& messages) : _messages(messages) {}

    void AddCurrency(TownData& town, SoftCurrency currency, double amount);
    void AddCurrencies(TownData& town, CurrencyAmounts amounts);
    bool RequestCurrency(TownData& town, SoftCurrency currency, double amount);
    void Reset(TownData& town, CurrencyAmounts stock);  // also clears the totals of what was earned and spent

private:
    MessagingService& _messages;
};

// The player's diamonds.
class HardCurrencyService {
public:
    explicit HardCurrencyService(KingdomData& kingdom) : _stock(kingdom.HardCurrencyStock) {}

    double CurrentHardCurrency() const { return _stock; }
    bool CanPay(double amount) const { return Covers(_stock, amount); }
    void AddHardCurrency(double amount);
    bool RequestHardCurrency(double amount);

private:
    Observable<double>& _stock;
};

// The kingdom's building material.
class BuildingMaterialService {
public:
    explicit BuildingMaterialService(KingdomData& kingdom) : _stock(kingdom.TownBuildCurrencyAmount) {}

    bool CanPay(double amount) const { return Covers(_stock, amount); }
    void AddMaterial(double amount);
    bool RequestMaterial(double amount);

private:
    Observable<double>& _stock;
};

// The diamond prices of time and material. This class only calculates them.
class CurrencyExchangeService {
public:
    CurrencyExchangeService(const ConfigService& config, const TimeSyncService& clock)
        : _config(config), _clock(clock) {}

    double CalculateDiamondConstsForBuildingMaterial(double amount) const;
    double CalculateDiamondCostsForTownBuildTime(const TownData& town) const;
    // The price of finishing at once what takes until `end`: a town or a blueprint. It is 0 when that time has come.
    double CalculateDiamondCostsForBuildTime(engine::DateTime end) const;
    double CalculateDiamondCostsForTimeWarp(double seconds) const;  // at least 1

private:
    double priceOf(double amount, double rate) const;

    const ConfigService& _config;
    const TimeSyncService& _clock;
};
