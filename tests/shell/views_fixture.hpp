#pragma once
#include "engine/hand_fixture.hpp"
#include "scratch.hpp"

// The kit and the common popups, with a pointer and a back key that the test controls.
class ViewsTest : public HandTest {
protected:
    ViewsTest();

    void PressBack();
    std::string TextOf(const std::string& name);

    Scratch _scratch;
    engine::Container& _context = _world.Root().Context();
};
