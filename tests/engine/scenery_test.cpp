/*
 * Checks how the nodes of a design become a 3D picture: terrain, props, smoke, effects, cameras
 * and what the pointer hits. The fixture loads a few tiny models from a temporary folder, and
 * Build puts the nodes of a test under a land with a camera. The tests then switch, move or
 * destroy nodes and compare what the current Stage or the Interface tells. Build has to run before
 * the helpers, since they read the stage of an active camera.
 */
#include <filesystem>
#include <fstream>

#include "engine/design/design.hpp"
#include "engine/motion/tween.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/interface.hpp"
#include "interface_fixture.hpp"

using namespace engine;
using glm::vec2, glm::vec3;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs, testing::UnorderedElementsAre;

namespace {

class SceneryTest : public InterfaceTest {
protected:
    SceneryTest() {
        // The process id keeps test programs that run at the same time out of each other's folder.
        const std::filesystem::path folder = testing::TempDir() + "scenery" + std::to_string(getpid());
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "palette.json") << R"({ "red": "#FF0000", "wood": "#804000", "timber": "#402000" })";
        std::ofstream(folder / "tree.json") << R"({ "shapes": [{ "box": [0.2, 1, 0.2], "c": "red" }] })";
        // The smoke has lv 2, so a hut shows a chimney at look 2 but none at the look it starts
        // with.
        std::ofstream(folder / "hut.json")
            << R"({ "looks": 2, "shapes": [{ "box": [4, 2, 4], "c": "red" }], "smoke": [{ "at": [0, 2, 0], "lv": 2 }] })";
        std::ofstream(folder / "puff.json") << R"({ "shapes": [], "burst": [{ "use": "tree", "n": 3, "life": 0.4 }] })";
        ModelLibrary& models = _world.Root().Context().Get<ModelLibrary>();
        models.Load(folder, folder / "cache");
        KnowModels(_design, folder);
        // Must come after Load and KnowModels, which both take their models from this folder.
        std::filesystem::remove_all(folder);
    }

    // The camera stands at (0, 20, 20) and looks down by 45 degrees, so its middle ray meets the
    // ground at the origin. The children are pasted in behind a comma, so they are passed as bare
    // list entries without brackets.
    void Build(const std::string& children) {
        _design.Add(R"({ "name": "Land", "Terrain": {}, "children": [
                           { "name": "Eye", "at": [0, 20, 20], "turn": [-45, 0, 0], "Camera": {} }, )" +
                        children + "] }",
                    "test");
        ASSERT_THAT(_design.Check(), IsEmpty());
        _world.Make("Land", _world.Root());
        Pass();
    }
    // Needs an active camera, because Current() is empty without one and must not be dereferenced
    // then.
    const Stage& Shown() { return *_scenery.Current(); }
    std::vector<vec3> PlacesOf(const std::string& model) {
        std::vector<vec3> places;
        // The fourth column of a prop's matrix is its translation, thus its place in the world.
        for (const Prop& prop : Shown().Props)
            if (prop.Shape->Name == model) places.emplace_back(prop.Place[3]);
        return places;
    }
    // Turns the place into a pixel of the camera Eye and lists what the pointer would hit there,
    // as name and layer, such as "Wall2". The place must lie in front of the camera, or ToScreen
    // gives nothing to dereference.
    Names Under(const vec3& place) {
        Names names;
        for (const Hit& hit : _world.Root().Context().Get<Interface>().Under(*Get<Camera>("Eye").ToScreen(place)))
            names.push_back(hit.Where->Name + std::to_string(hit.Layer));
        return names;
    }

    Scenery& _scenery = _world.Root().Context().Get<Scenery>();
};

// Later nodes overrule earlier ones. (0, -16) is 14 from the middle of the sea, outside the
// island, so it is sea bed; (5, -30) is on the island but outside the lagoon, which reaches to x =
// 2, so it is land; (0, -30) is in the lagoon and is sea bed again.
TEST_F(SceneryTest, SeasIslandsAndMoundsShapeTheLandInTheOrderOfTheTree) {
    Build(R"({ "name": "Sea", "at": [0, 0, -30], "scale": 20, "Sea": {} },
            { "name": "Island", "at": [0, 0, -30], "scale": 8, "Island": {}, "GroundTint": { "_colour": "#FF0000" } },
            { "name": "Lagoon", "at": [0, 0, -30], "Sea": { "_points": [[-2, -2], [2, -2], [2, 2], [-2, 2]] } },
            { "name": "Hill", "at": [0, 0, 20], "scale": 10, "Mound": { "_height": 3 } })");
    const Land& land = Shown().Ground;
    const float seaBed = land.WaterLevel - 1.1f;
    const std::pair<glm::vec2, float> heights[] = {
        {{0, 0}, 0}, {{0, -16}, seaBed}, {{5, -30}, 0}, {{0, -30}, seaBed}, {{0, 20}, 3}};
    for (const auto& [place, height] : heights) EXPECT_NEAR(land.Height(place), height, 0.01f) << place.y;
    // The island is tinted pure red, so no green is left there, while the untouched land keeps its
    // own.
    EXPECT_NEAR(land.Grass({4, -30}).g, 0, 0.01f);
    EXPECT_GT(land.Grass({0, 0}).g, 0.3f);
}

TEST_F(SceneryTest, TheStageFollowsWhatIsSwitchedMovedAndDestroyed) {
    Build(R"({ "name": "A", "at": [1, 0, 0], "ModelView": { "_model": "hut" } },
             { "name": "Row", "PlantedRow": { "_models": "tree", "_points": [[0, 9], [4, 9]], "_spacing": 2 } },
             { "name": "Street", "children": [ { "name": "B", "at": [2, 0, 0], "ModelView": { "_model": "hut" } } ] },
             { "name": "C", "at": [3, 0, 0], "ModelView": { "_model": "hut", "_look": 2 } })");
    // A row of length 4 with a spacing of 2 has two trees, each in the middle of its stretch: at 1
    // and 3.
    EXPECT_THAT(PlacesOf("tree"), ElementsAre(vec3(1, 0, 9), vec3(3, 0, 9)));
    EXPECT_THAT(Shown().Chimneys, SizeIs(1));

    // No frame passes between these changes and the checks, so the stage has to take them in as
    // soon as it is asked for.
    Find("A").SetActive(false);
    Find("Row").SetActive(false);
    Find("Street").MoveTo({0, 0, 5});
    // C keeps its place relative to the parent: (3, 0, 0) within Street, which is at z = 5, gives
    // (3, 0, 5). Its smoke starts 2 higher.
    Find("C").SetParent(Find("Street"));
    EXPECT_THAT(PlacesOf("hut"), UnorderedElementsAre(vec3(2, 0, 5), vec3(3, 0, 5)));
    EXPECT_THAT(PlacesOf("tree"), IsEmpty());
    EXPECT_EQ(Shown().Chimneys.at(0).From, vec3(3, 2, 5));

    Find("C").Destroy();
    Find("A").SetActive(true);
    Pass();
    EXPECT_THAT(PlacesOf("hut"), UnorderedElementsAre(vec3(1, 0, 0), vec3(2, 0, 5)));
    EXPECT_THAT(Shown().Chimneys, IsEmpty());
    // A look beyond the two that a hut has still shows the smoke of lv 2.
    Get<ModelView>("B").SetLook(7);
    EXPECT_THAT(Shown().Chimneys, SizeIs(1));
}

TEST_F(SceneryTest, AThingMovesOnlyWhileItIsAnimated) {
    Build(R"({ "name": "Hut", "ModelView": { "_model": "hut" } })");
    // Asks for the stage after each frame, as a game that draws would, and tells whether the hut
    // counts as moving in the last one.
    const auto movesAfter = [&](int frames) {
        while (frames-- > 0) {
            Pass();
            Shown();
        }
        return Shown().Props.at(0).Moves;
    };
    EXPECT_FALSE(movesAfter(1));
    // The tween takes 1 second, or 60 frames: after 2 + 55 frames it still runs, after 60 more it
    // is over.
    _world.Root().Context().Get<Tweens>().Start(ScaleTo(Find("Hut"), vec3(2), 1));
    EXPECT_TRUE(movesAfter(2));
    EXPECT_TRUE(movesAfter(55));
    EXPECT_FALSE(movesAfter(60));
    // Without a turn, the first entry of the first column is the scale along x.
    EXPECT_EQ(Shown().Props[0].Place[0].x, 2);
}

TEST_F(SceneryTest, WoodsKeepClearAlsoOfWhatAppearsLater) {
    // The turn lets the road run along z. Half its width is 1 and _toRoad asks for 1 more, so
    // trees begin at |x| = 2.
    Build(R"({ "name": "Turned", "turn": 90, "Road": { "_points": [[-20, 0], [20, 0]], "_width": 2 } },
             { "name": "Hut", "active": false, "at": [6, 0, 0], "ModelView": { "_model": "hut" } },
             { "name": "Wood", "Scatter": { "_models": "tree", "_area": 20, "_toRoad": [1, 99], "_room": 0.5 } })");
    const std::vector<vec3> trees = PlacesOf("tree");
    ASSERT_GT(trees.size(), 100u);
    for (const vec3& tree : trees) {
        EXPECT_GE(std::abs(tree.x), 1.99f);
        // The hut is 4 wide, which makes 2 from its middle, plus a _room of 0.5; the check leaves
        // a little slack. The wood keeps this clear although the hut is not active yet.
        EXPECT_GE(glm::distance(tree, vec3(6, 0, 0)), 2.4f);
        // Each tree counts itself, so 1 means that no other stands closer than twice the _room.
        EXPECT_EQ(std::ranges::count_if(trees, [&](const vec3& other) { return glm::distance(tree, other) < 1; }), 1);
    }
    Find("Hut").SetActive(true);
    Find("Land").SetActive(false);
    Find("Land").SetActive(true);
    // Switching the land off and on must give the same trees in the same order, also with the hut
    // now visible.
    EXPECT_EQ(PlacesOf("tree"), trees);
}

TEST_F(SceneryTest, FiguresStandOnLandWaterAndBridges) {
    // The turned deck is 2 wide along x and 6 long along z, and its height falls from 1 in the
    // middle to 0 at a distance of 3. So z = -1.5 gives 0.5. At x = 1.5 the walker is beside the
    // deck and stands in the river.
    Build(R"({ "name": "River", "River": { "_points": [[-20, 0], [20, 0]], "_width": 3 } },
             { "name": "Bridge", "turn": 90, "Deck": { "_size": [6, 2], "_height": [[0, 1], [3, 0]] } },
             { "name": "Walker", "ModelView": { "_model": "tree", "_isOnGround": true } })");
    for (const vec3& place : {vec3(0, 0, 5), vec3(0.5f, 0.5f, -1.5f), vec3(0, 1, 0), vec3(1.5f, -0.45f, 0)}) {
        // The node itself is put at height 0; the prop in the picture gets the height of what is
        // below it.
        Find("Walker").MoveTo({place.x, 0, place.z});
        EXPECT_NEAR(PlacesOf("tree").at(0).y, place.y, 1e-4);
    }
}

TEST_F(SceneryTest, AnEffectPlaysOnceAndTakesItsNodeAlong) {
    Build(R"({ "name": "Puff", "ModelEffect": { "_model": "puff", "_destroysNode": true } })");
    // The burst of puff throws 3 trees that live 0.4 seconds, about 24 frames, so 35 frames are
    // enough for the effect and its node to be gone.
    EXPECT_THAT(Shown().Effects, SizeIs(3));
    Pass(35);
    EXPECT_THAT(Shown().Effects, IsEmpty());
    EXPECT_FALSE(_world.Root().Find("Puff"));
}

TEST_F(SceneryTest, RaysAndPixelsAgreeWithThePictureThatIsDrawn) {
    Build(R"({ "name": "Other", "active": false, "at": [9, 12, 30], "Camera": {} })");
    // The camera that is switched on last becomes the main one, and Eye takes over again when it
    // goes.
    Find("Other").SetActive(true);
    Camera& camera = *_scenery.MainCamera();
    camera.LookAt({1, 0, 2});
    EXPECT_LT(glm::distance(Shown().LookAt, vec3(1, 0, 2)), 1e-3);
    const vec3 place(-3, 1, 4);
    for (const float height : {0, 30}) {
        camera.Height = height;
        const glm::vec4 drawn = Shown().ToPicture(540 / 960.f) * glm::vec4(place, 1);
        const vec2 pixel = *camera.ToScreen(place);
        // Maps the drawn place from -1..1 to pixels of a 540 x 960 screen: (x + 1) * 270 and (y +
        // 1) * 480.
        EXPECT_LT(glm::distance(pixel, (vec2(drawn) / drawn.w + 1.f) * vec2(270, 480)), 0.01);
        const Ray ray = camera.RayThrough(pixel);
        // The place has a height of 1, so the ray through its pixel must meet level 1 just there.
        EXPECT_LT(glm::distance(ray.At(*ray.DistanceToLevel(1)), place), 1e-3);
    }
    // This place is behind the camera, which stands at z = 30 and looks towards smaller z.
    EXPECT_FALSE(camera.ToScreen({9, 12, 40}));

    Find("Other").SetActive(false);
    EXPECT_EQ(Shown().Eye, vec3(0, 20, 20));
    Find("Eye").SetActive(false);
    EXPECT_FALSE(_scenery.Current());
    EXPECT_FALSE(_world.Root().Context().Get<Interface>().World);
}

TEST_F(SceneryTest, ThePointerHitsCollidersNearestFirst) {
    // The turn lays the long side of the wall along x, from -3 to 3. So (2.8, 1, 0) hits it and
    // (0, 0, 2.8) does not. Behind lies on the middle ray extended backwards and must not be hit.
    Build(R"({ "name": "Ground", "GroundCollider": {} },
             { "name": "Wall", "turn": 90, "BoxCollider": { "Size": [1, 2, 6], "Centre": [0, 1, 0], "Layer": 2 } },
             { "name": "Ball", "at": [0, 5, 5], "scale": 2, "SphereCollider": { "Layer": 1 } },
             { "name": "Behind", "at": [0, 30, 30], "SphereCollider": {}, "BoxCollider": {} })");
    // The order follows the distance and not the layer: Ball has layer 1 and yet comes before Wall
    // with layer 2.
    EXPECT_THAT(Under({0, 0, 0}), ElementsAre("Ball1", "Wall2", "Ground0"));
    EXPECT_THAT(Under({0.9f, 5, 5}), ElementsAre("Ball1", "Wall2", "Ground0"));
    EXPECT_THAT(Under({2.8f, 1, 0}), ElementsAre("Wall2", "Ground0"));
    EXPECT_THAT(Under({0, 0, 2.8f}), ElementsAre("Ground0"));
    Get<BoxCollider>("Wall").SetEnabled(false);
    EXPECT_THAT(Under({2.8f, 1, 0}), ElementsAre("Ground0"));
}

TEST_F(SceneryTest, MisspeltModelsAndTintsAreTold) {
    _design.Add(R"({ "name": "A", "ModelView": { "_model": "hat", "_tint": "#102030" },
                     "Scatter": { "_models": ["tree"], "_tints": ["red", "rad"] } })",
                "test");
    // The tint given as a colour code, the model tree and the tint red raise no complaint; just
    // the two misspelt names do.
    EXPECT_THAT(_design.Check(), ElementsAre(HasSubstr("hut"), HasSubstr("rad")));
}

}
