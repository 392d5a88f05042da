#include "towns.hpp"

#include <ranges>

#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "managers.hpp"
#include "selectable_id.hpp"
#include "wallets.hpp"

static constexpr int maxLevelsAtOnce = 10'000;  // limits the loop in case the threshold never grows

static auto builtTowns(const KingdomData& kingdom) {
    return kingdom.GetTownDatas() | std::views::filter(&TownData::IsBuilt);
}

float TradeCalculationService::CalculateTradePower(const TownData& startTown) const {
    return float(std::max(*startTown.Level, 0) * _config.TownLevelToTradingPower());
}

void TradeCalculationService::Refresh() {
    for (TradeRoadData& road : _kingdom.TradeNetwork.Roads) {
        road.TradeBonus = CalculateTradePower(*road.StartTown);
        road.Enabled = road.StartTown->IsBuilt() && road.EndTown->IsBuilt();
    }
    for (TownData* town : _kingdom.GetTownDatas()) {
        float bonus = 0;
        for (const TradeRoadData& road : _kingdom.TradeNetwork.Roads)
            if (road.Enabled && road.EndTown == town) bonus += road.TradeBonus;
        if (town->TradeBonusFromOtherTowns == bonus) continue;
        town->TradeBonusFromOtherTowns = bonus;
        _output.Refresh(*town);
    }
}

TownLevelService::TownLevelService(KingdomData& kingdom, const ConfigService& config, SoftCurrencyService& currencies,
                                   HardCurrencyService& diamonds, BuildingMaterialService& material,
                                   TradeCalculationService& trade, MessagingService& messages)
    : _kingdom(kingdom),
      _config(config),
      _currencies(currencies),
      _diamonds(diamonds),
      _material(material),
      _trade(trade),
      _messages(messages),
      _earnings(messages.Subscribe(TownEvents::CurrencyEarned, {this, &TownLevelService::onEarned})) {}

void TownLevelService::onEarned(TownData& town) {
    if (!_isPaying) CheckLevelUp(town);
}

int TownLevelService::levelFor(const TownData& town, double glory) const {
    int level = town.Level;
    double spent = 0;
    while (level - town.Level < maxLevelsAtOnce) {
        const double threshold = _config.TownLayoutGloryToLevel(town, level);
        if (!(threshold > 0) || !Covers(glory, spent + threshold)) break;
        spent += threshold;
        ++level;
    }
    return level;
}

int TownLevelService::LevelWithEarnings(const TownData& town) const {
    return levelFor(town, town.Currencies.Glory + town.OfflineTimeEarnings.Glory);
}

// Observers are notified only once, even if the town rises by several levels.
void TownLevelService::CheckLevelUp(TownData& town) {
    if (!town.IsBuilt()) return;
    const int from = town.Level, level = levelFor(town, town.Currencies.Glory);
    if (level == from) return;

    double glory = 0, money = 0, diamonds = 0;
    for (int reached = from + 1; reached <= level; ++reached) {
        glory += _config.TownLayoutGloryToLevel(town, reached - 1);
        money += _config.TownLayoutMoneyGained(town, reached);
        diamonds += _config.TownLayoutDiamondsGained(town, reached);
    }
    _isPaying = true;
    _currencies.RequestCurrency(town, SoftCurrency::Glory, glory);
    _currencies.AddCurrency(town, SoftCurrency::Money, money);
    _isPaying = false;
    _diamonds.AddHardCurrency(diamonds);
    town.Level = level;
    _material.AddMaterial((level - from) * _config.TownBuildingCurrencyForLevel());
    followLevel(town);
}

void TownLevelService::Found(TownData& town) {
    town.Level = 0;  // set before Built, so that no observer finds a built town without a level
    town.TownBuildData.Built = true;
    followLevel(town);
}

void TownLevelService::SetLevel(TownData& town, int level) {
    town.Level = level;
    followLevel(town);
}

void TownLevelService::followLevel(TownData& town) {
    CheckTownHallUnlocked(town);
    _trade.Refresh();
    CalculateKingdomLevel();
    _messages.Broadcast(TownEvents::TownLevelChanged, town);
}

void TownLevelService::CheckTownHallUnlocked(TownData& town) const {
    if (*town.Level >= _config.TownTemplateTownHallUnlockLevel(town)) town.TownHallUnlocked = true;
}

void TownLevelService::CalculateKingdomLevel() {
    int level = 0;
    for (const TownData* town : builtTowns(_kingdom)) level += town->Level;
    _kingdom.Level = level;
}

double TownService::GetCurrencyOfAllTowns(SoftCurrency currency) const {
    double total = 0;
    for (const TownData* town : builtTowns(_kingdom)) total = SaturatedSum(total, town->Currencies[currency]);
    return total;
}

bool TownService::RequestCurrencyOfAllTowns(SoftCurrency currency, double amount) {
    const double total = GetCurrencyOfAllTowns(currency);
    if (!Covers(total, amount)) return false;
    if (amount == 0) return true;
    const double share = amount / total;  // at most 1, so that rounding cannot take more than a town has
    for (TownData* town : builtTowns(_kingdom))
        _currencies.RequestCurrency(*town, currency, town->Currencies[currency] * share);
    return true;
}

static constexpr double minProduction = 30;

static double productionOf(const KingdomData& kingdom, const ProducerOutputCalculationService& output,
                           SoftCurrency currency, double seconds) {
    CurrencyAmounts total;
    for (const TownData* town : builtTowns(kingdom)) total += output.ProductionPerSecond(*town) * seconds;
    return total[currency];
}

double TownService::GetProductionOfAllTowns(SoftCurrency currency, double seconds) const {
    return std::max(productionOf(_kingdom, _output, currency, seconds), minProduction);
}

void TownService::AddProductionToAllTowns(SoftCurrency currency, double seconds) {
    double missing = std::max(minProduction - productionOf(_kingdom, _output, currency, seconds), 0.0);
    for (TownData* town : builtTowns(_kingdom)) {
        const double production = (_output.ProductionPerSecond(*town) * seconds)[currency];
        _currencies.AddCurrency(*town, currency, production + std::exchange(missing, 0.0));
    }
}

void TownService::Reset(TownData& town) {
    for (ProducerData* producer : town.GetProducerDatas()) _upgrades.Reset(*producer);
    _currencies.Reset(town, {.Money = _config.TownTemplateStartMoney(town)});
    _foremen.Dismiss(town);
    town.OfflineTimeEarnings.Clear();
    town.MultiBuildUnlocked = false;
    town.TownHallUnlocked = false;
    town.LevelUpBonusData.LevelOfLastBonus = 0;

    // The reset removes the town hall and the workers' houses, so they cannot stay selected. The lots of producers
    // remain.
    ObjectSelectionData& selection = town.ObjectSelectionData;
    if (selection.IsOf(SelectableID::TownHall) || selection.IsOf(SelectableID::WorkerBuilding)) selection.Clear();
    if (town.IsBuilt()) _levels.SetLevel(town, 0);
}

TownBeginningService::TownBeginningService(const ConfigService& config, SoftCurrencyService& currencies,
                                           MessagingService& messages)
    : _config(config),
      _currencies(currencies),
      _arrivals(messages.Subscribe(TownEvents::TownLoaded, [this](TownData& town) { refill(town); })) {}

void TownBeginningService::refill(TownData& town) const {
    const auto isBuilt = [](const ProducerData* producer) { return *producer->OutputLevel >= 1; };
    const double lack = _config.TownTemplateStartMoney(town) - town.Currencies.Money;
    if (lack > 0 && std::ranges::none_of(town.GetProducerDatas(), isBuilt))
        _currencies.AddCurrency(town, SoftCurrency::Money, lack);
}
