#include <benchmark/benchmark.h>

#include "economy/kingdom_repository.hpp"
#include "economy/producers.hpp"
#include "economy/production.hpp"
#include "economy/test_kingdom.hpp"
#include "economy/wallets.hpp"

namespace {

// All ten towns are built, and their producers have high levels.
struct LateKingdom : TestKingdom {
    LateKingdom() {
        for (TownData* town : Kingdom.GetTownDatas()) {
            Get<SoftCurrencyService>().AddCurrencies(Build(town->LocationID), {1.2345678901234e18, 9.87654321e8});
            for (ProducerData* producer : town->GetProducerDatas())
                Get<ProducerUpgradeService>().MultipleOutputUpgradesForProducer(*producer, 80);
        }
        Open(First);
    }
};

void AnHourWithOneTownOpenAndNineBehindIt(benchmark::State& state) {
    LateKingdom game;
    std::vector<engine::Subscription> views;
    int notices = 0;
    const auto notice = [&](auto&&...) { ++notices; };
    views.push_back(game.First.MoneyAdded.Subscribe(notice));
    views.push_back(game.First.GloryAdded.Subscribe(notice));
    views.push_back(game.Get<OfflineTimeService>().OnOfflineTimeChange.Subscribe(notice));
    views.push_back(game.Get<MessagingService>().Subscribe(TownEvents::CurrencyEarned, notice));
    views.push_back(game.Get<MessagingService>().Subscribe(ProducerEvents::ProducerTickFinished, notice));
    for (auto _ : state)
        for (int frame = 0; frame < 3600 * 60; ++frame) game.Pass(engine::World::FrameSeconds);
    state.counters["notices"] = notices / double(state.iterations());
}
BENCHMARK(AnHourWithOneTownOpenAndNineBehindIt)->Unit(benchmark::kMillisecond);

void CreditingEightHoursOffline(benchmark::State& state) {
    LateKingdom game;
    for (auto _ : state) {
        game.Pass(8 * 3600);
        for (TownData* town : game.Kingdom.GetTownDatas()) game.Get<OfflineTimeService>().GrantEarnings(*town);
    }
}
BENCHMARK(CreditingEightHoursOffline)->Unit(benchmark::kMillisecond)->Iterations(100);

// Gives every town all 19 kinds of producer, which is more than the templates contain.
void save(LateKingdom& game) {
    for (TownData* town : game.Kingdom.GetTownDatas())
        for (int type = int(ProducerType::Farm); type <= int(ProducerType::Artist); ++type)
            town->Producers.try_emplace(ProducerType(type), town->Producers.at(ProducerType::Farm));
    game.Server.Sent.clear();
    game.Get<Repositories>().SaveData();
    game.Saves.Save();
    game.Pass(0);
}

void WritingALateKingdom(benchmark::State& state) {
    LateKingdom game;
    for (auto _ : state) save(game);
    state.counters["bytes"] = double(game.Server.Sent.back().Body->size());
}
BENCHMARK(WritingALateKingdom)->Unit(benchmark::kMillisecond);

void ReadingALateKingdom(benchmark::State& state) {
    LateKingdom game;
    save(game);
    game.Server.Replies["GET /savegame"] = {{R"({"success":true,)" + game.Server.Sent.back().Body->substr(1)}};
    std::size_t producers = 0;
    for (auto _ : state) {
        game.Saves.Load();
        game.Pass(0);
        KingdomDataRepository repository(game.Get<Repositories>());
        producers = 0;
        for (const auto& [regionID, region] : repository.Data().Regions)
            for (const auto& [id, town] : region.Towns) producers += town.Producers.size();
    }
    state.counters["producers"] = double(producers);
}
BENCHMARK(ReadingALateKingdom)->Unit(benchmark::kMillisecond);

}
