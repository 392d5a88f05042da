#include "producers.hpp"

#include "blueprints.hpp"
#include "engine/core/assign.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/town_sections.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/text_tools.hpp"
#include "timed_bonus.hpp"
#include "wallets.hpp"

using Output = ProducerOutputCalculationService;

Output::ProducerOutputCalculationService(KingdomData& kingdom, const ConfigService& config,
                                         ProductionBonusService& adBonus, BluePrintService& bluePrints,
                                         const ProducerBluePrintService& boosts)
    : _kingdom(kingdom),
      _config(config),
      _adBonus(adBonus),
      _boosts(boosts),
      _adFactor(adBonus.Value()),
      _extensions(adBonus.OnBonusTimeExtended.Subscribe({this, &Output::followAdBonus})),
      _plans(bluePrints.OnChanged.Subscribe([this](const BluePrint& plan) {
          if (plan.State == BluePrintState::Claimed) refreshAll();
      })) {}

CurrencyAmounts Output::baseOutput(const ProducerData& producer, int level) const {
    if (level < 0) level = producer.OutputLevel;
    if (level <= 0) return {};
    const TownData& town = *producer.DataParent;
    const double trade = 1.0 + town.TradeBonusFromOtherTowns;
    const double layout = _config.ProducerProductionBonusOfLayout(town, producer.ProducerType);
    const double money = _config.ProducerMoneyOutput(producer.ProducerConfigType, level);
    const double glory = _config.ProducerGloryOutput(producer.ProducerConfigType, level);
    return CurrencyAmounts{money, glory * _boosts.ProducerBoost(producer, level)} * (trade * layout);
}

double Output::CalculateMoneyProduction(const ProducerData& producer, int level) const {
    return (baseOutput(producer, level) * _adFactor).Money;
}

double Output::CalculateGloryProduction(const ProducerData& producer, int level) const {
    return (baseOutput(producer, level) * _adFactor).Glory;
}

CurrencyAmounts Output::ProductionPerSecond(const TownData& town) const {
    return town.BaseProductionPerSecond * _adFactor;
}

void Output::Refresh(TownData& town) const {
    CurrencyAmounts all;
    for (ProducerData* producer : town.GetProducerDatas()) {
        const CurrencyAmounts base = baseOutput(*producer, producer->OutputLevel), total = base * _adFactor;
        all += base;
        producer->TotalMoneyPerTick = total.Money;
        producer->TotalGloryPerTick = total.Glory;
    }
    town.BaseProductionPerSecond = all * (1.0 / _config.ProductionTickInSeconds());
}

void Output::followAdBonus() {
    const double factor = _adBonus.Value();
    if (engine::Assign(_adFactor, factor)) refreshAll();
}

void Output::refreshAll() {
    for (TownData* town : _kingdom.GetTownDatas()) Refresh(*town);
}

ProducerUpgradeService::ProducerUpgradeService(const ConfigService& config, SoftCurrencyService& currencies,
                                               const Output& output, MessagingService& messages)
    : _config(config),
      _currencies(currencies),
      _output(output),
      _messages(messages),
      _earnings(messages.Subscribe(TownEvents::CurrencyEarned, {this, &ProducerUpgradeService::checkMoney})),
      _expenses(messages.Subscribe(TownEvents::CurrencySpent, {this, &ProducerUpgradeService::checkMoney})) {}

UpgradeObstacle ProducerUpgradeService::CheckUpgrade(const ProducerData& producer) const {
    if (!producer.DataParent->IsBuilt()) return UpgradeObstacle::TownNotBuilt;
    if (!producer.ProducerLevelUpgradeRequirementsFulfilled) return UpgradeObstacle::Requirements;
    return producer.EnoughMoneyForUpgrade ? UpgradeObstacle::None : UpgradeObstacle::Money;
}

bool ProducerUpgradeService::UpgradeOutputLevelOfProducer(ProducerData& producer) {
    return CheckUpgrade(producer) == UpgradeObstacle::None && MultipleOutputUpgradesForProducer(producer, 1);
}

bool ProducerUpgradeService::MultipleOutputUpgradesForProducer(ProducerData& producer, int count) {
    return Buy({{&producer, producer.OutputLevel, count}});
}

double ProducerUpgradeService::CostsOf(const ProducerSimulationData& order) const {
    double costs = 0;
    for (int step = 0; step < order.UpgradeCount && std::isfinite(costs); ++step)
        costs += _config.ProducerMoneyCost(order.Data->ProducerConfigType, double(order.StartOutputLevel) + step);
    return costs;
}

bool ProducerUpgradeService::Buy(const std::vector<ProducerSimulationData>& orders) {
    double costs = 0;
    for (const ProducerSimulationData& order : orders) {
        if (order.UpgradeCount < 1 || order.Data->OutputLevel != order.StartOutputLevel) return false;
        costs += CostsOf(order);
    }
    if (orders.empty()) return false;
    TownData& town = *orders.front().Data->DataParent;
    if (!town.IsBuilt() || !_currencies.RequestCurrency(town, SoftCurrency::Money, costs)) return false;

    for (const ProducerSimulationData& order : orders) {
        order.Data->MoneySpent = SaturatedSum(order.Data->MoneySpent, CostsOf(order));
        order.Data->OutputLevel = order.FinalOutputLevel();
    }
    Refresh(town);
    for (const ProducerSimulationData& order : orders)
        _messages.Broadcast(ProducerEvents::ProducerOutputLevelChange, *order.Data);
    return true;
}

static ProducerLevelRequirements nextRequirements(const ConfigService& config, const ProducerData& producer) {
    return config.ProducerLevelRequirementsForUpgrade(producer.ProducerConfigType, producer.OutputLevel + 1);
}

int ProducerUpgradeService::GetRequiredLevelOf(const ProducerData* producerToBuild, ProducerType requiredType) const {
    if (!producerToBuild || requiredType == ProducerType::Undefined) return -1;
    if (std::ranges::count(*producerToBuild->BuildingRequirmentsNotFulfilledProducerTypes, requiredType) == 0)
        throw std::invalid_argument(
            Format("The producer of type {0} is not required to build producer of type {1} or the requirement is "
                   "already fulfilled",
                   engine::NameOf(requiredType), engine::NameOf(producerToBuild->ProducerType)));
    for (const auto& requirement : nextRequirements(_config, *producerToBuild))
        if (requirement._producerType == requiredType) return requirement._requiredLevel;
    return -1;
}

void ProducerUpgradeService::CheckUpgradeRequirementsFulfilledFor(ProducerData& producer) {
    std::vector<ProducerType> unmet;
    for (const auto& [type, level] : nextRequirements(_config, producer)) {
        const ProducerData* const other = producer.DataParent->GetProducerDataOfLocation(type);
        if (other && *other->OutputLevel < level && std::ranges::count(unmet, type) == 0) unmet.push_back(type);
    }
    producer.BuildingRequirmentsNotFulfilledProducerTypes = unmet;
    if (producer.ProducerLevelUpgradeRequirementsFulfilled == unmet.empty()) return;
    producer.ProducerLevelUpgradeRequirementsFulfilled = unmet.empty();
    _messages.Broadcast(ProducerEvents::ProducerLevelUpgradeRequirementsFulfilled, producer);
}

void ProducerUpgradeService::Reset(ProducerData& producer) {
    producer.MoneySpent = 0;
    producer.OutputLevel = 0;
    Refresh(*producer.DataParent);
    _messages.Broadcast(ProducerEvents::ProducerOutputLevelChange, producer);
}

void ProducerUpgradeService::Refresh(TownData& town) {
    _output.Refresh(town);
    for (ProducerData* producer : town.GetProducerDatas()) {
        producer->CurrentProducerCosts = CostsOf({producer, producer->OutputLevel, 1});
        CheckUpgradeRequirementsFulfilledFor(*producer);
    }
    checkMoney(town);
}

void ProducerUpgradeService::checkMoney(TownData& town) {
    for (ProducerData* producer : town.GetProducerDatas()) {
        const bool isEnough = Covers(town.Currencies.Money, producer->CurrentProducerCosts);
        if (producer->EnoughMoneyForUpgrade == isEnough) continue;
        producer->EnoughMoneyForUpgrade = isEnough;
        _messages.Broadcast(ProducerEvents::ProducerOutputLevelUpgradePossibleChange, *producer);
    }
}

int ProducerLevelService::ProducersBuilt() const {
    int count = 0;
    for (TownData* town : _kingdom.GetTownDatas())
        for (const ProducerData* producer : town->GetProducerDatas()) count += *producer->OutputLevel > 0;
    return count;
}

int ProducerLevelService::CurrentMaxProducerOutputLevel() const {
    int level = 0;
    for (TownData* town : _kingdom.GetTownDatas())
        for (const ProducerData* producer : town->GetProducerDatas()) level = std::max(level, *producer->OutputLevel);
    return level;
}
