/*
 * Measures how long a far advanced kingdom takes to run, to be credited for time away, to be
 * written and to be read. The benchmarks build the same kingdom outside the timed loop and report
 * a count beside the time, which shows that the work really took place. Writing and reading share
 * a helper that enlarges the kingdom and sends it to the test server.
 */
#include "benchmarks.hpp"
#include "economy/kingdom_repository.hpp"
#include "economy/producers.hpp"
#include "economy/production.hpp"
#include "economy/test_kingdom.hpp"
#include "economy/wallets.hpp"
#include "foundation/messaging_service.hpp"

namespace {

// All ten towns are built, and their producers have high levels.
struct LateKingdom : TestKingdom {
    LateKingdom() : TestKingdom({.From = Balance::Shipped}) {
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
    // Accepts the arguments of whatever event it is subscribed to, so one counter serves five
    // sources.
    const auto notice = [&](auto&&...) { ++notices; };
    views.push_back(game.First.MoneyAdded.Subscribe(notice));
    views.push_back(game.First.GloryAdded.Subscribe(notice));
    views.push_back(game.Get<OfflineTimeService>().OnOfflineTimeChange.Subscribe(notice));
    views.push_back(game.Get<MessagingService>().Subscribe(TownEvents::CurrencyEarned, notice));
    views.push_back(game.Get<MessagingService>().Subscribe(ProducerEvents::ProducerTickFinished, notice));
    for (auto _ : state)
        for (int frame = 0; frame < 3600 * 60; ++frame) game.Pass(engine::World::FrameSeconds);
    // The counter runs through all iterations, so it is divided to give the notices of one hour.
    ShowMeasured(state, "notices", notices / double(state.iterations()));
}
BENCHMARK(AnHourWithOneTownOpenAndNineBehindIt)->Unit(benchmark::kMillisecond);

void CreditingEightHoursOffline(benchmark::State& state) {
    LateKingdom game;
    int paidTowns = 0;
    for (auto _ : state) {
        // The eight hours pass in a single step of 28800 seconds.
        game.Pass(8 * 3600);
        paidTowns = 0;
        for (TownData* town : game.Kingdom.GetTownDatas()) {
            // Counted before the grant, so it tells whether the time away left earnings. The count
            // starts anew in each iteration, and the last one is reported.
            paidTowns += !town->OfflineTimeEarnings.IsEmpty();
            game.Get<OfflineTimeService>().GrantEarnings(*town);
        }
    }
    ShowMeasured(state, "towns", paidTowns);
}
BENCHMARK(CreditingEightHoursOffline)->Unit(benchmark::kMillisecond)->Iterations(Times(100));

// Gives every town all 19 kinds of producer, which is more than the templates contain.
void save(LateKingdom& game) {
    for (TownData* town : game.Kingdom.GetTownDatas())
        for (int type = int(ProducerType::Farm); type <= int(ProducerType::Artist); ++type)
            town->Producers.try_emplace(ProducerType(type), town->Producers.begin()->second);
    // Forgets earlier messages, so that they do not pile up over the iterations.
    game.Server.Sent.clear();
    game.Get<Repositories>().SaveData();
    game.Saves.Save();
    // Lets pending work be handled without moving the game's clock. The data has to be in the
    // repositories before Save, and this pass follows it.
    game.Pass(0);
}

void WritingALateKingdom(benchmark::State& state) {
    LateKingdom game;
    for (auto _ : state) save(game);
    ShowMeasured(state, "producers", game.Get<ProducerLevelService>().ProducersBuilt());
    // Takes the size of the last message sent, so at least one save must have run.
    state.counters["bytes"] = double(game.Server.Sent.back().Body->size());
}
BENCHMARK(WritingALateKingdom)->Unit(benchmark::kMillisecond);

void ReadingALateKingdom(benchmark::State& state) {
    LateKingdom game;
    // Saving happens once and before the timing. The server then answers the loads with this
    // state.
    save(game);
    game.AnswerWithLastSave();
    std::size_t producers = 0;
    for (auto _ : state) {
        game.Saves.Load();
        game.Pass(0);
        // Made anew in each iteration, after the load, so that its construction from the loaded
        // data is measured too.
        KingdomDataRepository repository(game.Get<Repositories>(), game.Get<RegionTemplateRepository>());
        producers = 0;
        for (const auto& [regionID, region] : repository.Data().Regions)
            for (const auto& [id, town] : region.Towns) producers += town.Producers.size();
    }
    ShowMeasured(state, "producers", double(producers));
}
BENCHMARK(ReadingALateKingdom)->Unit(benchmark::kMillisecond);

}
