#pragma once
#include "catalogue.hpp"

class ConfigService;
class DailyBonusService;
class HardCurrencyService;
class PremiumTimeService;
class SpareRewardService;
class VIPService;

// Grants the contents of a package, whether it was bought or is a gift, and its VIP points.
class PackageService {
public:
    PackageService(const ShopCatalogue& catalogue, const ConfigService& config, HardCurrencyService& diamonds,
                   DailyBonusService& cards, PremiumTimeService& premium, VIPService& vip,
                   const SpareRewardService& spares)
        : _catalogue(catalogue),
          _config(config),
          _diamonds(diamonds),
          _cards(cards),
          _premium(premium),
          _vip(vip),
          _spares(spares) {}

    int VIPValueOf(PaymentPackage package) const;  // 0 if the configuration lacks the package
    // Includes those that a player gets instead of premium time after having it for ever.
    double DiamondsOf(PaymentPackage package) const;
    void Grant(PaymentPackage package);

private:
    const ShopCatalogue& _catalogue;
    const ConfigService& _config;
    HardCurrencyService& _diamonds;
    DailyBonusService& _cards;
    PremiumTimeService& _premium;
    VIPService& _vip;
    const SpareRewardService& _spares;
};
