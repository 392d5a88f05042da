#include <benchmark/benchmark.h>

#include <list>
#include <thread>

#include "../caller.hpp"
#include "program.hpp"

// Sends a save game over the loopback interface, and waits until it is on the disk. That should take less than 20 ms.
static void LateGameIsStored(benchmark::State& state) {
    ServerWithPlayer fixture;
    // Both texts differ everywhere, so that no part of the file stays the same.
    const std::string saves[] = {SaveOf(LateGame(1)), SaveOf(LateGame(1000))};
    for (int i = 0; [[maybe_unused]] auto _ : state)
        if (fixture.player("POST /savegame", saves[++i % 2]).Status != 200) state.SkipWithError("refused");
    state.counters["bytes"] = double(saves[0].size());
}
BENCHMARK(LateGameIsStored)->UseRealTime()->Unit(benchmark::kMillisecond);

static void LateGameIsAnswered(benchmark::State& state) {
    ServerWithPlayer fixture;
    fixture.player("POST /savegame", SaveOf(LateGame(1)));
    for (auto _ : state)
        if (fixture.player("GET /savegame?key=LocalData").Text.size() < 100'000) state.SkipWithError("not there");
}
BENCHMARK(LateGameIsAnswered)->UseRealTime()->Unit(benchmark::kMillisecond);

// Measures the time until the first account exists. It includes the week that the rivals have played before.
static void NewServerStarts(benchmark::State& state) {
    for (auto _ : state) ServerWithPlayer();
}
BENCHMARK(NewServerStarts)->UseRealTime()->Unit(benchmark::kMillisecond);

// A thousand connections of a hundred players save at the same time, which should take less than 10 s. Meanwhile
// somebody new asks for the time, and should wait for less than 500 ms. Then 300 connections ask for a large save game
// and do not read it. The server should never need more than 300 MB.
static void CrowdIsServed(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const Scratch scratch;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kingdom_server");
    Program server(
        {program, "--port", "0", "--data", scratch / "data", "--keys", scratch / "keys", "--design", "design"});
    Caller caller(server.ReadLine());
    const int port = std::stoi(caller.Address.substr(caller.Address.rfind(':') + 1));
    const std::string save = SaveOf(LateGame(1));
    std::vector<std::string> requests;
    const auto headOf = [&](const std::string& line) {
        return line + " HTTP/1.1\r\nAuthorization: Bearer " + caller.Token + "\r\n";
    };
    for (int player = 0; player < 100; ++player) {
        caller.SignUp();
        requests.push_back(headOf("POST /savegame") + "Content-Length: " + std::to_string(save.size()) + "\r\n\r\n" +
                           save);
    }
    caller("POST /savegame", SaveOf('"' + std::string(1 << 20, 'x') + '"', "Large"));

    double longestWait = 0;
    std::atomic<int> served = 0;
    for (auto _ : state) {
        std::vector<std::jthread> crowd;
        std::atomic<int> left = 1000;
        for (int i = left; i > 0; --i)
            crowd.emplace_back([&, i] {
                Line line(port);
                line.Send(requests[i % requests.size()]);
                if (line.Receive().starts_with("HTTP/1.1 200")) ++served;
                --left;
            });
        while (left > 0) {
            const auto start = Clock::now();
            Line line(port);
            line.Send("GET /time HTTP/1.1\r\n\r\n");
            if (!line.Receive().starts_with("HTTP/1.1 200")) state.SkipWithError("a newcomer was not served");
            longestWait =
                std::max(longestWait, std::chrono::duration<double, std::milli>(Clock::now() - start).count());
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    std::list<Line> unread;
    for (int i = 0; i < 300; ++i) unread.emplace_back(port).Send(headOf("GET /savegame?key=Large") + "\r\n");
    caller("GET /savegame?key=Large");

    const std::string status = engine::ReadFile("/proc/" + std::to_string(server.Id()) + "/status");
    state.counters["served"] = double(served) / double(state.iterations());
    state.counters["newcomer_ms"] = longestWait;
    state.counters["memory_MB"] = std::stoi(status.substr(status.find("VmHWM:") + 6)) / 1024;
}
BENCHMARK(CrowdIsServed)->UseRealTime()->Unit(benchmark::kMillisecond);
