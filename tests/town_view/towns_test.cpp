/*
 * Checks a town layout from the design folder against its own map, and a traveller against a small
 * map written for it. The first test makes the layout's node tree without running a world, gathers
 * its land features into one Land and samples the paths between waypoints. The second runs a world
 * and compares positions after fixed times. The fixture registers the component types first, since
 * the designs added by the tests name them.
 */
#include <gmock/gmock.h>

#include <glm/geometric.hpp>

#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/scenery/terrain.hpp"
#include "engine/setup.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"
#include "town_view/waypoints.hpp"

using glm::vec3;

namespace {

class TownsTest : public testing::Test {
protected:
    TownsTest() {
        engine::RegisterComponents(_design);
        RegisterToolkit(_design);
        RegisterTownView(_design);
    }

    engine::Design _design;
};

TEST_F(TownsTest, PeopleKeepToTheStreetsAndCrossWaterOnBridges) {
    for (const char* folder : {"design/scenes", "design/templates"}) _design.Load(folder);
    for (const char* name : {"GrasSettingTownLayout0"}) {
        const auto town = _design.MakeTree(name);
        engine::Land land;
        for (const engine::LandFeature* feature : town->GetAll<engine::LandFeature>()) feature->AddTo(land);
        // A place counts as on a bridge when it is less than 2 from the position of a deck.
        const auto isOnBridge = [&, decks = town->GetAll<engine::Deck>()](const vec3& place) {
            return std::ranges::any_of(
                decks, [&](const auto* deck) { return glm::distance(place, deck->Owner().Position()) < 2; });
        };
        // Each stretch between two neighbouring waypoints is sampled at steps of a twentieth of
        // its length.
        for (const Waypoint* start : town->GetAll<Waypoint>())
            for (const Path& path : start->Paths)
                for (std::size_t i = 1; i < path.Waypoints.size(); ++i)
                    for (float share = 0; share < 1; share += 0.05f) {
                        const engine::Node &from = path.Waypoints[i - 1]->Owner(), &to = path.Waypoints[i]->Owner();
                        const vec3 place = glm::mix(from.Position(), to.Position(), share);
                        SCOPED_TRACE(name + (": " + from.Name) + " to " + to.Name);
                        // Distances to a road are negative inside it. The line must lie deeper in
                        // the road than the radius of the path's first waypoint, which leaves room
                        // for walkers who stray from it.
                        ASSERT_LT(land.ToRoad({place.x, place.z}), -start->AreaRadius);
                        ASSERT_TRUE(land.ToWater({place.x, place.z}) > 0 || isOnBridge(place));
                    }
    }
}

TEST_F(TownsTest, ATravellerFollowsItsCourseOverABridgeAndBeginsAnew) {
    _design.Add(R"({ "name": "Land", "Terrain": {}, "children": [
        { "name": "Way", "Route": { "_points": [[0, 0], [20, 0]] } },
        { "name": "Bridge", "at": [10, 0, 0], "Deck": { "_size": [8, 2], "_height": [[0, 2], [4, 0]] } },
        { "name": "Cart", "Traveller": { "_course": "#Way", "_speed": 2, "_share": 0.1, "_isOnGround": true } } ] })",
                "test");
    engine::World world(_design, [](engine::Container& context) {
        context.Single<engine::ModelLibrary>();
        context.Single<engine::Scenery>();
    });
    const engine::Node& cart = *world.Make("Land", world.Root()).Find("Cart");
    // A share of 0.1 puts the cart at 2 on the route of 20, and 3 s at speed 2 bring it to 8. The
    // deck is 2 high in its middle at 10 and falls to 0 within 4, so its height there is 1.
    world.Step(3);
    EXPECT_LT(glm::distance(cart.Position(), vec3(8, 1, 0)), 0.01);
    EXPECT_LT(glm::distance(vec3(cart.ToWorld()[2]), glm::normalize(vec3(2, 1, 0))), 0.01);  // uphill
    world.Step(8);
    EXPECT_LT(glm::distance(cart.Position(), vec3(4, 0, 0)), 0.01);
}

}
