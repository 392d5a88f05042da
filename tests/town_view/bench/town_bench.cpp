/*
 * Times two things in a grown town without drawing it: entering and leaving it, and a single frame
 * inside it. Building the town, and in the second run also entering it, happens before the loop
 * and is not timed.
 */
#include "benchmarks.hpp"
#include "economy/towns.hpp"
#include "engine/scenery/scenery.hpp"
#include "shell/conditions/setup.hpp"
#include "town_view/test_town.hpp"

namespace {

// The first town with all its producers at level 30. It is not drawn.
struct GrownTown : TestTown {
    GrownTown() : TestTown({.More = shell::conditions::Bind, .From = Balance::Shipped}) {
        for (const ProducerData* producer : First.GetProducerDatas()) Buy(producer->ProducerType, 30);
        Get<TownLevelService>().SetLevel(First, 30);
    }
};

void OpeningATown(benchmark::State& state) {
    GrownTown town;
    for (auto _ : state) {
        town.Enter();
        town.Leave();
    }
}
BENCHMARK(OpeningATown)->Unit(benchmark::kMillisecond);

void AFrameOfATown(benchmark::State& state) {
    GrownTown town;
    town.Enter();
    // Current() is dereferenced here, so the town must have been entered.
    state.counters["props"] = town.Seen<engine::Scenery>().Current()->Props.size();
    ShowMeasured(state, "producers", town.Get<ProducerLevelService>().ProducersBuilt());
    for (auto _ : state) town.Frames(1);
}
BENCHMARK(AFrameOfATown)->Unit(benchmark::kMicrosecond);

}
