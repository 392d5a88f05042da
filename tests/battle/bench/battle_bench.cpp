#include "battle/duel.hpp"
#include "benchmarks.hpp"
#include "foundation/config/config.hpp"

namespace {

// A fight that does not end, because neither building can be destroyed.
struct LongFight : BattleData {
    LongFight() : BattleData(Balance::Shipped) {
        Config.Numbers.clashConfigs._siegeCampHealth = 1e9f;
        Place.Defender.MaxHealth = 1e9f;
        PrepareMatch(Place, StartDeck(), StartDeck());
    }

    Arena Place{Config};
};

void AFightOfTwoMinutesWithTheAI(benchmark::State& state) {
    LongFight fight;
    std::uint64_t seed = 0;
    for (auto _ : state) benchmark::DoNotOptimize(PlayFight(fight.Place, Tactic::RandomLane, ++seed, 120));
    ShowMeasured(state, "units", fight.Place.Fight->State.AllUnits().size());
}
BENCHMARK(AFightOfTwoMinutesWithTheAI)->Unit(benchmark::kMillisecond);

// Eight units on each side walk for ten seconds, and then fight. None of them dies.
void AStepWithSixteenUnits(benchmark::State& state) {
    LongFight fight;
    fight.Place.Defender.DefendingDeck.clear();
    Battle& battle = fight.Place.Open();
    for (int number = 0; number < 16; ++number) {
        const auto card = std::make_shared<UnitTemplate>(*fight.CardOf(number % 4 < 2 ? "SteamAxe" : "SteamRifleman"));
        card->UnitCreationData.MaxHitpoints = 1e6f;
        battle.State.Lanes[number / 2 % 3].SpawnUnit(card, UnitAllegiance(number % 2));
    }
    battle.Start();
    for (auto _ : state) battle.Step(StepSeconds);
    ShowMeasured(state, "units", battle.State.AllUnits().size());
}
BENCHMARK(AStepWithSixteenUnits)->Unit(benchmark::kMicrosecond)->Iterations(Times(7200));

}
