#pragma once
#include "engine/core/input.hpp"
#include "engine/core/pixels.hpp"
#include "interface_fixture.hpp"
#include "journal.hpp"

// Uses the interface with a mouse. Distances are canvas units, with y up.
class HandTest : public InterfaceTest {
protected:
    static constexpr float Pixels = 0.5f;  // pixels in a canvas unit

    HandTest() {
        _world.Root().Context().Single<engine::PictureDecoder>();
        _design.Add(R"([ { "values": { "plain": { "Font": "Lato", "Size": 40 } } },
            { "name": "Lato", "Font": { "File": "/usr/share/fonts/truetype/lato/Lato-Black.ttf" } } ])",
                    "fonts");
    }

    // Writes the word into the journal whenever the event is raised, followed by the event's arguments.
    template <class... Args> void Note(engine::Event<Args...>& event, const std::string& word) {
        event.Add([this, word](const Args&... args) {
            _journal.Write((testing::Message(word.c_str()) << ... << args).GetString());
        });
    }

    void MoveOver(const std::string& name, glm::vec2 fromMiddle = {0, 0}) {
        const engine::Rect& rect = RectOf(name);
        _input.MoveMouse(rect.ToPixels() * glm::vec3(rect.LowerLeft() + rect.Size() / 2.f + fromMiddle, 1));
        Pass();
    }
    void Press(const std::string& name, glm::vec2 fromMiddle = {0, 0}) {
        MoveOver(name, fromMiddle);
        _input.SetButton(engine::MouseButton::Left, true);
        Pass();
    }
    void Slide(glm::vec2 way, int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            _input.MoveMouse(_input.Mouse() + way * Pixels / float(frames));
            Pass();
        }
    }
    void Lift() {
        _input.SetButton(engine::MouseButton::Left, false);
        Pass();
    }
    void Tap(const std::string& name, glm::vec2 fromMiddle = {0, 0}) {
        Press(name, fromMiddle);
        Lift();
    }
    // The pointer rests before it is released, so that nothing is thrown.
    void Drag(const std::string& name, glm::vec2 way) {
        Press(name);
        Slide(way, 5);
        Pass(10);
        Lift();
    }

    Journal _journal;
    engine::Input& _input = _world.Root().Context().Get<engine::Input>();
};
