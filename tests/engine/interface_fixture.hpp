#pragma once
#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/interface.hpp"

// A graphic that paints nothing.
class Patch : public engine::Graphic {
public:
    glm::vec2 Natural{0};  // its preferred size

private:
    void Paint(engine::Painter&, glm::vec2) override {}
    glm::vec2 PreferredSize(float) override { return Natural; }
    DESCRIBE(Patch, (Natural), engine::Graphic)
};

// A canvas of 1080 x 1920 units on a screen with half as many pixels in each direction.
class InterfaceTest : public testing::Test {
protected:
    InterfaceTest() {
        engine::Register(_design);
        _design.Register<Patch>();
        _screen.Size = {540, 960};
    }

    // Shows these nodes as children of the canvas, and plays the first frame.
    void Show(const std::string& children) {
        _design.Add(R"({ "name": "Canvas", "Canvas": {}, "children": [)" + children + "] }", "test");
        for (const std::string& mistake : _design.Check()) ADD_FAILURE() << mistake;
        _world.Make("Canvas", _world.Root());
        Pass();
    }
    void Pass(int frames = 1) {
        while (frames-- > 0) _world.Step(1 / 60.0);
    }

    engine::Node& Find(const std::string& name) { return *engine::Ref(_world.Root().Find(name)); }
    template <class T> T& Get(const std::string& name) { return *engine::Ref(Find(name).Get<T>()); }
    engine::Rect& RectOf(const std::string& name) { return Get<engine::Rect>(name); }

    // Left, top, width and height of a rectangle in canvas units, within the rectangle above it.
    std::vector<float> Frame(const std::string& name) {
        const engine::Rect& rect = RectOf(name);
        const engine::Rect& above = *rect.Above();
        const glm::vec2 corner = glm::vec2(rect.Owner().Local().Position) + rect.LowerLeft() - above.LowerLeft();
        return {corner.x, above.Size().y - corner.y - rect.Size().y, rect.Size().x, rect.Size().y};
    }

    engine::Design _design;
    engine::Screen _screen;
    engine::World _world{_design, [this](engine::Container& context) {
                             context.Instance(_screen);
                             engine::Bind(context);
                         }};
};
