#include <benchmark/benchmark.h>

#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_check.hpp"
#include "foundation/config/expression.hpp"

static void EvaluateAFormula(benchmark::State& state, const char* text) {
    const Expression formula = text;
    for (int level = 0; auto _ : state) benchmark::DoNotOptimize(formula.Evaluate(++level % 200));
}
BENCHMARK_CAPTURE(EvaluateAFormula, output, "72*x");
BENCHMARK_CAPTURE(EvaluateAFormula, price, "0.8*4320*1.15^x");
BENCHMARK_CAPTURE(EvaluateAFormula, longest, "(1000*(x+1)^5.5+350) * 1000000");

static void AskForAPriceInATown(benchmark::State& state) {
    const TestConfig config(Balance::Shipped);
    for (int level = 0; auto _ : state)
        benchmark::DoNotOptimize(
            config.ProducerMoneyCost({1, "GrasSettingTown6"}, ProducerType::Casino, ++level % 200));
}
BENCHMARK(AskForAPriceInATown);

static void ReadTheWholeConfiguration(benchmark::State& state) {
    const std::string text = ConfigText(Balance::Shipped);
    for (auto _ : state) benchmark::DoNotOptimize(Config::FromJson(text));
}
BENCHMARK(ReadTheWholeConfiguration)->Unit(benchmark::kMillisecond);

static void CheckTheWholeConfiguration(benchmark::State& state) {
    const std::string text = ConfigText(Balance::Shipped);
    for (auto _ : state) benchmark::DoNotOptimize(CheckConfig(text));
}
BENCHMARK(CheckTheWholeConfiguration)->Unit(benchmark::kMillisecond);
