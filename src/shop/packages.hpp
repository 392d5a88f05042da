#pragma once
#include "catalogue.hpp"

class ConfigService;
class DailyBonusService;
class HardCurrencyService;
class PremiumTimeService;
class VIPService;

// Unpacks a package of the shop, bought or given, with its VIP points.
class PackageService {
public:
    PackageService(const ShopCatalogue& catalogue, const ConfigService& config, HardCurrencyService& diamonds,
                   DailyBonusService& cards, PremiumTimeService& premium, VIPService& vip)
        : _catalogue(catalogue), _config(config), _diamonds(diamonds), _cards(cards), _premium(premium), _vip(vip) {}

    int VIPValueOf(PaymentPackage package) const;
    double DiamondsOf(
        PaymentPackage package) const;  // also those that replace premium for a player who has it for ever
    void Grant(PaymentPackage package);

private:
    const ShopCatalogue& _catalogue;
    const ConfigService& _config;
    HardCurrencyService& _diamonds;
    DailyBonusService& _cards;
    PremiumTimeService& _premium;
    VIPService& _vip;
};
