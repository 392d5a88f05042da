/*
 * Feeds Input several events before a frame passes and checks how it spreads them over the
 * following frames. Events that would hide each other get frames of their own, in the order in
 * which they came, while moves of a finger are added up.
 */
#include "engine/core/input.hpp"

#include "interface_fixture.hpp"

using namespace engine;

class Inputs : public InterfaceTest {
protected:
    Input& _input = _world.Root().Context().Get<Input>();
};

TEST_F(Inputs, AClickWithinOneFrameKeepsBothEdgesAndTheirPlaces) {
    _input.MoveMouse({10, 10});
    _input.SetButton(MouseButton::Left, true);
    _input.MoveMouse({20, 10});
    _input.SetButton(MouseButton::Left, false);
    Pass();
    EXPECT_TRUE(_input.WasPressed(MouseButton::Left));
    // The move to 20 came before this frame but waits for the release, so the press is seen where
    // it happened.
    EXPECT_EQ(_input.Mouse().x, 10);
    Pass();
    EXPECT_TRUE(_input.WasReleased(MouseButton::Left));
    EXPECT_EQ(_input.Mouse().x, 20);
    Pass();
    EXPECT_FALSE(_input.WasReleased(MouseButton::Left));
}

TEST_F(Inputs, AKeyDoesNotOvertakeWhatWasTypedBeforeIt) {
    _input.Type("ab");
    _input.SetKey(Key::Backspace, true);
    Pass();
    EXPECT_EQ(_input.Typed(), "ab");
    EXPECT_FALSE(_input.IsHeld(Key::Backspace));
    Pass();
    EXPECT_TRUE(_input.WasPressed(Key::Backspace));
}

TEST_F(Inputs, AFingerHasOneStageAFrameAndItsMovesAddUp) {
    using enum Touch::Stage;
    _input.MoveFinger(0, Began, {0, 0});
    _input.MoveFinger(0, Moved, {3, 0});
    _input.MoveFinger(0, Moved, {5, 0});
    Pass();
    EXPECT_EQ(_input.Touches().at(0).Now, Began);
    Pass();
    // The moves from 0 to 3 and on to 5 make one movement of 5.
    EXPECT_EQ(_input.Touches().at(0).Movement.x, 5);
    Pass();
    EXPECT_EQ(_input.Touches().at(0).Now, Rested);
    _input.MoveFinger(0, Ended, {5, 0});
    // One frame shows the end, and by the next the finger is gone.
    Pass(2);
    EXPECT_TRUE(_input.Touches().empty());
}
