#pragma once
// The two managers that a town can hire for diamonds.
#include "producers.hpp"

class TimeSyncService;

// Developer's options for testing the managers.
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

    double Cost() const;  // diamonds for hiring the foreman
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

// As many levels of one producer as the Money can buy, with the levels of other producers that they require.
struct StartProducerSimulationData {
    std::vector<ProducerSimulationData> Simulations;  // the last one is that of the producer itself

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

    double Cost() const;  // diamonds for hiring the master builder
    void Hire(TownData& town);

    ManagerObstacle Check(TownData& town) const;
    SimulationResult Simulate(TownData& town) const;
    bool Apply(const SimulationResult& result);  // fails if the Money was spent or a level has changed meanwhile

private:
    SimulationResult simulate(ProducerData& producer) const;
    double gainOf(const SimulationResult& option) const;

    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
    ProducerUpgradeService& _upgrades;
    MessagingService& _messages;
    const ManagerCheats& _cheats;
};
