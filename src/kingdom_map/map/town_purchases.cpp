#include "town_purchases.hpp"

#include "economy/town_building.hpp"
#include "economy/wallets.hpp"

bool TownPurchaseService::BuyMaterialAndBuild(TownData& town, double amount, double price) {
    if (_towns.CheckBuild(town) == BuildObstacle::Material && _diamonds.RequestHardCurrency(price))
        _material.AddMaterial(amount);
    return _towns.StartBuildingTown(town);
}

bool TownPurchaseService::BuyBuildTime(TownData& town, double price) {
    if (!town.TownBuildData.BuildingStarted || town.IsBuilt()) return false;
    if (!town.TownBuildData.ReadyToFinishBuild && !_diamonds.RequestHardCurrency(price)) return false;
    _towns.FinishBuildingTownWithDiamonds(town);
    return true;
}
