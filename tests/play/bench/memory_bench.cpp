#include <benchmark/benchmark.h>

#include <fstream>

#include "program.hpp"
#include "scratch.hpp"

static double residentMegabytes(const Program& program) {
    std::ifstream status("/proc/" + std::to_string(program.Id()) + "/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "VmRSS:") status >> kilobytes;
    return kilobytes / 1024;
}

// Measures the memory of the whole program when the first town is drawn. It includes the game's own server and, on a
// machine without a GPU, everything that the GPU would store.
static void TheRunningTown(benchmark::State& state) {
    const Scratch machine;
    const std::string shot = "shot " + (machine / "town.png").string() + "\n";
    machine.Write("script", "until Lots/Mill shown 30\nwait 5\n" + shot + "wait 1\n" + shot + shot + "wait 1e6\n");
    setenv("XDG_DATA_HOME", (machine / "data").c_str(), true);
    setenv("XDG_CONFIG_HOME", (machine / "settings").c_str(), true);
    for (auto _ : state) {
        Program game({std::filesystem::canonical("/proc/self/exe").replace_filename("kingdom"), "--headless",
                      "--script", machine / "script"});
        for (int answer = 0; answer < 6; ++answer)
            if (game.ReadLine() != "ok") return state.SkipWithError("the town was not reached");
        state.counters["MB"] = residentMegabytes(game);
    }
}
BENCHMARK(TheRunningTown)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
