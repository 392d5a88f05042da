/*
 * Plays a mouse that points at nodes by name and passes a frame after each change, so that the
 * world handles every step by itself. Press leaves the button down until Lift, which lets a test
 * put slides or checks between them.
 */
#include "hand_fixture.hpp"

#include "engine/core/pixels.hpp"

HandTest::HandTest() {
    _world.Root().Context().Single<engine::PictureDecoder>();
    AddDesign(R"([ { "values": { "plain": { "Font": "Lato", "Size": 40 } } },
        { "name": "Lato", "Font": { "File": "/usr/share/fonts/truetype/lato/Lato-Black.ttf" } } ])",
              "fonts");
}

void HandTest::MoveOver(const std::string& name, glm::vec2 fromMiddle) {
    const engine::Rect& rect = RectOf(name);
    // The 1 makes the matrix apply its shift as well as its scale.
    _input.MoveMouse(rect.ToPixels() * glm::vec3(rect.LowerLeft() + rect.Size() / 2.f + fromMiddle, 1));
    Pass();
}

void HandTest::Press(const std::string& name, glm::vec2 fromMiddle) {
    MoveOver(name, fromMiddle);
    _input.SetButton(engine::MouseButton::Left, true);
    Pass();
}

void HandTest::Slide(glm::vec2 way, int frames) {
    for (int i = 0; i < frames; ++i) {
        // Slide({0, 100}, 5) goes 50 pixels in all, 10 in each frame.
        _input.MoveMouse(_input.Mouse() + way * Pixels / float(frames));
        Pass();
    }
}

void HandTest::Lift() {
    _input.SetButton(engine::MouseButton::Left, false);
    Pass();
}

void HandTest::Tap(const std::string& name, glm::vec2 fromMiddle) {
    Press(name, fromMiddle);
    Lift();
}

void HandTest::Drag(const std::string& name, glm::vec2 way) {
    Press(name);
    Slide(way, 5);
    Pass(10);
    Lift();
}
