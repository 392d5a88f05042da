/*
 * Measures how long one frame takes while a long list of pictures and texts scrolls. It builds a
 * world with the engine, the toolkit and the image cache, fills the cache, and then turns the
 * wheel once per frame.
 */
#include "benchmarks.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "foundation/portraits.hpp"
#include "foundation/quillop_config.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/test_lists.hpp"

// Scrolls through a list of 10,000 rows, each with a picture and three texts, at more than two rows per frame.
static void FrameOfAScrollingPagedList(benchmark::State& state) {
    engine::Design design;
    engine::Register(design);
    toolkit::Register(design);
    design.Register<PortraitDatabase, NumberRow, NumberSource, NumberList>();
    design.Add(NumberListDesign, "lists");
    // The font is read from the system's own folder, so it has to be installed there.
    design.Add(R"([
        { "name": "Lato", "Font": { "File": "/usr/share/fonts/truetype/lato/Lato-Black.ttf" } },
        { "name": "Words", "Label": { "Text": "Ada Copperfield", "Style": { "Font": "Lato", "Size": 40 } } },
        { "name": "FullRow", "use": "PictureRow", "HorizontalGroup": {},
          "children": [ { "use": "Words" }, { "use": "Words" }, { "use": "Words" } ] },
        { "name": "Canvas", "Canvas": {}, "children": [ { "use": "List", "NumberList": { "_prefab": "FullRow" } } ] } ])",
               "bench");
    engine::World world(design, [](engine::Container& context) {
        context.Single<engine::Screen>();
        context.Single<engine::PictureDecoder>();
        context.Instance(QuillopConfig::ServedBy(""));
        engine::Bind(context);
        context.Asset<PortraitDatabase>("Portraits");
        context.Single<PictureKeys>();
        context.Single<LoadedWebImagesData>();
    });
    // The pictures are in the cache before the list is made. They are single transparent pixels.
    for (int picture = 1; picture <= 50; ++picture)
        world.Root().Context().Get<LoadedWebImagesData>().SetTexture("/pictures/" + std::to_string(picture),
                                                                     engine::Pictures::SpriteOf({1, 1, {0, 0, 0, 0}}));
    NumberList& list = *world.Make("Canvas", world.Root()).GetActive<NumberList>();
    // Lets the list build its first rows outside the measured loop.
    world.Step(0);
    for (auto _ : state) {
        // Calls the list directly as a WheelHandler, so no pointer has to be over it.
        static_cast<engine::WheelHandler&>(list).OnScroll(-1);
        world.Step(engine::World::FrameSeconds);
    }
    ShowMeasured(state, "values", list.Count());
}
// The number of frames is fixed because the list ends. At a little over two rows per frame, 4700
// frames use up most of the 10,000 rows, and many more would measure a list that no longer moves.
BENCHMARK(FrameOfAScrollingPagedList)->Unit(benchmark::kMicrosecond)->Iterations(Times(4700));
