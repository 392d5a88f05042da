#pragma once

class BuildingMaterialService;
class HardCurrencyService;
class RegionTownsService;
class TownData;

// Sells what a town still lacks, in the amount and at the price in diamonds that the player was shown. It charges
// nothing if the town no longer needs it.
class TownPurchaseService {
public:
    TownPurchaseService(RegionTownsService& towns, HardCurrencyService& diamonds, BuildingMaterialService& material)
        : _towns(towns), _diamonds(diamonds), _material(material) {}

    bool BuyMaterialAndBuild(TownData& town, double amount, double price);
    bool BuyBuildTime(TownData& town, double price);  // finishes the town at once

private:
    RegionTownsService& _towns;
    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
};
