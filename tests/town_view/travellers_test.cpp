/*
 * Checks two things that move by themselves along a course: a cart in a tiny land written for the
 * test, and the ore train in a grown town. The cart's world holds just a model library and the
 * scenery, and is advanced in two big steps. The train runs in a TestTown and is stepped frame by
 * frame, because a collision could slip through between larger steps.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/scenery/terrain.hpp"
#include "engine/setup.hpp"
#include "town_view/setup.hpp"
#include "town_view/test_town.hpp"
#include "town_view/walkers.hpp"

using glm::vec3;

TEST(ATraveller, FollowsItsCourseOverABridgeAndBeginsAnew) {
    engine::Design design;
    engine::Register(design);
    town_view::Register(design);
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
    // The third column of the matrix is the direction the cart faces. The deck rises 2 over a
    // length of 4, hence 1 up for 2 ahead.
    EXPECT_LT(glm::distance(vec3(cart.ToWorld()[2]), glm::normalize(vec3(2, 1, 0))), 0.01);  // it points uphill
    // This one step runs past the end of the route, and the rest must carry over: 8 + 16 = 24
    // becomes 4.
    world.Step(8);
    EXPECT_LT(glm::distance(cart.Position(), vec3(4, 0, 0)), 0.01);
}

TEST(TheOreTrain, WaitsUntilNobodyIsOnItsCrossings) {
    TestTown game;
    TownData& town = *game.Get<KingdomData>().GetTownDataOfLocation("GrasSettingTown2");
    game.Get<RegionTownsService>().FinishBuildingTownWithDiamonds(town);
    game.Get<TownLevelService>().SetLevel(town, 30);
    game.Enter(town);

    const engine::Node& train = *game.Visit->Find("OreTrain");
    const std::vector<Walker*> people = game.Visit->GetAll<Walker>();
    // With hardly anyone about, the check below would pass without showing anything.
    ASSERT_GT(people.size(), 5);
    // The walker's place is turned into the train's own space, so the same box fits whichever way
    // the train is heading. It is 0.8 wide and runs from -3.2 to 2 along the train.
    const auto isRunOver = [&](const Walker* walker) {
        const vec3 place = glm::inverse(train.ToWorld()) * glm::vec4(walker->Owner().Position(), 1);
        return std::abs(place.x) < 0.4f && place.z > -3.2f && place.z < 2;
    };
    float way = 0;
    // At 60 frames a second this makes four minutes.
    for (int frame = 0; frame < 60 * 240; ++frame) {
        const vec3 former = train.Position();
        game.Pass(engine::World::FrameSeconds);
        // A frame adds 1 at most, so a sudden jump of the train hardly counts as way travelled.
        way += std::min(glm::distance(former, train.Position()), 1.f);
        ASSERT_TRUE(std::ranges::none_of(people, isRunOver)) << "after " << frame / 60 << " s";
    }
    EXPECT_GT(way, 90) << "it makes its round all the same";
}
