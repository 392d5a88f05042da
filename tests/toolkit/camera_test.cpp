/*
 * Drives the camera rig with simulated fingers, mouse, wheel and keys, or directly through its
 * handlers, and checks where the camera and its target end up. Input passes from engine::Input
 * through InputHandler, which tells taps from drags and pinches, to the handlers for moving and
 * zooming. Those keep a target that the visible camera follows over some frames, so tests read
 * either the target or, after enough frames, the position. Build has to come first in each test,
 * because it creates the scene and the context that the helpers use.
 */
#include <glm/geometric.hpp>

#include "engine/interface_fixture.hpp"
#include "engine/scenery/camera.hpp"
#include "journal.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "toolkit/pointer_tools.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/zoom_controller.hpp"

using engine::MouseButton;
using Stage = engine::Touch::Stage;

MATCHER_P(IsNear, wanted, "") {
    *result_listener << "is " << arg.x << ", " << arg.y << ", " << arg.z;
    // The limit is on the length of the difference, not on each coordinate.
    return glm::distance(arg, wanted) < 0.01f;
}

// The default camera above a ground with one house. The top 100 pixels of the screen belong to the interface.
class Cameras : public InterfaceTest {
protected:
    // The settings are pasted into the middle of the CameraRigInstaller object, so they must begin
    // with a comma. Eye is a child of Target, so the camera goes wherever the target goes.
    void Build(const std::string& settings = "") {
        toolkit::Register(_design);
        AddDesign(R"({ "name": "Field", "CameraRectangularMoveArea": {}, "GroundCollider": {},
            "CameraRigInstaller": { "_camera": "#Eye" )" +
                      settings + R"( }, "children": [
            { "name": "Target", "children": [ { "name": "Eye", "Camera": { "Far": 3000 } } ] },
            { "name": "House", "SphereCollider": { "Radius": 20 } } ] })",
                  "field");
        Show(R"({ "name": "Header", "Rect": { "top": 0, "height": 200 }, "Patch": {} })");
        _context = &_world
                        .Make("Field", _world.Root(),
                              [](engine::Container& context) {
                                  // The handlers are bound in the context of the Field, not of the
                                  // root, and end together with it.
                                  toolkit::Bind(context);
                                  context.Single<CameraHandler>();
                              })
                        .Context();
        // Notes the names of the tapped nodes in their order. Many tests take the list with
        // std::exchange, so that the next case starts with an empty one.
        _taps = _context->Get<InputHandler>().ObjectSelected.Subscribe(
            [this](engine::Node* node) { _tapped.push_back(node->Name); });
    }
    CameraZoomHandler& Zoom() { return _context->Get<CameraZoomHandler>(); }
    CameraMoveHandler& Move() { return _context->Get<CameraMoveHandler>(); }
    glm::vec3 Target() { return Move().TargetPosition(); }

    // At least one frame runs after the change by default, so the game sees each place of a drag.
    void Mouse(glm::vec2 place, bool isDown, int frames = 1) {
        _input.MoveMouse(place);
        _input.SetButton(MouseButton::Left, isDown);
        Pass(frames);
    }
    void Finger(int finger, Stage stage, glm::vec2 place, int frames = 1) {
        _input.MoveFinger(finger, stage, place);
        Pass(frames);
    }
    // Finger 0 stays at x = 100 and finger 1 stands distance pixels to its right, so the middle
    // moves by half of a change. Both are reported in the same frame.
    void Fingers(Stage stage, float distance) {
        for (const int finger : {0, 1}) _input.MoveFinger(finger, stage, {100 + finger * distance, 400});
        Pass();
    }

    engine::Input& _input = _world.Root().Context().Get<engine::Input>();
    // Null until Build has run, and no longer valid once the Field is destroyed.
    engine::Container* _context = nullptr;
    std::vector<std::string> _tapped;
    engine::Subscription _taps;
};

// The place lies on a straight line from (0, 50, 100) at zoom 0 to (0, 850, 500) at zoom 1, and
// goes on beyond both ends. The first zoom is 0.4: 50 + 0.4 * 800 = 370 and 100 + 0.4 * 400 = 260.
TEST_F(Cameras, StandAboveAndBehindTheirTargetAlsoBeyondTheEnds) {
    Build();
    EXPECT_THAT(Find("Eye").Position(), IsNear(glm::vec3(0, 370, 260)));
    const std::pair<float, glm::vec3> cases[] = {
        {0, {0, 50, 100}}, {1, {0, 850, 500}}, {1.1f, {0, 930, 540}}, {-0.05f, {0, 10, 80}}};
    for (const auto& [zoom, place] : cases) EXPECT_THAT(Zoom().CalcualteCameraLocalPosition(zoom), IsNear(place));
}

TEST_F(Cameras, TakeTheOtherDistancesWhenTheScreenTurns) {
    Build(R"(, "_zoomSettings": { "ZoomDistancesLandscape": [0, 100, 50] })");
    _screen.Size = {960, 540};
    _screen.OnResized();
    // With the landscape distances the same zoom of 0.4 gives 50 + 0.4 * 100 = 90 and 100 + 0.4 *
    // 50 = 120.
    EXPECT_THAT(Find("Eye").Position(), IsNear(glm::vec3(0, 90, 120)));
}

TEST_F(Cameras, StayWhenTheWindowGetsAnotherHeightDuringADrag) {
    Build();
    Mouse({270, 400}, true);
    Mouse({300, 420}, true, 30);
    const glm::vec3 target = Target();
    // The ground follows the mouse to the right, so the target goes left. This also makes sure
    // that there is a drag for the rest of the test to disturb.
    EXPECT_LT(target.x, 0);
    _screen.Size.y -= 200;
    _screen.OnResized();
    Pass();
    // Places count from the bottom: 420 of the old height and 220 of one that is 200 smaller are
    // equally far from the top.
    Mouse({300, 220}, true, 30);  // it has not moved, seen from the upper left corner
    EXPECT_THAT(Target(), IsNear(target));
}

TEST_F(Cameras, ResistZoomingBeyondTheEndsButNotComingBack) {
    Build();
    // Each row is the zoom before, the step and the zoom after. A step that ends outside shrinks
    // by the share of the margin it would use, 0.1 above 1 and 0.05 below 0. From 0.95 a step of
    // 0.1 would use half of the margin, so only 0.05 is left of it. From 0.4 a step of 1 would go
    // far past the margin and is dropped. From -0.03 a step of -0.01 would use four fifths, so
    // only -0.002 remains. Steps back towards the range count in full.
    const float cases[][3] = {{0.4f, 0.2f, 0.6f},     {0.4f, 1, 0.4f},         {0.95f, 0.1f, 1},
                              {1.05f, -0.02f, 1.03f}, {-0.03f, 0.01f, -0.02f}, {-0.03f, -0.01f, -0.032f}};
    for (const auto [from, share, to] : cases) {
        Zoom().ZoomTo(from, 0, {});
        // ZoomBy takes a distance. 894.43 is the way between the camera's places at zoom 0 and 1,
        // the root of 800² + 400².
        Zoom().ZoomBy(share * 894.43f);
        EXPECT_NEAR(*Zoom().TargetZoom(), to, 1e-4) << from << " by " << share;
    }
}

TEST_F(Cameras, FollowASteadyPinchBeyondTheEndAndSpringBack) {
    Build();
    Fingers(Stage::Began, 400);
    // Closing the fingers zooms out. Without resistance the 375 pixels would lead far beyond 1.1.
    for (float distance = 395; distance > 20; distance -= 5) Fingers(Stage::Moved, distance);
    Pass(90);
    // While the fingers stay down the zoom is held outside its range, and only letting go brings
    // it back to 1.
    EXPECT_THAT(*Zoom().CurrentZoom(), testing::AllOf(testing::Gt(1.05f), testing::Le(1.1f)));
    Fingers(Stage::Ended, 25);
    Pass(90);
    EXPECT_EQ(*Zoom().CurrentZoom(), 1);
    EXPECT_TRUE(_tapped.empty());
}

// A new target arrives in every frame here, from a held key or from small turns of the wheel. The
// visible zoom must advance each time, and not wait until the targets stop coming.
TEST_F(Cameras, FollowAGestureThatZoomsInEveryFrame) {
    Build();
    Find("House").Add<StandaloneZoomController>();
    const std::function<void()> gestures[] = {[&] { _input.SetKey(engine::Key::Minus, true); },
                                              [&] { _input.TurnWheel(-0.2f); }};
    for (const auto& zoomOut : gestures) {
        Zoom().ZoomTo(0.4f, 0, {});
        // Two frames to get going, before each frame is expected to show progress.
        for (int beginning = 0; beginning < 2; ++beginning) {
            zoomOut();
            Pass();
        }
        for (int frame = 0; frame < 12; ++frame) {
            const float before = Zoom().CurrentZoom();
            zoomOut();
            Pass();
            EXPECT_GT(*Zoom().CurrentZoom(), before) << frame;
        }
        // The key would go on zooming during the next gesture. The 90 frames let the movement end.
        _input.SetKey(engine::Key::Minus, false);
        Pass(90);
    }
}

// The two steps raise the target by 200 / 894.43, about 0.22. Nothing may be visible before the
// next frame, and that frame may show only a small part of it, however long the camera has rested.
TEST_F(Cameras, DoNotJumpWhenTwoTargetsComeInOneFrameAfterARest) {
    Build();
    Pass(120);
    const float before = Zoom().CurrentZoom();
    Zoom().ZoomBy(100);
    Zoom().ZoomBy(100);
    EXPECT_EQ(Zoom().CurrentZoom(), before);
    Pass();
    EXPECT_NEAR(*Zoom().CurrentZoom(), before, 0.02f);
}

TEST_F(Cameras, AreCaughtByTwoFingersAndKeepWhatLiesBetweenThem) {
    Build();
    const engine::Camera& eye = Get<engine::Camera>("Eye");
    // Both flights last one second and are still under way when the fingers come down after 10
    // frames.
    _context->Get<CameraHandler>().MoveTo({60, 0, 40}, 1);
    _context->Get<CameraHandler>().ZoomTo(0.9f, 1);
    Pass(10);
    Fingers(Stage::Began, 300);
    const float zoom = Zoom().CurrentZoom();
    const engine::Ray ray = eye.RayThrough({250, 400});
    // The point of the ground under the middle of the fingers, which are at x = 100 and 400. It
    // has to stay under their middle from now on.
    const glm::vec3 between = ray.At(*ray.DistanceToLevel());
    for (const float distance : {310, 360, 250}) {
        Fingers(Stage::Moved, distance);
        // The factor removes the depth, which is of no interest here.
        EXPECT_THAT(*eye.ToScreen(between) * glm::vec3(1, 1, 0), IsNear(glm::vec3(100 + distance / 2, 400, 0)));
        // Each pixel between the fingers moves the camera by 2 units. From 300 to 250 the zoom
        // therefore grows by 100 / 894.43, about 0.11.
        EXPECT_NEAR(*Zoom().CurrentZoom(), zoom + (300 - distance) * 2 / 894.43f, 1e-4);
    }
    // Long enough for the caught flights to have ended. If they went on, the point would leave its
    // place at 100 + 250 / 2 = 225.
    Pass(60);
    EXPECT_THAT(*eye.ToScreen(between) * glm::vec3(1, 1, 0), IsNear(glm::vec3(225, 400, 0)));
}

TEST_F(Cameras, KnowTheBordersOfTheirArea) {
    Build();
    const auto& area = Get<CameraRectangularMoveArea>("Field");
    // The area reaches 150 in both directions of x and z, and its edge belongs to it. From
    // outside, the border is the place with x and z clamped and the height kept. From inside it is
    // the nearest edge, and the centre, equally far from each, gets the one at z = -150.
    const struct {
        glm::vec3 Place;
        bool IsInside;
        glm::vec3 Border;
    } cases[] = {{{150, 7, -150}, true, {150, 7, -150}}, {{160, 5, 0}, false, {150, 5, 0}},
                 {{160, 0, 170}, false, {150, 0, 150}},  {{140, 0, 10}, true, {150, 0, 10}},
                 {{0, 0, 0}, true, {0, 0, -150}},        {{-150.1f, 0, 0}, false, {-150, 0, 0}}};
    for (const auto& [place, isInside, border] : cases) {
        EXPECT_EQ(area.DoesAreaContainPosition(place), isInside);
        EXPECT_THAT(area.NextBorderPosition(place), IsNear(border));
    }
}

TEST_F(Cameras, ResistStepsThatEndOutsideAndReturnWhenLetGo) {
    Build();
    // Start, step and result. The margin beyond 150 is 50 wide, and a step loses the share of it
    // at which it would end: 140 + 20 ends 10 outside, so a fifth is lost and 156 remains. This
    // also holds on the way back, where 170 - 5 ends 15 outside and only 3.5 of the 5 are made.
    // From 180 a step of 20 would use the whole margin and is dropped.
    const float cases[][3] = {{100, 20, 120}, {140, 20, 156}, {170, -5, 166.5f}, {180, 20, 180}};
    for (const auto [from, step, to] : cases) {
        Move().MoveTo({from, 0, 0}, 0, {});
        Move().SetDragging(true);
        Move().MoveBy({step, 0, 0});
        Pass();
        EXPECT_THAT(Target(), IsNear(glm::vec3(to, 0, 0)));
    }
    Move().SetDragging(false);
    // The target springs back to the border at 150 once it is let go.
    Pass(30);
    EXPECT_THAT(Find("Target").Position(), IsNear(glm::vec3(150, 0, 0)));
}

TEST_F(Cameras, GlideToTheBorderWithoutJerks) {
    Build(R"(, "_moveSettings": { "TweenSpeed": 0.1 })");
    Move().SetDragging(false);
    std::vector<float> way;
    // The steps shrink like those of a glide and add up to nearly 200, more than the 150 to the
    // border. A camera that went past the border and came back would break the sorted order.
    for (float step = 20; step > 0.1f; step *= 0.9f) {
        Move().MoveBy({step, 0, 0});
        Pass();
        way.push_back(Find("Target").Position().x);
    }
    EXPECT_TRUE(std::ranges::is_sorted(way)) << testing::PrintToString(way);
    EXPECT_NEAR(way.back(), 150, 0.01);
}

TEST_F(Cameras, BounceOffTheBorderAtHalfTheSpeed) {
    Build(R"(, "_moveSettings": { "EnableBounceFromBorder": true })");
    Move().SetDragging(false);
    Move().MoveBy({160, 0, 0});
    Move().MoveBy({30, 0, 0});
    Pass(3);
    // The target is at the border, and the bounce has turned and halved the movement: x goes back
    // by 5 instead of on by 10, and z advances by 2.5 instead of 5.
    Move().MoveBy({10, 0, 5});
    Pass();
    EXPECT_THAT(Target(), IsNear(glm::vec3(145, 0, 2.5f)));

    // A drag that begins while the player may not move the camera does not bounce later, either.
    Move().SetDragging(true, false);
    // The full step counts again, 145 - 5 = 140, neither turned nor halved.
    Move().MoveBy({-5, 0, 0});
    Pass();
    EXPECT_THAT(Target(), IsNear(glm::vec3(140, 0, 2.5f)));
}

TEST_F(Cameras, GlideOnNeitherAfterAFlightNorDuringAPinch) {
    Build();
    // Drags the ground by 5 pixels in each frame and lets go without a rest, which starts a glide.
    const auto throwGround = [&] {
        Mouse({270, 480}, true);
        for (float x = 275; x <= 370; x += 5) Mouse({x, 480}, true);
        Mouse({370, 480}, false);
    };
    throwGround();
    // The short flight replaces the glide. After it ends, the rest of the glide must not push the
    // camera away from the centre.
    _context->Get<CameraHandler>().MoveTo({}, 0.05f);
    Pass(60);
    EXPECT_THAT(Target(), IsNear(glm::vec3(0)));

    // Now two fingers come down during the glide. Once they stop moving, nothing may move the
    // target any further.
    throwGround();
    Fingers(Stage::Began, 400);
    Fingers(Stage::Moved, 380);
    const glm::vec3 place = Target();
    Pass(60);
    EXPECT_THAT(Target(), IsNear(place));
}

TEST_F(Cameras, AreCaughtInFlightWhereTheyAre) {
    Build();
    Move().MoveTo({100, 0, 0}, 1, engine::Ease::Linear);
    // A step during a flight is ignored, so z is still 0 at the end.
    Move().MoveBy({0, 0, 9});
    // Half of the flight of one second, so the target is at 50. Dragging stops it there, and the
    // step of 1 leads to 51. The 60 frames afterwards would reveal a flight that goes on.
    Pass(30);
    Move().SetDragging(true);
    Move().MoveBy({1, 0, 0});
    Pass(60);
    EXPECT_THAT(Find("Target").Position(), IsNear(glm::vec3(51, 0, 0)));
}

TEST_F(Cameras, KeepTheGroundUnderTheFingerAndGlideOnOnlyWhenThrown) {
    Build();
    // Drags by 20 pixels, one per frame, and returns how far the target still moves after the
    // button is released.
    const auto drag = [&](int restingFrames) {
        Mouse({270, 480}, true);
        for (float x = 271; x <= 290; ++x) Mouse({x, 480}, true);
        Pass(restingFrames);
        const float before = Target().x;
        Mouse({290, 480}, false, 120);
        return Target().x - before;
    };
    // A single frame without movement before the release is enough for the mouse to count as
    // resting.
    EXPECT_EQ(drag(1), 0);
    // The centre of the ground was under the mouse at x = 270 and has followed it to 290.
    EXPECT_NEAR(Get<engine::Camera>("Eye").ToScreen({0, 0, 0})->x, 290, 0.1);
    // The way of the target for one pixel, so that the glide can be given in pixels: thrown at one
    // pixel per frame it goes on for about 8.8.
    const float step = Target().x / 20;
    EXPECT_NEAR(drag(0) / step, 8.8, 0.2);
}

TEST_F(Cameras, AreThrownByAFingerThatIsNotReportedInTheLastFrames) {
    Build();
    const auto drag = [&](int unreportedFrames) {
        // Each drag starts from the centre, and two frames let the camera settle there.
        Move().MoveTo({}, 0, {});
        Pass(2);
        Finger(0, Stage::Began, {200, 480});
        for (int x = 204; x <= 320; x += 4) Finger(0, Stage::Moved, {x, 480});
        Pass(unreportedFrames);
        const float before = Target().x;
        Finger(0, Stage::Ended, {320, 480}, 120);
        return Target().x - before;
    };
    const float way = drag(0);
    EXPECT_LT(way, -10);
    // Up to three frames without a report do not slow the throw, as a screen may report less often
    // than frames are drawn. With the fourth the finger counts as resting.
    for (const int frames : {1, 3}) EXPECT_NEAR(drag(frames), way, 0.5) << frames;
    EXPECT_EQ(drag(4), 0) << "it rests";
}

TEST_F(Cameras, AreThrownEquallyFarByScreensOfEveryRhythm) {
    Build();
    std::vector<float> ways;
    for (const int rhythm : {1, 2, 3}) {
        Move().MoveTo({}, 0, {});
        Pass(2);
        Finger(0, Stage::Began, {200, 480});
        // A slower rhythm makes longer steps, 4, 8 or 12 pixels, and waits as many frames between
        // them. The speed is the same 4 pixels per frame, so the glides may differ by at most 1.
        for (int x = 200; x <= 320; x += 4 * rhythm) Finger(0, Stage::Moved, {x, 480}, rhythm);
        const float before = Target().x;
        Finger(0, Stage::Ended, {320, 480}, 120);
        ways.push_back(Target().x - before);
    }
    EXPECT_LT(ways[0], -10);
    EXPECT_THAT(ways, testing::Each(testing::FloatNear(ways[0], 1)));
}

TEST_F(Cameras, MayEndUnderADraggingFinger) {
    Build();
    const LogCapture log;
    Mouse({270, 480}, true, 2);
    // Destroys the handlers while the button is held. From here on _context must not be used, and
    // the test only touches the input of the root.
    Find("Field").Destroy();
    Mouse({300, 480}, true);
    EXPECT_EQ(log.Text(), "");
}

TEST_F(Cameras, TellTapsFromDragsAndLeaveTheInterfaceAlone) {
    Build();
    // 3 pixels are still a tap, 6 are not, and neither is a button held for 16 frames. At 900 the
    // header covers the ground. The first case comes twice, as the same house can be tapped again.
    const struct {
        glm::vec2 Down, Up;
        int Frames;
        std::vector<std::string> Tapped;
    } cases[] = {{{270, 480}, {270, 480}, 2, {"House"}}, {{270, 480}, {270, 480}, 2, {"House"}},
                 {{50, 200}, {53, 200}, 2, {"Field"}},   {{50, 200}, {56, 200}, 2, {}},
                 {{50, 200}, {50, 200}, 16, {}},         {{50, 900}, {50, 900}, 2, {}}};
    for (const auto& [down, up, frames, tapped] : cases) {
        Mouse(down, true, frames);
        // The long wait lets a glide from this case end before the next one begins.
        Mouse(up, false, 120);
        EXPECT_EQ(std::exchange(_tapped, {}), tapped);
        EXPECT_EQ(_context->Get<ScreenPositionsRepository>().GetPosition("SinglePointerPosition").ScreenPosition, up);
    }

    const glm::vec3 before = Target();
    // The pointer is over the header when the wheel turns, so the zoom stays. The button then goes
    // down on the header as well, and pulling it onto the ground must not drag the camera.
    _input.TurnWheel(1);
    Mouse({50, 900}, true);
    Mouse({50, 500}, true);
    EXPECT_EQ(Target(), before);
    EXPECT_EQ(*Zoom().TargetZoom(), 0.4f);
    // Over the ground the same turn counts, 0.1 for each notch.
    _input.TurnWheel(1);
    Pass();
    EXPECT_NEAR(*Zoom().TargetZoom(), 0.3f, 0.01);
    // Such a turn leads far outside the range. Unlike a single ZoomBy of that kind it is not
    // dropped, but ends at 1.
    _input.TurnWheel(-30);
    Pass(150);
    EXPECT_NEAR(*Zoom().CurrentZoom(), 1, 0.01) << "a spun wheel goes as far as it can";
}

// A finger may move 10 pixels on a screen without a known dpi, and more on a dense one, where 20
// pass and 22 do not at 420 dpi. What counts is the distance from where it came down, not the
// length of its way: 10 to both sides adds up to 40 and is still a tap.
TEST_F(Cameras, TakeASlowAndTremblingFingerForATapThatMovesNothing) {
    Build();
    for (const auto& [dpi, way, isTap] : {std::tuple{0, 10, true}, {0, 11, false}, {420, 20, true}, {420, 22, false}}) {
        _screen.Dpi = float(dpi);
        const glm::vec3 before = Target();
        Finger(0, Stage::Began, {150, 200}, 30);
        for (const int x : {150 + way, 150 - way, 150 + way, 150}) Finger(0, Stage::Moved, {x, 200});
        Finger(0, Stage::Ended, {150, 200}, 60);
        EXPECT_EQ(std::exchange(_tapped, {}).size(), isTap) << way;
        EXPECT_EQ(Target() == before, isTap) << way;
    }
}

// Goes through one long story, in which each step needs the state that the one before has left. A
// finger that has rested long enough no longer takes part, so the other finger or the mouse can
// tap and drag alone. When both move, it becomes a pinch.
TEST_F(Cameras, FollowOneHandWhileTheOtherRestsOnTheScreen) {
    Build();
    const auto tap = [&] {
        Finger(1, Stage::Began, {50, 200}, 2);
        Finger(1, Stage::Ended, {50, 200}, 2);
        return std::exchange(_tapped, {}).size();
    };
    Finger(0, Stage::Began, {400, 100}, 60);
    EXPECT_EQ(tap(), 0) << "this may become a pinch";
    // A resting hand trembles. One pixel to and fro for 130 frames must still count as rest.
    for (int frame = 0; frame < 130; ++frame) Finger(0, Stage::Moved, {400 + frame % 2, 100});
    EXPECT_EQ(tap(), 1);
    Mouse({50, 200}, true, 2);
    Mouse({50, 200}, false);
    EXPECT_EQ(std::exchange(_tapped, {}).size(), 1);

    Finger(1, Stage::Began, {100, 100});
    // Only finger 1 moves, so this is a drag and not a pinch, and the ground follows it to the
    // right.
    Finger(1, Stage::Moved, {130, 100}, 130);
    EXPECT_LT(Target().x, 0);
    const float zoom = *Zoom().TargetZoom();
    Finger(0, Stage::Moved, {420, 100});
    Finger(0, Stage::Moved, {440, 100});
    // The fingers have moved apart on both sides, which zooms in and so makes the value smaller.
    Finger(1, Stage::Moved, {90, 100});
    EXPECT_LT(*Zoom().TargetZoom(), zoom) << "both move now";
    const glm::vec3 target = Target();
    Finger(1, Stage::Ended, {90, 100});
    // After the pinch the remaining finger drags from where it is now. It goes left, so the target
    // goes right.
    Finger(0, Stage::Moved, {420, 100});
    Finger(0, Stage::Moved, {400, 100});
    EXPECT_GT(Target().x, target.x) << "the other hand goes on alone";
    Finger(0, Stage::Ended, {400, 100});
    EXPECT_EQ(_tapped.size(), 0);
}

TEST_F(Cameras, DoNotJumpFromAFingerToTheMouseOrBack) {
    Build();
    Finger(0, Stage::Began, {400, 100}, 130);
    const glm::vec3 before = Target();
    // The mouse comes down 350 pixels away from the resting finger. Taking that for a movement
    // would make the camera jump.
    Mouse({50, 200}, true, 2);
    EXPECT_THAT(Target(), IsNear(before));
    // The first movement after the change only sets a new starting place. The one after it moves
    // the camera again.
    Finger(0, Stage::Moved, {420, 100}, 2);
    EXPECT_THAT(Target(), IsNear(before));
    Finger(0, Stage::Moved, {430, 100}, 2);
    EXPECT_LT(Target().x, before.x) << "the finger goes on alone";
    Finger(0, Stage::Ended, {430, 100});
    Mouse({50, 200}, false);
    EXPECT_TRUE(_tapped.empty());
}

TEST_F(Cameras, CanBeDraggedWithAnotherButtonThanTheOneThatSelects) {
    // The glide is turned off, so the target moves only during the drag itself.
    Build(
        R"(, "_inputSettings": { "CameraDragMouseButton": "Right" }, "_pointerSettings": { "InertinaEnabled": false })");
    for (const MouseButton button : {MouseButton::Left, MouseButton::Right})
        for (const float to : {270, 300}) {
            _input.MoveMouse({270, 480});
            _input.SetButton(button, true);
            Pass();
            _input.MoveMouse({to, 480});
            Pass();
            _input.SetButton(button, false);
            Pass();
            // The target is compared with the centre and never reset. That works because the one
            // case that moves it, the right button pulled to 300, is the last.
            EXPECT_EQ(Target() != glm::vec3(0), button == MouseButton::Right && to == 300);
        }
    // The left button taps only when it has not moved, and the right one does not tap at all.
    EXPECT_THAT(_tapped, testing::ElementsAre("House"));
}

TEST_F(Cameras, MeasureDragsOnTheirPlane) {
    // Three points at a height of 185 span the plane on which drags are measured. The camera is at
    // 370, twice as high.
    Build(R"(, "_pointerSettings": { "PositionVector": [0, 185, 0], "DirectionVector1": [0, 185, 1],
                                     "DirectionVector2": [-1, 185, 0] })");
    // Taken before the drag, because the drag moves the camera and with it the ray.
    const engine::Ray ray = Get<engine::Camera>("Eye").RayThrough({300, 480});
    Mouse({270, 480}, true);
    Mouse({300, 480}, true);
    // The plane is at half the distance of the ground.
    EXPECT_NEAR(Target().x, -ray.At(*ray.DistanceToLevel()).x / 2, 0.01);
}

TEST_F(Cameras, CanKeepTheirDirectionAndTheirZoom) {
    Build(R"(, "_zoomSettings": { "LookAtTarget": false })");
    const auto direction = [&] { return Get<engine::Camera>("Eye").RayThrough({270, 480}).Direction; };
    const glm::vec3 first = direction();
    // Would tilt the camera if it kept looking at its target, since height and distance do not
    // shrink in proportion.
    Zoom().ZoomTo(0, 0, {});
    EXPECT_THAT(direction(), IsNear(first));
    Zoom().ZoomEnabled = false;
    // While zooming is disabled the new target is noted but the camera stays.
    Zoom().ZoomTo(1, 0, {});
    EXPECT_EQ(*Zoom().CurrentZoom(), 0);
    EXPECT_EQ(*Zoom().TargetZoom(), 1);
    Zoom().ZoomEnabled = true;
    _screen.Size = {960, 540};
    _screen.OnResized();
    // After zooming is allowed again and the screen has turned, the camera reaches the target of 1
    // that was noted meanwhile.
    Pass(90);
    EXPECT_EQ(*Zoom().CurrentZoom(), 1);
}

TEST_F(Cameras, ZoomByButtonsAndKeys) {
    Build();
    auto& controller = Find("House").Add<StandaloneZoomController>();
    // Measures the change of the target over six frames, which also lets a held key act for a
    // tenth of a second.
    const auto zoomedBy = [&](const auto& deed) {
        const float before = *Zoom().TargetZoom();
        deed();
        Pass(6);
        return *Zoom().TargetZoom() - before;
    };
    // In and out again stays between 0.15 and 0.4, where no resistance changes the steps.
    EXPECT_NEAR(zoomedBy([&] { controller.ZoomInCallback(); }), -0.25, 0.01);
    EXPECT_NEAR(zoomedBy([&] { controller.ZoomOutCallback(); }), 0.25, 0.01);
    EXPECT_NEAR(zoomedBy([&] { _input.SetKey(engine::Key::Minus, true); }), 0.125, 0.03);
}

TEST_F(Cameras, MoveOnlyWhenFingersHaveMovedFarEnough) {
    Build(R"(, "_inputSettings": { "OneFingerTouchToSwipeThreshold": 20, "TwoFingersTouchToPinchThreshold": 30 })");
    const auto swipe = [&](float way) {
        _input.MoveFinger(0, Stage::Began, {270, 480});
        Pass();
        _input.MoveFinger(0, Stage::Moved, {270 + way, 480});
        Pass();
        // Read while the finger is still down, as lifting it ends the drag.
        const bool hasMoved = *_context->Get<InputHandler>().Dragging;
        _input.MoveFinger(0, Stage::Ended, {270 + way, 480});
        Pass();
        return hasMoved;
    };
    EXPECT_FALSE(swipe(19));
    EXPECT_TRUE(swipe(21));

    const float before = *Zoom().TargetZoom();
    Fingers(Stage::Began, 100);
    // For two fingers the change of their distance counts: 29 pixels are below the threshold of
    // 30, 31 are above it.
    Fingers(Stage::Moved, 129);
    EXPECT_EQ(*Zoom().TargetZoom(), before);
    Fingers(Stage::Moved, 131);
    EXPECT_LT(*Zoom().TargetZoom(), before);
    Fingers(Stage::Ended, 131);
}

TEST_F(Cameras, ZoomSteadilyUntilTheyAreToldToStop) {
    Build();
    Find("Field").Add(typeid(StandaloneZoomController));
    auto& controller = Get<StandaloneZoomController>("Field");
    const float before = *Zoom().TargetZoom();
    // A positive value zooms in, and goes on doing so in each frame until 0 is set.
    controller.ApplyZoom(0.01f);
    Pass(3);
    controller.ApplyZoom(0);
    const float after = *Zoom().TargetZoom();
    EXPECT_LT(after, before);
    Pass(3);
    EXPECT_EQ(*Zoom().TargetZoom(), after);
}

TEST_F(Cameras, KnowWhetherThePointerIsOverTheirCanvas) {
    Build();
    // The checker sits on its own canvas and answers for that one alone, so the header above does
    // not count although it is interface too.
    AddDesign(R"({ "name": "Board", "Canvas": {}, "PointerOverUIChecker": {}, "children": [
        { "name": "Plate", "Rect": { "bottom": 0, "height": 400 }, "Patch": {} } ] })",
              "board");
    const engine::Node& board = _world.Make("Board", Find("Field"));
    const auto isOverBoard = [&](glm::vec2 place) {
        Mouse(place, false, 2);
        return board.Get<PointerOverUIChecker>()->IsPointerOverUI();
    };
    EXPECT_TRUE(isOverBoard({270, 100}));
    EXPECT_FALSE(isOverBoard({270, 480})) << "the house";
    EXPECT_FALSE(isOverBoard({270, 930})) << "the header of another canvas";
    // The screen is 540 by 960, so the place is divided by these: 270 / 540 and 240 / 960.
    EXPECT_EQ(_context->Get<DeviceService>().normalizeScreenSpaceVector2({270, 240}), glm::vec2(0.5f, 0.25f));
}
