/*
 * Measures frames, copying, switching, events and lookups on plain nodes without any interface.
 * List writes its template as text for a given number of rows, and Make() puts a copy into the
 * world. The replaced operator new counts allocations for the whole program, which the frame
 * benchmark reports per frame.
 */
#include <benchmark/benchmark.h>

#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"

using namespace engine;

static long allocations = 0;
// Weak, because a sanitizer brings its own.
[[gnu::noinline, gnu::weak]] void* operator new(std::size_t size) {
    ++allocations;
    return std::malloc(size);
}
// Memory from the operator above comes from malloc and has to go back through free. Both forms are
// replaced, since the compiler may call either.
[[gnu::noinline, gnu::weak]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline, gnu::weak]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

// One object shared by the rows, so that each OnFrame does a little work outside its own
// component.
struct Economy {
    double Money = 0;
};

class Row : public Component {
public:
    void Construct(Economy& economy) { _economy = &economy; }

private:
    void OnFrame(float seconds) override { _economy->Money += seconds; }

    Economy* _economy = nullptr;
    DESCRIBE(Row, ())
};

// Has fields of different kinds, among them a text and a reference to another component, so that
// copying a template has to deal with each.
class Picture : public Component {
public:
    Colour Tint{1};
    glm::vec2 Size{0};
    float Turn = 0;
    std::string Title;
    Ref<Row> Frame;
    DESCRIBE(Picture, (Tint, Size, Turn, Title, Frame))
};

// A list of rows: a row is a node with two more beneath it, each with two components.
class List {
public:
    // With the list's own node, 33 rows make 33 * 3 + 1 = 100 nodes. 834 rows have 834 * 3 * 2 =
    // 5004 components.
    explicit List(int rows) {
        design.Register<Row, Picture>();
        std::string text = R"([ { "values": { "gold": "#FFCC00" } },
            { "name": "Row", "Row": {}, "Picture": { "Title": "row", "Size": [10, 20], "Tint": "gold" }, "children": [
                { "name": "Icon", "Row": {}, "Picture": { "Size": 3, "Frame": "#Row" } },
                { "name": "Price", "at": [1, 2, 3], "Row": {}, "Picture": { "Title": "price", "Tint": "#00FF00" } } ] },
            { "name": "List", "children": [)";
        // Each row but the first is preceded by a comma. The change to Price's title makes a row
        // differ from its template.
        for (int i = 0; i < rows; ++i)
            text += std::string(i ? "," : "") + R"({ "use": "Row", "#Price": { "Picture": { "Title": "other" } } })";
        design.Add(text + "] } ]", "list.json");
    }
    Node& Make() { return world.Make("List", world.Root()); }

    Design design;
    World world{design, [](Container& context) { context.Single<Economy>(); }};
};

void FrameOf5000Components(benchmark::State& state) {
    List list(834);
    list.Make();
    list.world.Step(0);
    // Set to 0 after the first step, so that building the list and its first frame are not
    // counted.
    allocations = 0;
    for (auto _ : state) list.world.Step(1 / 60.0);
    state.counters["allocations"] = double(allocations) / state.iterations();
}
BENCHMARK(FrameOf5000Components)->Unit(benchmark::kMicrosecond);

void CopyOfTemplateWith100Nodes(benchmark::State& state) {
    List list(33);
    for (auto _ : state) {
        Node& copy = list.Make();
        // Clearing away is not timed. Without it the copies would pile up in the world from round
        // to round.
        state.PauseTiming();
        copy.Destroy();
        list.world.Step(0);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyOfTemplateWith100Nodes)->Unit(benchmark::kMicrosecond);

void SwitchingScreenOf100NodesOffAndOn(benchmark::State& state) {
    List list(33);
    Node& screen = list.Make();
    list.world.Step(0);
    // One round is a switch off and a switch on, so the time shown is for both.
    for (auto _ : state) {
        screen.SetActive(false);
        screen.SetActive(true);
    }
}
BENCHMARK(SwitchingScreenOf100NodesOffAndOn)->Unit(benchmark::kMicrosecond);

void EventWithTwoListeners(benchmark::State& state) {
    int sum = 0;
    Event<int> event;
    event.Add([&](int value) { sum += value; });
    // Takes away what the first listener adds, so sum stays at 0 and cannot overflow however many
    // rounds are run.
    event.Add([&](int value) { sum -= value; });
    for (auto _ : state) event(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(EventWithTwoListeners);

void LookingUpAndDownOn100Nodes(benchmark::State& state) {
    List list(33);
    Node& screen = list.Make();
    const auto pictures = screen.GetAll<Picture>();
    for (auto _ : state)
        for (const Picture* picture : pictures) {
            const Node& node = picture->Owner();
            // The && stops at the first false, so the later lookups are made only because these
            // nodes are active and have a Picture.
            benchmark::DoNotOptimize(node.IsActive() && node.Get<Picture>() && node.GetAbove<Row>());
            benchmark::DoNotOptimize(&node.Context());
            benchmark::DoNotOptimize(&node.GetWorld());
        }
}
BENCHMARK(LookingUpAndDownOn100Nodes)->Unit(benchmark::kMicrosecond);

}
