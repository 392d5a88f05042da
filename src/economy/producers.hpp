#pragma once
#include "engine/core/container.hpp"
#include "kingdom_data.hpp"

class BluePrintService;
class ConfigService;
class MessagingService;
class ProducerBluePrintService;
class ProductionBonusService;
class SoftCurrencyService;

// Calculates what producers earn, and updates their records when a bonus begins or ends.
class ProducerOutputCalculationService : public engine::Hooks {
public:
    ProducerOutputCalculationService(KingdomData& kingdom, const ConfigService& config, ProductionBonusService& adBonus,
                                     BluePrintService& bluePrints, const ProducerBluePrintService& boosts);

    // These return the output of one tick at a level, with the boost that a blueprint gives there. A negative level
    // means the current one.
    double CalculateMoneyProduction(const ProducerData& producer, int level = -1) const;
    double CalculateGloryProduction(const ProducerData& producer, int level = -1) const;
    CurrencyAmounts ProductionPerSecond(const TownData& town) const;  // without the foreman's bonus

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
    double _adFactor;  // the bonus factor that the current records contain
    engine::Subscription _extensions, _plans;
};

// An order for several levels of a producer.
struct ProducerSimulationData {
    ProducerData* Data = nullptr;
    int StartOutputLevel = 0;
    int UpgradeCount = 0;

    int FinalOutputLevel() const { return StartOutputLevel + UpgradeCount; }
};

enum class UpgradeObstacle { None, TownNotBuilt, Requirements, Money };

// Sells levels of producers; building a producer means buying its first level. Updates the prices and flags in their
// records.
class ProducerUpgradeService : public engine::Hooks {
public:
    ProducerUpgradeService(const ConfigService& config, SoftCurrencyService& currencies,
                           const ProducerOutputCalculationService& output, MessagingService& messages);

    UpgradeObstacle CheckUpgrade(const ProducerData& producer) const;
    bool UpgradeOutputLevelOfProducer(ProducerData& producer);

    // These do not check the requirements. All orders must be for the same town. They fail if a producer's level has
    // changed since the order was made.
    double CostsOf(const ProducerSimulationData& order) const;
    bool Buy(const std::vector<ProducerSimulationData>& orders);
    bool MultipleOutputUpgradesForProducer(ProducerData& producer, int count);

    // The level that a missing requirement asks for. Throws if `requiredType` is not missing for the next level.
    // Returns -1 without a producer or a type.
    int GetRequiredLevelOf(const ProducerData* producerToBuild, ProducerType requiredType) const;
    void CheckUpgradeRequirementsFulfilledFor(ProducerData& producer);

    void Reset(ProducerData& producer);
    void Refresh(TownData& town);  // updates everything that depends on the levels of the town's producers

private:
    void checkMoney(TownData& town);

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    const ProducerOutputCalculationService& _output;
    MessagingService& _messages;
    engine::Subscription _earnings, _expenses;
};

// Statistics about the producers of the whole kingdom.
class ProducerLevelService {
public:
    explicit ProducerLevelService(const KingdomData& kingdom) : _kingdom(kingdom) {}

    int ProducersBuilt() const;
    int CurrentMaxProducerOutputLevel() const;

private:
    const KingdomData& _kingdom;
};
