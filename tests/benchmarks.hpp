#pragma once
#include <benchmark/benchmark.h>

#include <cstdlib>

// Shows beside a benchmark's time how much it has worked on. A benchmark that had nothing to work on fails:
//     ShowMeasured(state, "producers", town.Producers.size());
inline void ShowMeasured(benchmark::State& state, const std::string& what, double amount) {
    if (amount > 0) state.counters[what] = amount;
    else state.SkipWithError(("there are no " + what + " to measure").c_str());
}

// How often something is repeated. With BENCHMARK_ONCE in the environment it is done once, which only shows that the
// benchmark still works.
inline int Times(int count) { return std::getenv("BENCHMARK_ONCE") ? 1 : count; }
