/*
 * Plays a finger and a mouse wheel on a scrolling list and checks where its content ends up. The
 * content is 3000 high in a window of 1000, so its place runs from 0 at the top to 2000 at the
 * end, while Position().y runs from 1 down to 0. A button on the content writes clicks into the
 * journal, which shows whether a touch was taken as a tap or as scrolling.
 */
#include "engine/ui/scroll_view.hpp"

#include "engine/ui/button.hpp"
#include "hand_fixture.hpp"

using namespace engine;

// A window with a height of 1000 on rows of 3000, which include a strip that scrolls sideways.
class Scrolling : public HandTest {
protected:
    Scrolling() {
        Show(
            R"({ "name": "List", "Rect": [0, 400, 1000, 1000], "Mask": {}, "ScrollView": { "Content": "#Rows" }, "children": [
            { "name": "Rows", "Rect": { "top": 0, "height": 3000, "Pivot": [0.5, 1] }, "Button": { "IsPlain": true }, "children": [
                { "name": "Strip", "Rect": [0, 100, 1000, 200], "ScrollView": { "Content": "#Cards", "Direction": "Horizontal" },
                  "children": [ { "name": "Cards", "Rect": { "left": 0, "width": 2000 } } ] } ] } ] })");
        Note(Get<Button>("Rows").OnClick, "click");
    }
    ScrollView& list() { return Get<ScrollView>("List"); }
    float scrolled() { return RectOf("Rows").AnchoredPosition().y; }
    // Spreads the way over 6 frames and lifts while still moving, so the list keeps its speed.
    void fling(float way) {
        Press("List");
        Slide({0, way}, 6);
        Lift();
    }
};

TEST_F(Scrolling, FollowsTheFingerAndStaysWhereItRested) {
    Drag("List", {30, 500});
    Pass(30);
    EXPECT_NEAR(scrolled(), 500, 0.1);
    // 500 of 2000 are scrolled, which leaves 1 - 0.25 = 0.75.
    EXPECT_NEAR(list().Position().y, 0.75, 0.001);
    EXPECT_EQ(RectOf("Rows").AnchoredPosition().x, 0);
    EXPECT_EQ(_journal.Read(), "");
}

// A start at 2000 per second must glide about 1000, at 120 frames per second as well as at 20, and
// end with a speed of exactly 0.
TEST_F(Scrolling, GlidesEquallyFarAtAnyFrameRate) {
    for (const double step : {1 / 120.0, 1 / 20.0}) {
        list().ScrollToTop();
        list().Velocity.y = 2000;
        for (double time = 0; time < 4; time += step) _world.Step(step);
        EXPECT_NEAR(scrolled(), 1000, 5);
        EXPECT_EQ(list().Velocity.y, 0);
    }
}

TEST_F(Scrolling, ATapStopsAThrownListAndPressesNothing) {
    fling(200);
    Pass(10);
    // The first tap just stops the gliding list; the second finds it at rest and clicks.
    Tap("List");
    const float caught = scrolled();
    EXPECT_GT(caught, 400);
    Pass(10);
    EXPECT_EQ(scrolled(), caught);
    EXPECT_EQ(_journal.Read(), "");
    Tap("List");
    EXPECT_EQ(_journal.Read(), "click");
}

TEST_F(Scrolling, GivesWayAtItsEndsAndSpringsBack) {
    Press("List");
    Slide({0, -400}, 8);
    // Beyond the end the list follows less and less: 400 of the finger move it by about 180.
    EXPECT_NEAR(scrolled(), -180, 5);
    Slide({0, 500}, 3);
    // The place comes from the whole way of the finger, -400 + 500 = 100, and not from adding up
    // the slowed steps.
    EXPECT_NEAR(scrolled(), 100, 0.1) << "the same row is under the finger again";
    Slide({0, -400});
    Lift();
    Pass(60);
    EXPECT_EQ(scrolled(), 0);

    fling(900);
    float farthest = 0;
    for (int frame = 0; frame < 90; ++frame, Pass()) farthest = std::max(farthest, scrolled());
    // A throw may run past the end at 2000 by about 200 before it springs back.
    EXPECT_NEAR(farthest, 2200, 150);
    EXPECT_NEAR(scrolled(), 2000, 0.01);

    list().IsElastic = false;
    fling(900);
    // Without elasticity the list is at its end at once, with no frames to spring back.
    EXPECT_NEAR(scrolled(), 2000, 0.01);
}

TEST_F(Scrolling, EachDirectionGoesToItsOwnList) {
    // Both drags begin on the strip. The larger part of the movement decides: sideways moves the
    // strip by 250 of 1000, upwards moves the list around it.
    Drag("Strip", {-250, 40});
    EXPECT_NEAR(Get<ScrollView>("Strip").Position().x, 0.25, 0.001);
    EXPECT_EQ(scrolled(), 0);
    Drag("Strip", {-40, 100});
    EXPECT_NEAR(Get<ScrollView>("Strip").Position().x, 0.25, 0.001);
    EXPECT_NEAR(scrolled(), 100, 0.1);
}

TEST_F(Scrolling, TheWheelNeverGoesBeyondAnEnd) {
    MoveOver("List");
    for (const auto& [notches, place] : {std::pair(3.f, 0.f), {-2, 440}, {-50, 2000}}) {
        _input.TurnWheel(notches);
        // Allows 0 to 2000 in each frame, so the wheel must not overshoot even for a moment. One
        // notch is 220, so 2 make 440, and 50 stop at the end.
        for (int frame = 0; frame < 40; ++frame, Pass()) ASSERT_NEAR(scrolled(), 1000, 1000.1);
        EXPECT_NEAR(scrolled(), place, 0.1);
    }
}

TEST_F(Scrolling, EveryChangeIsToldWhateverItsCause) {
    list().OnScrolled.Add([&](glm::vec2 position) { _journal.Write(std::to_string(std::lround(position.y * 100))); });
    list().SetVerticalPosition(0);
    Pass(3);
    RectOf("Rows").SetAnchoredPosition({0, 1000});
    Pass(3);
    // The content stays where it is, but 1000 of now 4000 is another position: 1 - 0.25 = 0.75.
    RectOf("Rows").SetHeight(5000);
    Pass(3);
    EXPECT_EQ(_journal.Read(), "0 50 75");

    // The content is now shorter than the window, so there is nothing to scroll; the position is
    // told once as 1, although the way back takes many frames.
    RectOf("Rows").SetHeight(600);
    Pass(90);
    EXPECT_EQ(scrolled(), 0) << "a list that has become short comes back";
    EXPECT_EQ(_journal.Read(), "100");
}
