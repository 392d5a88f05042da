/*
 * Measures layout, the search under the pointer and whole frames on a scrolling-sized list of
 * interface elements. List builds the nodes from templates, and each benchmark makes its own, so
 * none inherits the state of another.
 */
#include <chrono>

#include "benchmarks.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/interface.hpp"

using namespace engine;

namespace {

// Paints nothing and has a fixed size, which keeps the cost of drawing and measuring content out
// of the results.
class Patch : public Graphic {
    void Paint(Painter&, glm::vec2) override {}
    glm::vec2 PreferredSize(float) override { return {60, 60}; }
    DESCRIBE(Patch, (), Graphic)
};

// A list of 200 rows with four elements in each.
class List {
public:
    // Each row is an element itself, so 200 rows with four children make 1000 elements.
    List() {
        engine::Register(design);
        design.Register<Patch>();
        design.Add(R"([
            { "name": "Row", "Patch": {}, "HorizontalGroup": { "Spacing": 10, "Padding": 12 }, "children": [
                { "name": "Icon", "Patch": {} }, { "name": "Name", "Patch": {}, "LayoutElement": { "FlexibleWidth": 1 } },
                { "name": "Price", "Patch": {} }, { "name": "Button", "Patch": {} } ] },
            { "name": "Canvas", "Canvas": {}, "children": [
                { "name": "List", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": { "Spacing": 10 }, "ContentSize": {} } ] }
        ])",
                   "list");
        Node& canvas = world.Make("Canvas", world.Root());
        for (int i = 0; i < 200; ++i) world.Make("Row", *canvas.Find("List"));
    }

    // Comes before world, whose binding hands out this very object, and so outlives it.
    Screen screen;
    Design design;
    World world{design, [this](Container& context) {
                    context.Instance(screen);
                    engine::Bind(context);
                }};
};

void FirstLayoutOf1000Elements(benchmark::State& state) {
    for (auto _ : state) {
        List list;
        // The clock starts after the list is built, so that building and destroying it do not
        // count. Each round needs a new list, because a second Update() would not be a first
        // layout.
        const auto start = std::chrono::steady_clock::now();
        list.world.Root().Context().Get<Layouts>().Update();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}
// The fixed count limits how many lists are built outside the measured time.
BENCHMARK(FirstLayoutOf1000Elements)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(Times(100));

void FindUnderPointer(benchmark::State& state) {
    List list;
    // Gives the elements their places before the search is timed.
    list.world.Step(0);
    const Interface& interface = list.world.Root().Context().Get<Interface>();
    for (auto _ : state) benchmark::DoNotOptimize(interface.Under({100, 100}));
}
BENCHMARK(FindUnderPointer)->Unit(benchmark::kMicrosecond);

// Nothing is pressed, but each frame looks for what is under the mouse.
void FrameOf5000ComponentsWith600Buttons(benchmark::State& state) {
    List list;
    list.design.Add(R"([ { "name": "Tap", "Rect": [0, 0, 90, 90], "Patch": {}, "Button": {} },
                         { "name": "Dot", "Rect": [0, 0, 9, 9], "Patch": {} } ])",
                    "controls");
    // Three buttons in each of 200 rows make the 600. Make adds to the row and not to the list, so
    // the children being walked over do not change.
    for (const auto& row : list.world.Root().Find("List")->Children())
        for (const char* name : {"Tap", "Tap", "Tap", "Dot", "Dot"}) list.world.Make(name, *row);
    // Takes the first layout of the new elements out of the measured frames.
    list.world.Step(0);
    for (auto _ : state) list.world.Step(1 / 60.0);
    state.counters["components"] = list.world.Root().GetAll<Component>().size();
}
BENCHMARK(FrameOf5000ComponentsWith600Buttons)->Unit(benchmark::kMicrosecond);

}
