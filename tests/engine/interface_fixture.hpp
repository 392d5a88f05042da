#pragma once
#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/interface.hpp"

namespace engine {
class Design;
}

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
private:
    struct OwnDesign;  // spares this header the large one of the design data
    const std::unique_ptr<OwnDesign> _ownDesign;

protected:
    InterfaceTest();
    ~InterfaceTest() override;

    // Adds entries to the design data, in place of those that the file of this name had before.
    void AddDesign(const std::string& text, const std::string& file);
    // Shows these nodes as children of the canvas, and plays the first frame.
    void Show(const std::string& children);
    void Pass(int frames = 1);

    engine::Node& Find(const std::string& name);
    template <class T> T& Get(const std::string& name) { return *engine::Ref(Find(name).Get<T>()); }
    engine::Rect& RectOf(const std::string& name) { return Get<engine::Rect>(name); }

    // Left, top, width and height of a rectangle in canvas units, within the rectangle above it.
    std::vector<float> Frame(const std::string& name);

    engine::Design& _design;
    engine::Screen _screen;
    engine::World _world;
};
