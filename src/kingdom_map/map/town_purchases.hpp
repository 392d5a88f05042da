#pragma once

class BuildingMaterialService;
class HardCurrencyService;
class RegionTownsService;
class TownData;

// Sells what a town still lacks, for the diamonds that the player was shown. It takes none for what is no longer
// needed.
class TownPurchaseService {
public:
    TownPurchaseService(RegionTownsService& towns, HardCurrencyService& diamonds, BuildingMaterialService& material)
        : _towns(towns), _diamonds(diamonds), _material(material) {}

    bool BuyMaterialAndBuild(TownData& town, double price);
    bool BuyBuildTime(TownData& town, double price);  // and finishes the town

private:
    RegionTownsService& _towns;
    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
};
