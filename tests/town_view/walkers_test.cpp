/*
 * Checks how people find their way through a small net of waypoints. The fixture writes the
 * designs for the streets, a resident and a worker, and makes the town before each test. Tests of
 * the net ask waypoints and paths directly, with no time passing; tests of people step the world
 * and read positions and the Walk parameter of the animators. Validating the waypoints renames
 * them, so their nodes have to be found by the new names afterwards.
 */
#include <gmock/gmock.h>

#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/setup.hpp"
#include "town_view/setup.hpp"
#include "town_view/walkers.hpp"

using glm::vec3;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {

// A triangle with sides of about ten metres, a dead end at its corner C, and a waypoint without paths.
class WalkersTest : public testing::Test {
protected:
    WalkersTest() {
        engine::Register(_design);
        town_view::Register(_design);
        // A way can be walked in both directions, so the four ways give eight paths. Bend lies in
        // the middle of one way, and no path starts or ends there.
        _design.Add(R"([
          { "name": "Legs", "Controller": { "Parameters": { "Walk": false, "WalkSpeed": 0 }, "States": { "Always": {} } } },
          { "name": "Errand", "Controller": { "Parameters": { "Spawn": "trigger", "Remove": "trigger" }, "States": {
              "Unseen": { "Next": { "Seen": "Spawn" } }, "Seen": { "Next": { "Goes": "Remove" } },
              "Goes": { "Clip": { "Seconds": 1 }, "Next": { "Gone": "end" } }, "Gone": {} } } },
          { "name": "Worker", "Animator": { "Controller": "Errand" }, "NPCRemoveAnimationBehaviour": { "States": "Goes" },
            "WorkerNPCViewModel": { "_movementAnimator": "#Body", "_path": [[1, 0, 0], [4, 0, 0], [7, 0, 0]] },
            "children": [ { "name": "Body", "Animator": { "Controller": "Legs" } } ] },
          { "name": "Town", "WaypointHandler": { "_ways": [["#A", "#B"], ["#B", "#C"], ["#C", "#A"], ["#C", "#Bend", "#End"]] },
            "children": [
              { "name": "Alone", "at": [0, 0, -1], "Waypoint": {} }, { "name": "A", "Waypoint": {} },
              { "name": "B", "at": [10, 0, 0], "Waypoint": {} }, { "name": "C", "at": [5, 0, 9], "Waypoint": {} },
              { "name": "Bend", "at": [5, 2, 14], "Waypoint": {} }, { "name": "End", "at": [9, 0, 14], "Waypoint": {} },
              { "name": "Resident", "at": [9, 0, 1], "Animator": { "Controller": "Legs" }, "NPCViewModel": { "_walkSpeed": 6 } } ] } ])",
                    "test");
        _world.Make("Town", _world.Root());
    }

    engine::Node& Find(const std::string& name) { return *engine::Ref(_world.Root().Find(name)); }
    Waypoint& At(const std::string& name) { return *Find(name).Get<Waypoint>(); }
    // The path must exist, since the result is dereferenced directly.
    const Path& Way(const std::string& from, const std::string& to) {
        return *At(from).GetPathByTargetWaypoint(At(to));
    }
    // A part of a frame counts as a whole one: Pass(0.5) makes 30 steps, and Pass(0.01) still
    // makes one.
    void Pass(double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) _world.Step(1 / 60.0);
    }

    engine::Design _design;
    // Declared after the design it refers to, and so destroyed before it.
    engine::World _world{_design, [](engine::Container& context) { context.Single<engine::Tweens>(); }};
    // The fixed seed makes the tests draw the same numbers in each run.
    engine::ShapeRandom _random{1};
};

TEST_F(WalkersTest, TheClosestWaypointIsOneFromWhichAPathLeadsOn) {
    const WaypointHandler& streets = *Find("Town").Get<WaypointHandler>();
    // Alone is exactly here but has no paths, so A, at a distance of 1, is the answer.
    EXPECT_EQ(streets.GetClosestWaypoint({0, 0, -1}), &At("A"));
    EXPECT_EQ(streets.GetClosestWaypoint({5, 0, 0}), &At("A"));  // B is equally far, but comes later
    // Bend is exactly here, yet no path begins at it. End is about 4.5 away and C about 5.4.
    EXPECT_EQ(streets.GetClosestWaypoint({5, 2, 14}), &At("End"));
}

TEST_F(WalkersTest, NobodyTurnsBackUnlessHeMust) {
    std::set<std::string> targets;
    // Whoever came from A may go on to B or End. Fifty draws make it practically certain that both
    // turn up, and the set sorts them and drops repeats.
    for (int i = 0; i < 50; ++i) targets.insert(At("C").GetRandomPath(&Way("A", "C"), _random)->Target().Owner().Name);
    EXPECT_THAT(targets, ElementsAre("B", "End"));
    // Only one path leaves the dead end, so here turning back is the answer. Where there is no
    // path at all, the result is empty.
    EXPECT_EQ(At("End").GetRandomPath(&Way("C", "End"), _random), &Way("End", "C"));
    EXPECT_FALSE(At("Alone").GetRandomPath(nullptr, _random));
}

TEST_F(WalkersTest, EachWalkMissesTheWaypointsALittleAndDifferently) {
    const std::vector<vec3> points = Way("End", "C").CreateActualPath(_random);
    ASSERT_EQ(points.size(), 3u);
    // The middle point may stray sideways but keeps the height of its waypoint, 2.
    EXPECT_NEAR(points[1].x, 5, 0.65);
    EXPECT_EQ(points[1].y, 2);
    EXPECT_NEAR(points[2].z, 9, 0.65);
    EXPECT_NE(Way("End", "C").CreateActualPath(_random), points);
}

TEST_F(WalkersTest, ShortAndDoubleWaysAreMistakesOfTheData) {
    // The way from A to B already brings the path from B to A, so listing that one as well doubles
    // it.
    _design.Add(
        R"({ "name": "Bad", "use": "Town", "WaypointHandler": { "_ways": [["#A"], ["#A", "#B"], ["#B", "#A"]] } })",
        "bad");
    EXPECT_THAT(_design.Check(), ElementsAre(HasSubstr("at least two"), HasSubstr("from B to A is there twice")));
}

TEST_F(WalkersTest, StreetsThatHaveChangedCanBeRepaired) {
    WaypointHandler& streets = *Find("Town").Get<WaypointHandler>();
    Waypoint& corner = At("C");
    EXPECT_EQ(corner.FindCorrespondingReversePath(Way("End", "C")), &Way("C", "End"));
    // One path that is there already and one too short to lead anywhere; validation has to drop
    // both.
    corner.Paths.push_back(Way("C", "B"));
    corner.Paths.push_back({{&corner}});
    streets.ValidateAllWaypoints();
    // The numbers follow the order of the waypoints in the town, where C is the fourth. Its paths
    // to A, B and End remain.
    EXPECT_EQ(corner.Owner().Name, "Waypoint 4 (3 paths)");
    EXPECT_EQ(corner.GetNameWithoutPaths(), "Waypoint 4");

    engine::Node& end = *engine::Ref(_world.Root().Find("Waypoint 6 (1 path)"));
    // No frame runs before the next call, so the node must be gone at once.
    end.DestroyNow();
    streets.ValidateAllPaths();
    EXPECT_EQ(corner.Paths.size(), 3u);  // the path now ends at the bend
    corner.RemovePath(corner.Paths.front());
    EXPECT_EQ(corner.Paths.size(), 2u);
}

TEST_F(WalkersTest, AResidentStandsWhereNoPathLeadsOn) {
    for (Waypoint* waypoint : Find("Town").GetAll<Waypoint>()) waypoint->Paths.clear();
    // The 40 s outlast a walk of up to 10 s and the rest of about 3 s after it, so he has had to
    // look for a new path and found none.
    Pass(40);
    EXPECT_FALSE(Find("Resident").Get<engine::Animator>()->Get("Walk"));
}

TEST_F(WalkersTest, AResidentWalksSomePathsRestsAndWalksOn) {
    const engine::Node& resident = Find("Resident");
    const engine::Animator& legs = *resident.Get<engine::Animator>();
    // He is placed at 9, 0, 1 and starts from the closest waypoint, which is B.
    EXPECT_EQ(resident.Position(), vec3(10, 0, 0));
    EXPECT_EQ(legs.Get("WalkSpeed"), 2);
    // Steps the world until Walk changes and returns the time this took, 60 s at most. On the way
    // it checks that he does not leap: at speed 6 a frame covers 0.1, so 0.2 leaves some room,
    // while at rest he must stay where he is.
    const auto secondsWhile = [&](bool walks) {
        double seconds = 0;
        for (; legs.Get("Walk") == walks && seconds < 60; seconds += 1 / 60.0) {
            const vec3 before = resident.Position();
            _world.Step(1 / 60.0);
            EXPECT_LE(glm::distance(before, resident.Position()), walks ? 0.2 : 0.001);
        }
        return seconds;
    };
    for (int round = 0; round < 10; ++round) {
        // A path is about 10 long and takes some 1.7 s at speed 6, so three of them take about 5 s
        // and five about 8.5 s.
        EXPECT_NEAR(secondsWhile(true), 7, 3);  // three to five paths
        EXPECT_NEAR(secondsWhile(false), 3, 1.02);
    }
}

TEST_F(WalkersTest, SwitchedOnAgainHeSetsOutAnewFromTheClosestWaypoint) {
    engine::Node& resident = Find("Resident");
    Pass(0.5);
    resident.SetActive(false);
    // End is now the closest, 1 away, and its only path leads over Bend. In 0.75 s at speed 6 he
    // covers 4.5, which is about the distance to the bend.
    resident.MoveTo({9, 0, 15});
    Pass(0.5);
    resident.SetActive(true);
    EXPECT_EQ(resident.Position(), vec3(9, 0, 14));
    Pass(0.75);
    EXPECT_LT(glm::distance(resident.Position(), Find("Bend").Position()), 1.5);
}

TEST_F(WalkersTest, AWorkerWalksHisRouteOnceAndGoes) {
    // The Ref turns empty once the node is gone, which the last check relies on.
    const engine::Ref worker = &_world.Make("Worker", _world.Root());
    // The route starts at 1, and 3 a second bring him to 4. He reaches its end at 7 after 2 s, and
    // then the clip of Goes runs for one second. So he is still there at 2.5 s and gone at 3.2 s.
    Pass(1);
    EXPECT_NEAR(worker->Position().x, 4, 0.1);
    Pass(1.5);
    EXPECT_NEAR(worker->Position().x, 7, 0.001);
    EXPECT_FALSE(Find("Body").Get<engine::Animator>()->Get("Walk"));
    Pass(0.7);
    EXPECT_FALSE(worker);
}

}
