#pragma once
// The two helpers that a town can hire for diamonds. How often they work in a day is the shop's matter.
#include "producers.hpp"

class TimeSyncService;

// What a developer may change for trying the managers out.
struct ManagerCheats {
    bool WorkInBossTowns = false;
    std::optional<double> BonusHours;
};

enum class ManagerObstacle { None, BossTown, NotHired, AlreadyAtWork, Money };

// The foreman, who distributes the workers of a town so that it runs faster for some hours.
class WorkerManagerService : public engine::Hooks {
public:
    WorkerManagerService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock,
                         const ManagerCheats& cheats)
        : _kingdom(kingdom), _config(config), _clock(clock), _cheats(cheats) {}

    double Cost() const;  // of hiring
    void Hire(TownData& town) const;
    void Dismiss(TownData& town) const;

    ManagerObstacle Check(const TownData& town) const;
    bool ActivateBonus(TownData& town) const;
    double BonusHours() const;
    double RemainingSeconds(const TownData& town) const;
    float FactorAt(const TownData& town, engine::DateTime utc) const;

private:
    void Initialize() override;
    void Tick(float) override;
    void refresh(TownData& town) const;

    KingdomData& _kingdom;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    const ManagerCheats& _cheats;
};

// As many levels of one producer as the Money allows, and those of others that it needs on the way.
struct StartProducerSimulationData {
    std::vector<ProducerSimulationData> Simulations;  // its own is the last

    const std::vector<ProducerSimulationData>& GetAllSimDatas() const { return Simulations; }
};

// The master builder, who finds the producer that gains most for the Money of a town, and buys its levels in one go.
class MaximizeEfficiencyService {
public:
    struct SimulationResult {
        StartProducerSimulationData BestOption;  // empty if nothing can be bought
        double BestOptionCosts = 0;
    };

    MaximizeEfficiencyService(const ConfigService& config, const ProducerOutputCalculationService& output,
                              ProducerUpgradeService& upgrades, MessagingService& messages, const ManagerCheats& cheats)
        : _config(config), _output(output), _upgrades(upgrades), _messages(messages), _cheats(cheats) {}

    double Cost() const;  // of hiring
    void Hire(TownData& town);

    ManagerObstacle Check(TownData& town) const;
    SimulationResult Simulate(TownData& town) const;
    bool Apply(const SimulationResult& result);  // not if the Money or the levels are no longer there

private:
    SimulationResult simulate(ProducerData& producer) const;
    double gainOf(const SimulationResult& option) const;

    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
    ProducerUpgradeService& _upgrades;
    MessagingService& _messages;
    const ManagerCheats& _cheats;
};
