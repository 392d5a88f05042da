#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/application.hpp"
#include "engine/design.hpp"
#include "engine/files.hpp"
#include "engine/pixels.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/setup.hpp"
#include "engine/world.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"

using namespace engine;

namespace {

// The first town without anything that draws it.
struct FirstTown {
    FirstTown() {
        RegisterComponents(Data);
        RegisterToolkit(Data);
        RegisterTownView(Data);
        for (const char* folder : {"/design/scenes", "/design/templates"})
            Data.Load(SOURCE_FOLDER + std::string(folder));
        const auto cache = std::filesystem::canonical("/proc/self/exe").replace_filename("models.cache");
        Game.Root().Context().Get<ModelLibrary>().Load(SOURCE_FOLDER "/design/models", cache);
        Game.Make("TownCamera", Game.Root());
    }
    Node& Open() { return Game.Make("GrasSettingTownLayout0", *Game.Root().Find("TownCamera")); }
    const Stage& Frame() {
        Game.Step(1 / 60.0);
        return *Game.Root().Context().Get<Scenery>().Current();
    }

    Design Data;
    World Game{Data, [](Container& context) {
                   context.Instance(Screen());
                   context.Instance(Files(std::filesystem::temp_directory_path() / "town_bench"));
                   context.Single<PictureDecoder>();
                   BindServices(context);
                   BindToolkit(context);
               }};
};

void OpeningATown(benchmark::State& state) {
    FirstTown town;
    for (auto _ : state) {
        Node& opened = town.Open();
        town.Frame();
        opened.DestroyNow();
    }
}
BENCHMARK(OpeningATown)->Unit(benchmark::kMillisecond);

void AFrameOfATown(benchmark::State& state) {
    FirstTown town;
    town.Open();
    state.counters["props"] = town.Frame().Props.size();
    for (auto _ : state) town.Frame();
}
BENCHMARK(AFrameOfATown)->Unit(benchmark::kMicrosecond);

}
