#pragma once
// What the player pays with. Every payment is all or nothing, and no stock ever leaves the numbers from 0 on.
#include "kingdom_data.hpp"

class ConfigService;
class MessagingService;
class TimeSyncService;

// The Money and the Glory of a town. Each payment is broadcast as CurrencyEarned or CurrencySpent.
class SoftCurrencyService {
public:
    explicit SoftCurrencyService(MessagingService& messages) : _messages(messages) {}

    void AddCurrency(TownData& town, SoftCurrency currency, double amount);
    void AddCurrencies(TownData& town, CurrencyAmounts amounts);
    bool RequestCurrency(TownData& town, SoftCurrency currency, double amount);
    void Reset(TownData& town, CurrencyAmounts stock);  // as if nothing had ever been earned or spent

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

// What time and material cost in diamonds. The button that shows a price takes it; the deed behind it is free.
class CurrencyExchangeService {
public:
    CurrencyExchangeService(const ConfigService& config, const TimeSyncService& clock)
        : _config(config), _clock(clock) {}

    double CalculateDiamondConstsForBuildingMaterial(double amount) const;
    double CalculateDiamondCostsForTownBuildTime(const TownData& town) const;
    double CalculateDiamondCostsForBuildTime(engine::DateTime end) const;  // of a blueprint, too; 0 once it is over
    double CalculateDiamondCostsForTimeWarp(double seconds) const;         // at least 1

private:
    double priceOf(double amount, double rate) const;

    const ConfigService& _config;
    const TimeSyncService& _clock;
};
