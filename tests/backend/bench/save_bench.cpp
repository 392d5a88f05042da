#include <benchmark/benchmark.h>

#include "backend/test_backend.hpp"
#include "engine/records/record_members.hpp"

using namespace engine;

namespace {

// A record with the size and structure of a producer or a town.
struct Record {
    static constexpr auto Version = "Record_v1";
    std::string Id = "GrasSettingTown7";
    int Level = 412, WorkerLevel = 37, Workers = 12;
    double Money = 1.2345678901234e57, Glory = 9.876543210987e21, Progress = 0.73125;
    bool IsBuilt = true, IsSeen = false;
    DateTime Since{2030, 5, 1, 12, 0, 0, DateTime::Utc};
    std::vector<int> Steps{1, 10, 25, 50, 100, 200};
    DESCRIBE(Record, (Id, Level, WorkerLevel, Workers, Money, Glory, Progress, IsBuilt, IsSeen, Since, Steps))
};
using Records = std::map<std::string, Record>;

// 190 producers, and 10 towns under each of the other keys.
struct LateGame : TestBackend {
    LateGame() {
        for (int key = 0; key <= int(SaveKey::DailyLeagueBonusData); ++key)
            for (int each = 0; each < (SaveKey(key) == SaveKey::ProducerDatas ? 190 : 10); ++each)
                All[SerializationKey(SaveKey(key))]["Item" + std::to_string(each)];
    }
    void Save() {
        for (const auto& [key, records] : All) Saves.Set(records, key);
        Saves.Save();
        Pass(0);
    }
    std::map<std::string, Records> All;
};

void WritingALateSaveGame(benchmark::State& state) {
    LateGame game;
    for (auto _ : state) {
        game.Server.Sent.clear();
        game.Save();
    }
    state.counters["bytes"] = double(game.Server.Sent.back().Body->size());
}
BENCHMARK(WritingALateSaveGame)->Unit(benchmark::kMillisecond);

void ReadingALateSaveGame(benchmark::State& state) {
    LateGame game;
    game.Save();
    game.AnswerWithLastSave();
    for (auto _ : state) {
        game.Saves.Load();
        game.Pass(0);
        for (auto& [key, records] : game.All) records = game.Saves.Get<Records>(key).value();
    }
}
BENCHMARK(ReadingALateSaveGame)->Unit(benchmark::kMillisecond);

}
