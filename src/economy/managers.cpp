#include "managers.hpp"

#include <ranges>

#include "backend/time_sync_service.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"
#include "foundation/config/town_sections.hpp"
#include "foundation/messaging_service.hpp"

static ManagerObstacle checkHired(const TownData& town, bool isHired, const ManagerCheats& cheats) {
    if (town.IsBossTown() && !cheats.WorkInBossTowns) return ManagerObstacle::BossTown;
    return isHired ? ManagerObstacle::None : ManagerObstacle::NotHired;
}

double WorkerManagerService::Cost() const { return Section<PowerUpConfig>(_config).managerCost[UsageType::Distribute]; }

void WorkerManagerService::Hire(TownData& town) const { town.WorkerManagerData.Recruited = true; }

void WorkerManagerService::Dismiss(TownData& town) const {
    town.WorkerManagerData.BonusExpires = {};
    refresh(town);
    town.WorkerManagerData.Recruited = false;
}

ManagerObstacle WorkerManagerService::Check(const TownData& town) const {
    if (RemainingSeconds(town) > 0) return ManagerObstacle::AlreadyAtWork;
    return checkHired(town, town.WorkerManagerData.Recruited, _cheats);
}

bool WorkerManagerService::ActivateBonus(TownData& town) const {
    const ManagerObstacle obstacle = Check(town);
    if (obstacle != ManagerObstacle::None) {
        engine::LogWarning(obstacle == ManagerObstacle::AlreadyAtWork
                               ? "The worker manager bonus is already active"
                               : "The worker manager is not recruited in this town");
        return false;
    }
    town.WorkerManagerData.BonusExpires = _clock.UtcNow() + engine::TimeSpan::FromHours(BonusHours());
    refresh(town);
    return true;
}

double WorkerManagerService::BonusHours() const {
    return _cheats.BonusHours.value_or(_config.WorkerManagerBonusDuration());
}

double WorkerManagerService::RemainingSeconds(const TownData& town) const {
    return _clock.SecondsUntil(town.WorkerManagerData.BonusExpires);
}

float WorkerManagerService::FactorAt(const TownData& town, engine::DateTime utc) const {
    return utc < town.WorkerManagerData.BonusExpires ? _config.WorkerManagerBonusFactor() : 1;
}

void WorkerManagerService::Initialize() {
    for (TownData* town : _kingdom.GetTownDatas())
        _clock.Limit(town->WorkerManagerData.BonusExpires, engine::TimeSpan::FromHours(BonusHours()));
    Tick(0);
}

void WorkerManagerService::Tick(float) {
    const engine::DateTime now = _clock.UtcNow();
    for (TownData* town : _kingdom.GetTownDatas())
        if (*town->WorkerManagerData.BonusActive != (now < town->WorkerManagerData.BonusExpires)) refresh(*town);
}

// Sets the factor before BonusActive, so that observers of BonusActive already find the right factor.
void WorkerManagerService::refresh(TownData& town) const {
    WorkerManagerData& foreman = town.WorkerManagerData;
    const bool isActive = RemainingSeconds(town) > 0;
    if (isActive) foreman.BonusFactor = _config.WorkerManagerBonusFactor();
    foreman.BonusActive = isActive;
    if (!isActive) foreman.BonusFactor = 1;
}

namespace {

constexpr int maxLevelsAtOnce = 1000;  // limits the loop in case the price never grows

// A calculation of which levels the Money could buy. Nothing is bought yet.
struct Plan {
    const ConfigService* Config;
    double MoneyLeft;
    std::vector<ProducerSimulationData> Orders = {};

    ProducerSimulationData& OrderOf(ProducerData& producer) {
        const auto found = std::ranges::find(Orders, &producer, &ProducerSimulationData::Data);
        return found != Orders.end() ? *found
                                     : Orders.emplace_back(ProducerSimulationData{&producer, producer.OutputLevel});
    }

    // Adds one level, after all levels of other producers that it requires. If the requirements lead through more
    // producers than the town has, they form a circle, and this fails.
    bool Raise(ProducerData& producer, std::size_t depth = 0) {
        TownData& town = *producer.DataParent;
        const int level = OrderOf(producer).FinalOutputLevel();
        if (depth > town.Producers.size()) return false;
        const auto requirements = Config->ProducerLevelRequirementsForUpgrade(producer.ProducerConfigType, level + 1);
        for (const auto& [type, required] : requirements) {
            ProducerData* const other = town.GetProducerDataOfLocation(type);
            while (other && OrderOf(*other).FinalOutputLevel() < required)
                if (!Raise(*other, depth + 1)) return false;
        }
        const double price = Config->ProducerMoneyCost(producer.ProducerConfigType, level);
        if (!Covers(MoneyLeft, price)) return false;
        MoneyLeft -= price;
        ++OrderOf(producer).UpgradeCount;
        return true;
    }
};

}

using Maximize = MaximizeEfficiencyService;

double Maximize::Cost() const { return Section<PowerUpConfig>(_config).managerCost[UsageType::Maximize]; }

void Maximize::Hire(TownData& town) {
    town.MultiBuildUnlocked = true;
    _messages.Broadcast(TownEvents::MaximizeEfficiencyUnlocked, true);
}

ManagerObstacle Maximize::Check(TownData& town) const {
    const ManagerObstacle obstacle = checkHired(town, town.MultiBuildUnlocked, _cheats);
    if (obstacle != ManagerObstacle::None) return obstacle;
    return Simulate(town).BestOption.Simulations.empty() ? ManagerObstacle::Money : ManagerObstacle::None;
}

Maximize::SimulationResult Maximize::Simulate(TownData& town) const {
    SimulationResult best;
    for (ProducerData* producer : town.GetProducerDatas())
        if (SimulationResult option = simulate(*producer); gainOf(option) > gainOf(best)) best = std::move(option);
    return best;
}

Maximize::SimulationResult Maximize::simulate(ProducerData& producer) const {
    Plan plan{&_config, producer.DataParent->Currencies.Money};
    Plan further = plan;
    for (int count = 0; count < maxLevelsAtOnce && further.Raise(producer); ++count) plan = further;

    SimulationResult result;
    for (const ProducerSimulationData& order : plan.Orders | std::views::reverse) {
        if (order.UpgradeCount == 0) continue;
        result.BestOption.Simulations.push_back(order);
        result.BestOptionCosts += _upgrades.CostsOf(order);
    }
    return result;
}

// The additional Money per tick for each unit of Money spent.
double Maximize::gainOf(const SimulationResult& option) const {
    double gain = 0;
    for (const ProducerSimulationData& order : option.BestOption.Simulations)
        gain += _output.CalculateMoneyProduction(*order.Data, order.FinalOutputLevel()) - order.Data->TotalMoneyPerTick;
    return gain / std::max(option.BestOptionCosts, 1.0);
}

bool Maximize::Apply(const SimulationResult& result) {
    const std::vector<ProducerSimulationData>& orders = result.BestOption.Simulations;
    if (orders.empty()) return false;
    const TownData& town = *orders.back().Data->DataParent;
    return checkHired(town, town.MultiBuildUnlocked, _cheats) == ManagerObstacle::None && _upgrades.Buy(orders);
}
