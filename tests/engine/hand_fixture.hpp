#pragma once
#include "engine/core/input.hpp"
#include "interface_fixture.hpp"
#include "journal.hpp"

// Uses the interface with a mouse. Distances are canvas units, with y up.
class HandTest : public InterfaceTest {
protected:
    static constexpr float Pixels = 0.5f;  // pixels in a canvas unit

    HandTest();

    // Writes the word into the journal whenever the event is raised, followed by the event's arguments.
    template <class... Args> void Note(engine::Event<Args...>& event, const std::string& word) {
        event.Add([this, word](const Args&... args) {
            _journal.Write((testing::Message(word.c_str()) << ... << args).GetString());
        });
    }

    void MoveOver(const std::string& name, glm::vec2 fromMiddle = {0, 0});
    void Press(const std::string& name, glm::vec2 fromMiddle = {0, 0});
    void Slide(glm::vec2 way, int frames = 1);
    void Lift();
    void Tap(const std::string& name, glm::vec2 fromMiddle = {0, 0});
    // The pointer rests before it is released, so that nothing is thrown.
    void Drag(const std::string& name, glm::vec2 way);

    Journal _journal;
    engine::Input& _input = _world.Root().Context().Get<engine::Input>();
};
