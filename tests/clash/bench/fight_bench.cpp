/*
 * Measures how long whole pictures of a running fight take, with and without the interface. A
 * fight is warmed up, filled with units of both sides and then drawn picture by picture into a
 * window in memory; beside the library's own time, the quickest, median and slowest picture are
 * reported.
 */
#include <epoxy/gl.h>

#include <chrono>

#include "benchmarks.hpp"
#include "clash/test_fight.hpp"
#include "engine/device/display.hpp"
#include "engine/device/pictures.hpp"

namespace {

void bindDrawing(engine::Container& context) {
    context.Single<engine::DevicePictureDecoder, engine::PictureDecoder>();
    // A fixed level keeps the amount of drawing the same on each machine.
    context.Instance(engine::QualityChooser(engine::Quality::Level::Normal));
}

// Measures whole frames of a fight: the steps of the battle, the drawing, and the wait for the renderer. Units of both
// sides meet, fight and die meanwhile.
void APictureOfAFight(benchmark::State& state, int unitsOfASide, bool hasInterface) {
    using Clock = std::chrono::steady_clock;
    TestFight game({.From = Balance::Shipped}, bindDrawing);
    game.Begin();
    engine::Display display("", engine::Window::Kind::InMemory, game.Device->Context());
    game.On<engine::Canvas>("FightInterface").SetEnabled(hasInterface);
    const auto frame = [&] {
        game.Frame();
        display.Draw();
        // Drawing commands may return before they are carried out; without this wait the time
        // would leave out the renderer's work.
        glFinish();
    };
    // Draws until the renderer knows the device and has painted everything once.
    for (int picture = 0; picture < Times(100); ++picture) frame();

    const auto& kinds = game.Get<UnitSettings>().Units;
    for (int unit = 0; unit < unitsOfASide; ++unit) {
        game.Send(kinds[unit].Id, unit % 3, UnitAllegiance::ATTACKER);
        // Attackers take the kinds from the front of the list and defenders from its end, spread
        // over three lanes. The list must have at least unitsOfASide kinds.
        game.Send(kinds[kinds.size() - 1 - unit].Id, unit % 3, UnitAllegiance::DEFENDER);
    }
    // Counted before the measuring, because units die during it.
    const std::size_t units = game.Fight().State.AllUnits().size();
    std::vector<double> times;
    for (auto _ : state) {
        const Clock::time_point start = Clock::now();
        frame();
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::ranges::sort(times);
    ShowMeasured(state, "units", units);
    // There is at least one time, as tenSeconds asks for 600 pictures or, with BENCHMARK_ONCE, for
    // one.
    state.counters["quickest_ms"] = times.front();
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["slowest_ms"] = times.back();
}

void tenSeconds(benchmark::internal::Benchmark* run) {
    run->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(Times(600));
}

}

BENCHMARK_CAPTURE(APictureOfAFight, twelve_units_without_interface, 6, false)->Apply(tenSeconds);
BENCHMARK_CAPTURE(APictureOfAFight, sixteen_units_and_interface, 8, true)->Apply(tenSeconds);
