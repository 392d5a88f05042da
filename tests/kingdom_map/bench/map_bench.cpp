#include <epoxy/gl.h>

#include "benchmarks.hpp"
#include "economy/town_building.hpp"
#include "engine/device/window.hpp"
#include "engine/device/world/world_renderer.hpp"
#include "engine/scenery/scenery.hpp"
#include "kingdom_map/test_map.hpp"
#include "toolkit/camera/camera_handler.hpp"

namespace {

// A map on which every town of the mainland is built and all roads have carts. Clouds still cover the islands.
struct GrownMap : TestMap {
    GrownMap() : TestMap({.From = Balance::Shipped}) {
        for (TownData* town : Kingdom.GetRegionDataOfType(RegionName::GrasRegion)->GetTownDatas())
            Build(town->LocationID).EnemyDefeated = true;
        OpenMap();
        Play(10);
    }
};

void APictureOfTheMap(benchmark::State& state, float z, float sway) {
    const glm::ivec2 size{540, 960};
    GrownMap map;
    map.Seen<CameraService>().MoveTo({0, 0, z}, 0.1f);
    map.Frames(60);
    engine::Stage stage = *map.Seen<engine::Scenery>().Current();
    const engine::Window window("", size, engine::Window::Kind::InMemory);
    engine::WorldRenderer renderer{engine::QualityChooser(engine::Quality::Level(state.range()))};
    int frame = 0;
    const auto draw = [&](float reach) {
        const float step = reach * std::cos(frame++ * 0.1f);
        stage.Eye.z += step;
        stage.LookAt.z += step;
        stage.Seconds += 1 / 30.f;
        renderer.Draw(stage, size);
        glFinish();
    };
    while (frame < Times(64)) draw(0.1f);   // until the renderer knows the device
    while (frame < Times(160)) draw(sway);  // until everything in view has been painted once
    for (auto _ : state) draw(sway);
}

void atBothQualities(benchmark::internal::Benchmark* run) {
    run->Arg(int(engine::Quality::Level::Normal))->Arg(int(engine::Quality::Level::Light));
    run->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(Times(40));
}
BENCHMARK_CAPTURE(APictureOfTheMap, InlandDragged, 14, 0.1f)->Apply(atBothQualities);
BENCHMARK_CAPTURE(APictureOfTheMap, InlandAtRest, 14, 0)->Apply(atBothQualities);
BENCHMARK_CAPTURE(APictureOfTheMap, CoastDragged, -5, 0.1f)->Apply(atBothQualities);
BENCHMARK_CAPTURE(APictureOfTheMap, CoastAtRest, -5, 0)->Apply(atBothQualities);

void OpeningTheMap(benchmark::State& state) {
    GrownMap map;
    for (auto _ : state) {
        map.CloseMap();
        map.OpenMap();
    }
}
BENCHMARK(OpeningTheMap)->Unit(benchmark::kMillisecond);

void AFrameOfTheMap(benchmark::State& state) {
    GrownMap map;
    state.counters["props"] = map.Seen<engine::Scenery>().Current()->Props.size();
    ShowMeasured(state, "towns", map.Get<RegionTownsService>().CurrentNumberOfBuiltTowns());
    for (auto _ : state) map.Frames(1);
}
BENCHMARK(AFrameOfTheMap)->Unit(benchmark::kMicrosecond);

}
