/*
 * Times the drawing of eight towns, each in two qualities, with their producers at level 50. A
 * game is built, grown and run for sixty frames, and a copy of its stage is then drawn into a
 * window in memory, so the timed loop holds no game logic. Warm-up frames go through the same draw
 * as the timed ones.
 */
#include <epoxy/gl.h>

#include "benchmarks.hpp"
#include "economy/blueprints.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "engine/device/window.hpp"
#include "engine/device/world/world_renderer.hpp"
#include "engine/scenery/scenery.hpp"
#include "shell/conditions/setup.hpp"
#include "town_view/test_town.hpp"

static void grow(TestTown& game, TownData& town) {
    game.Get<RegionTownsService>().FinishBuildingTownWithDiamonds(town);
    for (BluePrint* bluePrint : game.Get<BluePrintService>().BluePrints()) bluePrint->State = BluePrintState::Claimed;
    for (ProducerData* producer : town.GetProducerDatas()) producer->OutputLevel = 50;
    game.Get<TownLevelService>().SetLevel(town, 30);
}

// Measures drawing a town with all its decor and its buildings in their last look, while the camera moves.
static void AGrownTownDragged(benchmark::State& state, const char* id) {
    const glm::ivec2 size{540, 960};
    TestTown game({.More = shell::conditions::Bind, .From = Balance::Shipped});
    TownData& town = *game.Get<KingdomData>().GetTownDataOfLocation(id);
    grow(game, town);
    game.Enter(town);
    game.Frames(60);
    engine::Stage stage = *game.Seen<engine::Scenery>().Current();
    // The window comes before the renderer, which needs its OpenGL context and is destroyed before
    // it.
    const engine::Window window("", size, engine::Window::Kind::InMemory);
    engine::WorldRenderer renderer{engine::QualityChooser(engine::Quality::Level(state.range()))};
    int frame = 0;
    const auto draw = [&] {
        // Eye and LookAt take the same step, so the view direction stays. The steps add up to
        // about sin(0.1 * frame): the camera swings one unit to either side and is back after some
        // 63 frames.
        const float step = 0.1f * std::cos(frame++ * 0.1f);
        stage.Eye.x += step;
        stage.LookAt.x += step;
        stage.Seconds += 1 / 30.f;
        renderer.Draw(stage, size);
        // Waits until the drawing is done; without it the loop would time little more than handing
        // over the commands.
        glFinish();
    };
    while (frame < Times(64)) draw();  // by then everything in view has its textures
    for (auto _ : state) draw();
    ShowMeasured(state, "producers", game.Get<ProducerLevelService>().ProducersBuilt());
}

static void atBothQualities(benchmark::internal::Benchmark* run) {
    run->Arg(int(engine::Quality::Level::Normal))->Arg(int(engine::Quality::Level::Light));
    // Real time is taken because waiting in glFinish need not show up as processor time.
    run->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(Times(40));
}

BENCHMARK_CAPTURE(AGrownTownDragged, Millbrook, "GrasSettingTown1")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, Ironford, "GrasSettingTown2")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, Gearwick, "GrasSettingTown3")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, Woolden, "GrasSettingTown4")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, Mistmere, "GrasSettingTown5")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, Highspire, "GrasSettingTown6")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, PalmBay, "TropicalSettingTown1")->Apply(atBothQualities);
BENCHMARK_CAPTURE(AGrownTownDragged, CoralCove, "TropicalSettingTown2")->Apply(atBothQualities);
