#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/scenery/terrain.hpp"
#include "engine/setup.hpp"
#include "town_view/setup.hpp"

using glm::vec3;

TEST(ATraveller, FollowsItsCourseOverABridgeAndBeginsAnew) {
    engine::Design design;
    engine::RegisterComponents(design);
    RegisterTownView(design);
    design.Add(R"({ "name": "Land", "Terrain": {}, "children": [
        { "name": "Way", "Route": { "_points": [[0, 0], [20, 0]] } },
        { "name": "Bridge", "at": [10, 0, 0], "Deck": { "_size": [8, 2], "_height": [[0, 2], [4, 0]] } },
        { "name": "Cart", "Traveller": { "_course": "#Way", "_speed": 2, "_share": 0.1, "_isOnGround": true } } ] })",
               "test");
    engine::World world(design, [](engine::Container& context) {
        context.Single<engine::ModelLibrary>();
        context.Single<engine::Scenery>();
    });
    const engine::Node& cart = *world.Make("Land", world.Root()).Find("Cart");
    world.Step(3);
    EXPECT_LT(glm::distance(cart.Position(), vec3(8, 1, 0)), 0.01);
    EXPECT_LT(glm::distance(vec3(cart.ToWorld()[2]), glm::normalize(vec3(2, 1, 0))), 0.01);  // uphill
    world.Step(8);
    EXPECT_LT(glm::distance(cart.Position(), vec3(4, 0, 0)), 0.01);
}
