#pragma once
#include "engine/core/container.hpp"
#include "kingdom_data.hpp"

class BluePrintService;
class ConfigService;
class MessagingService;
class ProducerBluePrintService;
class ProductionBonusService;
class SoftCurrencyService;

// What producers earn. It keeps their records up to date while bonuses come and go.
class ProducerOutputCalculationService : public engine::Hooks {
public:
    ProducerOutputCalculationService(KingdomData& kingdom, const ConfigService& config, ProductionBonusService& adBonus,
                                     BluePrintService& bluePrints, const ProducerBluePrintService& boosts);

    // In one tick; a negative level is the current one. A blueprint's boost is always that of the current level.
    double CalculateMoneyProduction(const ProducerData& producer, int level = -1) const;
    double CalculateGloryProduction(const ProducerData& producer, int level = -1) const;
    CurrencyAmounts ProductionPerSecond(const TownData& town) const;  // at the pace without the foreman

    void Refresh(TownData& town) const;

private:
    void Tick(float) override { followAdBonus(); }
    void followAdBonus();
    void refreshAll();
    CurrencyAmounts baseOutput(const ProducerData& producer, int level) const;

    KingdomData& _kingdom;
    const ConfigService& _config;
    const ProductionBonusService& _adBonus;
    const ProducerBluePrintService& _boosts;
    double _adFactor;  // with which the records were made
    engine::Subscription _extensions, _plans;
};

// Some levels of a producer that could be bought.
struct ProducerSimulationData {
    ProducerData* Data = nullptr;
    int StartOutputLevel = 0;
    int UpgradeCount = 0;

    int FinalOutputLevel() const { return StartOutputLevel + UpgradeCount; }
};

enum class UpgradeObstacle { None, TownNotBuilt, Requirements, Money };

// Sells the levels of producers; to build one is to buy its first. It keeps their prices and flags up to date.
class ProducerUpgradeService : public engine::Hooks {
public:
    ProducerUpgradeService(const ConfigService& config, SoftCurrencyService& currencies,
                           const ProducerOutputCalculationService& output, MessagingService& messages);

    UpgradeObstacle CheckUpgrade(const ProducerData& producer) const;
    bool UpgradeOutputLevelOfProducer(ProducerData& producer);

    // These ask for Money only. Orders are for one town, and are refused once a level is no longer their start.
    double CostsOf(const ProducerSimulationData& order) const;
    bool Buy(const std::vector<ProducerSimulationData>& orders);
    bool MultipleOutputUpgradesForProducer(ProducerData& producer, int count);

    // Of a kind that is missing for the next level; throws for any other. -1 without a producer or a kind.
    int GetRequiredLevelOf(const ProducerData* producerToBuild, ProducerType requiredType) const;
    void CheckUpgradeRequirementsFulfilledFor(ProducerData& producer);

    void Reset(ProducerData& producer);
    void Refresh(TownData& town);  // all that follows from its producers' levels

private:
    void checkMoney(TownData& town);

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    const ProducerOutputCalculationService& _output;
    MessagingService& _messages;
    engine::Subscription _earnings, _expenses;
};

// The producers of the whole kingdom in figures.
class ProducerLevelService {
public:
    explicit ProducerLevelService(const KingdomData& kingdom) : _kingdom(kingdom) {}

    int ProducersBuilt() const;
    int CurrentMaxProducerOutputLevel() const;

private:
    const KingdomData& _kingdom;
};
