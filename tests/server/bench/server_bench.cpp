#include <benchmark/benchmark.h>

#include "../caller.hpp"

// Sends a save game over the loopback interface, and waits until it is on the disk. That should take less than 20 ms.
static void LateGameIsStored(benchmark::State& state) {
    ServerWithPlayer fixture;
    // Both texts differ everywhere, so that no part of the file stays the same.
    const std::string saves[] = {SaveOf(LateGame(1)), SaveOf(LateGame(1000))};
    for (int i = 0; [[maybe_unused]] auto _ : state)
        if (fixture.player("POST /savegame", saves[++i % 2]).Status != 200) state.SkipWithError("refused");
    state.counters["bytes"] = double(saves[0].size());
}
BENCHMARK(LateGameIsStored)->UseRealTime()->Unit(benchmark::kMillisecond);

static void LateGameIsAnswered(benchmark::State& state) {
    ServerWithPlayer fixture;
    fixture.player("POST /savegame", SaveOf(LateGame(1)));
    for (auto _ : state)
        if (fixture.player("GET /savegame?key=LocalData").Text.size() < 100'000) state.SkipWithError("not there");
}
BENCHMARK(LateGameIsAnswered)->UseRealTime()->Unit(benchmark::kMillisecond);

// Measures the time until the first account exists. It includes the week that the rivals have played before.
static void NewServerStarts(benchmark::State& state) {
    for (auto _ : state) ServerWithPlayer();
}
BENCHMARK(NewServerStarts)->UseRealTime()->Unit(benchmark::kMillisecond);
