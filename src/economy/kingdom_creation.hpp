#pragma once
#include "kingdom_data.hpp"

class ConfigService;
class ProducerUpgradeService;
class TownLevelService;
class TradeCalculationService;

// Completes the kingdom after it was loaded: adds the regions, towns, producers and roads that the templates contain
// and the save game lacks, links them, and calculates everything that is not saved.
class KingdomCreationService {
public:
    KingdomCreationService(KingdomData& kingdom, const RegionTemplateRepository& regions,
                           const TownTemplateRepository& towns, const ProducerTemplateRepository& producers,
                           const ConfigService& config, ProducerUpgradeService& upgrades, TownLevelService& levels,
                           TradeCalculationService& trade)
        : _kingdom(kingdom),
          _regions(regions),
          _towns(towns),
          _producers(producers),
          _config(config),
          _upgrades(upgrades),
          _levels(levels),
          _trade(trade) {}

    void Create();  // call it only once

private:
    void initRegion(RegionName name, const RegionTemplate& design);
    void initTown(RegionData& region, const std::string& locationID);
    void initProducer(TownData& town, ProducerType type);
    void payBack(TownData& town) const;
    void createRoads(TownData& town);

    KingdomData& _kingdom;
    const RegionTemplateRepository& _regions;
    const TownTemplateRepository& _towns;
    const ProducerTemplateRepository& _producers;
    const ConfigService& _config;
    ProducerUpgradeService& _upgrades;
    TownLevelService& _levels;
    TradeCalculationService& _trade;
};
