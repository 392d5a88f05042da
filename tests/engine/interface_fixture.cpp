/*
 * Builds a world without a real window, on a screen of 540 by 960 pixels, and fills it from design
 * text. Show must come before Find or Frame can reach a node of the canvas, and time moves only
 * through Pass.
 */
#include "interface_fixture.hpp"

#include "engine/design/register.hpp"
#include "engine/setup.hpp"

struct InterfaceTest::OwnDesign {
    engine::Design Data;
};

InterfaceTest::InterfaceTest()
    : _ownDesign(std::make_unique<OwnDesign>()),
      _design(_ownDesign->Data),
      _screen{.Size = {540, 960}, .OnResized = {}},
      _world(_design, [this](engine::Container& context) {
          context.Instance(_screen);
          engine::Bind(context);
      }) {
    engine::Register(_design);
    _design.Register<Patch>();
}

InterfaceTest::~InterfaceTest() = default;

void InterfaceTest::AddDesign(const std::string& text, const std::string& file) { _design.Add(text, file); }

void InterfaceTest::Show(const std::string& children) {
    _design.Add(R"({ "name": "Canvas", "Canvas": {}, "children": [)" + children + "] }", "test");
    // Mistakes in the design fail the test but do not stop it.
    for (const std::string& mistake : _design.Check()) ADD_FAILURE() << mistake;
    _world.Make("Canvas", _world.Root());
    Pass();
}

void InterfaceTest::Pass(int frames) {
    while (frames-- > 0) _world.Step(1 / 60.0);
}

engine::Node& InterfaceTest::Find(const std::string& name) { return *engine::Ref(_world.Root().Find(name)); }

std::vector<float> InterfaceTest::Frame(const std::string& name) {
    const engine::Rect& rect = RectOf(name);
    const engine::Rect& above = *rect.Above();
    // The corner is measured from the lower left of the rect above, with y up. The result counts
    // from the top: in 1920 units, a rect 100 high with its corner at 1620 gives 200.
    const glm::vec2 corner = glm::vec2(rect.Owner().Local().Position) + rect.LowerLeft() - above.LowerLeft();
    return {corner.x, above.Size().y - corner.y - rect.Size().y, rect.Size().x, rect.Size().y};
}
