#include <epoxy/gl.h>

#include <filesystem>
#include <glm/gtc/matrix_transform.hpp>

#include "benchmarks.hpp"
#include "engine/core/shape_random.hpp"
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/device/interface_renderer.hpp"
#include "engine/device/pictures.hpp"
#include "engine/device/window.hpp"
#include "engine/device/world/photographer.hpp"
#include "engine/device/world/world_renderer.hpp"
#include "engine/setup.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/sprites.hpp"

using namespace engine;
using glm::vec2, glm::vec3;
using enum Quality::Level;

namespace {

const glm::ivec2 Size{540, 960};

const ModelLibrary& models() {
    static const ModelLibrary library = [] {
        ModelLibrary loaded;
        loaded.Load("design/models", std::filesystem::canonical("/proc/self/exe").replace_filename("models.cache"));
        return loaded;
    }();
    return library;
}

// Nine buildings along paved streets, a river, twenty walkers, and woods around them. The mill is the first prop.
Stage town() {
    Stage stage;
    stage.Eye = {0, 28, 32};
    stage.CloudShadow = 0.38f;
    Land& land = stage.Ground = {{-35, -45}, {35, 35}, {}, {{{{-35, 9}, {35, 14}}, 2.7f}}, {}};
    for (const float at : {-3.2f, 3.2f}) {
        land.Roads.push_back({{{-35, at}, {35, at}}, 1.7f});
        land.Roads.push_back({{{at, -45}, {at, 7}}, 1.7f});
    }
    ShapeRandom random(5);
    const auto put = [&](const char* name, vec2 at, float turn, const char* clip = "") {
        const Model& model = models().Get(name);
        const glm::mat4 place = glm::translate(glm::mat4(1), vec3(at.x, 0, at.y));
        stage.Props.push_back(
            {&model, model.Looks.size() > 1, glm::rotate(place, glm::radians(turn), vec3(0, 1, 0)), model.Tint, clip});
    };
    for (const char* name :
         {"mill", "bakery", "house", "well", "townhall", "farm", "church", "woodcutter", "sawmill"}) {
        const vec2 at = (vec2(land.Plots.size() % 3, land.Plots.size() / 3) - 1.f) * 6.4f;
        land.Plots.push_back({at, vec2(2.25f), 0, 0.5f});
        put(name, at, -34, "idle");
        stage.Chimneys.push_back({{at.x, 3, at.y}, 0.5f});
    }
    for (int i = 0; i < 20; ++i) put("walker", {random.Between(-8, 8), i % 2 ? -3.2f : 3.2f}, 90, "walk");
    for (int i = 0; i < 9000; ++i) {
        const vec2 at(random.Between(-33, 33), random.Between(-43, 22));
        const float turn = random.Between(0, 360);
        const bool isInTown = glm::length(at) < 15;
        if (land.ToWater(at) < 0.6f) continue;
        if (isInTown) put(land.ToRoad(at) < 0 ? "slab1" : "tuft", at, turn);
        else if (i % 7 == 0 && land.ToRoad(at) > 0.7f) put(i % 2 ? "oak" : "pine", at, turn);
    }
    return stage;
}

// Draws one picture after the other, and waits for each. `change` is called before each one.
void draw(benchmark::State& state, Quality::Level level, void (*change)(Stage&, int frame)) {
    const Window window("", Size, Window::Kind::InMemory);
    Stage stage = town();
    WorldRenderer renderer{QualityChooser(level)};
    for (int frame = 0; frame < Times(100); ++frame)
        renderer.Draw(stage, Size);  // until the quality is chosen and everything is painted
    int frame = 0;
    for (auto _ : state) {
        stage.Seconds += 1 / 60.f;
        change(stage, frame++);
        renderer.Draw(stage, Size);
        glFinish();
    }
}

void rest(Stage&, int) {}
void glide(Stage& stage, int frame) { stage.Eye.x = stage.LookAt.x = std::sin(frame * 0.05f); }
void rebuild(Stage& stage, int frame) { stage.Props[0].Look = frame % 3; }
void bounce(Stage& stage, int frame) {
    stage.Props[0].Moves = true;
    stage.Props[0].Place[1].y = 1 + 0.1f * std::sin(frame * 0.3f);
}

// The time that the interface adds to a picture of the world.
void headerAndPanel(benchmark::State& state) {
    Design design;
    engine::Register(design);
    design.Add(R"([
        { "name": "Lato", "Font": { "File": "/usr/share/fonts/truetype/lato/Lato-Black.ttf" } },
        { "name": "Value", "Rect": { "width": 250, "height": 110 }, "Image": { "Sprite": "frames/button_green" }, "children": [
            { "name": "Icon", "Rect": [10, 10, 80, 80], "Image": { "Sprite": "icons/key" } },
            { "name": "Text", "Rect": [95, 10, 150, 80], "Label": { "Text": "12,345", "Style": { "Font": "Lato", "Size": 42 } } } ] },
        { "name": "Row", "Rect": { "height": 130 }, "Image": { "Sprite": "frames/panel_inset" }, "children": [
            { "name": "A", "use": "Value", "Rect": { "left": 10 } }, { "name": "B", "use": "Value", "Rect": { "left": 270 } },
            { "name": "C", "use": "Value", "Rect": { "left": 530 } }, { "name": "D", "use": "Value", "Rect": { "left": 790 } } ] },
        { "name": "Screen", "Canvas": {}, "children": [
            { "name": "Header", "Rect": [0, 0, 1080, 220], "Image": { "Sprite": "frames/header" }, "children": [
                { "name": "Values", "use": "Row", "Rect": { "top": 20 } } ] },
            { "name": "Panel", "Rect": [0, 1360, 1080, 560], "Image": { "Sprite": "frames/panel" }, "children": [
                { "name": "A", "use": "Row", "Rect": { "top": 50 } }, { "name": "B", "use": "Row", "Rect": { "top": 210 } },
                { "name": "C", "use": "Row", "Rect": { "top": 370 } } ] } ] } ])",
               "bench");
    World world(design, [](Container& context) {
        context.Instance(Screen{.Size = Size, .OnResized = {}});
        context.Single<DevicePictureDecoder, PictureDecoder>();
        engine::Bind(context);
        context.Get<Sprites>().Load("design/sprites");
    });
    world.Make("Screen", world.Root());
    world.Step(0);
    const Window window("", Size, Window::Kind::InMemory);
    InterfaceRenderer renderer(world.Root().Context().Get<Sheets>());
    Painter painter;
    const auto drawOnce = [&] {
        world.Root().Context().Get<Interface>().Paint(painter);
        renderer.Draw(painter, Size);
        glFinish();
    };
    drawOnce();
    for (auto _ : state) drawOnce();
    ShowMeasured(state, "quads", painter.Corners().size() / 4);
}

void portrait(benchmark::State& state) {
    const Window window("", Size, Window::Kind::InMemory);
    DevicePhotographer photographer;
    const Portrait mill{&models().Get("mill"), 2};
    photographer.Take(mill, {128, 128});
    for (auto _ : state) benchmark::DoNotOptimize(photographer.Take(mill, {128, 128}));
}

void byTheClock(benchmark::internal::Benchmark* run) {
    run->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(Times(60));
}

}

BENCHMARK_CAPTURE(draw, normal_camera_moves, Normal, glide)->Apply(byTheClock);
BENCHMARK_CAPTURE(draw, normal_camera_rests, Normal, rest)->Apply(byTheClock);
BENCHMARK_CAPTURE(draw, normal_building_bounces, Normal, bounce)->Apply(byTheClock);
BENCHMARK_CAPTURE(draw, normal_building_grows, Normal, rebuild)->Apply(byTheClock);
BENCHMARK_CAPTURE(draw, light_camera_moves, Light, glide)->Apply(byTheClock);
BENCHMARK_CAPTURE(draw, light_camera_rests, Light, rest)->Apply(byTheClock);
BENCHMARK(headerAndPanel)->Apply(byTheClock);
BENCHMARK(portrait)->Apply(byTheClock);
