#pragma once
#include "economy/producers.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "test_kingdom.hpp"

// Plays with the shipped balance, without fights, items or ads: 45 minutes at first, then five visits of 12 minutes a
// day. This player is in all towns at once, always buys what gains most for its price, and beats every enemy town
// within reach. The player's boss towns begin anew after each session, and their rewards are not collected.
class GreedyPlayer {
public:
    struct Milestone {
        std::string What;  // "GrasSettingTown2 started", "GrasSettingTown2 level 0", "kingdom level 40", ...
        double Seconds;
        double Money;  // the highest sum of Money in all towns so far
    };
    std::vector<Milestone> Milestones;

    struct Week {
        int Levels;          // of all towns at its end, without boss towns
        double PaybackDays;  // of the best upgrade on sale after a visit, in the worst case
        double Money;        // the highest sum so far
    };
    std::vector<Week> Weeks;

    explicit GreedyPlayer(TestKingdom& game) : _game(game) {}
    virtual ~GreedyPlayer() = default;

    void Play(int days) {
        play(45);
        for (int day = 0; day < days; ++day) {
            if (day % 7 == 0) Weeks.push_back({});
            if (day == 7) _step = 60;  // each level takes hours by then
            for (double hour : {1.5, 4.0, 7.0, 10.0, 13.0}) {
                pass((day * 24 + hour) * 3600 - _seconds);
                play(12);
                Week& week = Weeks.back();
                week = {_game.Kingdom.PureKingdomLevel(), std::max(week.PaybackDays, paybackDays()), _maxMoney};
            }
        }
    }

    double SecondsUntil(const std::string& what) const {
        const auto found = std::ranges::find(Milestones, what, &Milestone::What);
        return found != Milestones.end() ? found->Seconds : std::numeric_limits<double>::infinity();
    }

protected:
    virtual void act() {}  // what the player does in each step besides raising towns

    void note(const std::string& what) {
        if (std::isinf(SecondsUntil(what))) Milestones.push_back({what, _seconds, _maxMoney});
    }

    double _seconds = 0;

private:
    void pass(double seconds) {
        _game.Pass(seconds);
        _seconds += seconds;
    }

    void play(int minutes) {
        for (int played = 0; played < minutes * 60; played += _step) {
            for (TownData* town : _game.Kingdom.GetTownDatas()) _game.Get<OfflineTimeService>().GrantEarnings(*town);
            _maxMoney = std::max(_maxMoney, _game.Get<TownService>().GetCurrencyOfAllTowns(SoftCurrency::Money));
            for (TownData* town : _game.Kingdom.GetTownDatas()) town->IsBuilt() ? visit(*town) : build(*town);
            noteLevels("kingdom", _game.Kingdom.Level, 20);
            act();
            pass(_step);
        }
    }

    void visit(TownData& town) {
        if (town.IsBossTown()) followSession(town);
        while (ProducerData* const best = bestBuyOf(town)) {
            _upgrades.UpgradeOutputLevelOfProducer(*best);
            note(town.LocationID + " has a " + engine::NameOf(best->ProducerType));
        }
        noteLevels(town.LocationID, town.Level, 5);

        const BossTownType boss = town.Template->bossTownType;
        if (!town.IsBossTown() || *town.Level < _game.Rules.BossTownUnlockRegionLevel(boss)) return;
        _towns.UnlockRegionBehind(boss);
        note("region " + std::to_string(town.DataParent->RegionID) + " mastered");
    }

    void followSession(TownData& town) {
        double& began = _sessions.try_emplace(&town, _seconds).first->second;
        if (_seconds - began < _game.Rules.BossTownTimer(town.Template->bossTownType)) return;
        _game.Get<TownService>().Reset(town);
        began = _seconds;
    }

    ProducerData* bestBuyOf(TownData& town) const {
        ProducerData* best = nullptr;
        double bestGain = 0;
        for (ProducerData* producer : town.GetProducerDatas()) {
            if (_upgrades.CheckUpgrade(*producer) != UpgradeObstacle::None) continue;
            const double next = _output.CalculateMoneyProduction(*producer, producer->OutputLevel + 1);
            const double gain = (next - producer->TotalMoneyPerTick) / producer->CurrentProducerCosts;
            if (gain > bestGain) {
                best = producer;
                bestGain = gain;
            }
        }
        return best;
    }

    double paybackDays() const {
        double best = std::numeric_limits<double>::infinity();
        for (TownData* town : _game.Kingdom.GetTownDatas())
            for (const ProducerData* producer : town->GetProducerDatas()) {
                if (!town->IsBuilt() || town->IsBossTown() || !producer->ProducerLevelUpgradeRequirementsFulfilled)
                    continue;
                const double next = _output.CalculateMoneyProduction(*producer, producer->OutputLevel + 1);
                best = std::min(best, producer->CurrentProducerCosts / (next - producer->TotalMoneyPerTick));
            }
        constexpr double ticksOfADay = 24 * 3600;
        return best / ticksOfADay;
    }

    void build(TownData& town) {
        if (_towns.CheckBuild(town) == BuildObstacle::Enemy) town.EnemyDefeated = true;
        if (_towns.StartBuildingTown(town)) note(town.LocationID + " started");
        _towns.FinishBuildingTown(town);
    }

    void noteLevels(const std::string& name, int level, int step) {
        for (int& next = _nextLevels[name]; next <= level; next += step) note(name + " level " + std::to_string(next));
    }

    TestKingdom& _game;
    RegionTownsService& _towns = _game.Get<RegionTownsService>();
    ProducerUpgradeService& _upgrades = _game.Get<ProducerUpgradeService>();
    const ProducerOutputCalculationService& _output = _game.Get<ProducerOutputCalculationService>();
    std::map<std::string, int> _nextLevels;
    std::map<const TownData*, double> _sessions;
    double _maxMoney = 0;
    int _step = 1;  // seconds
};
