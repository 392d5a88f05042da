/*
 * Checks how a stage of props and ground is turned into patches that are kept from picture to
 * picture, and how sight, quality and portraits are chosen. Most tests change the stage of a small
 * land and call Follow, which compares it with what the patches hold and tells what has to be
 * renewed. A prop is then either part of a patch, shaken around its place there, or a figure of
 * its own. The remaining tests look at meshes, ground, visibility, quality levels and portraits
 * without that fixture.
 */
#include <gmock/gmock.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/ground.hpp"
#include "engine/drawing/model_image.hpp"
#include "engine/drawing/patches.hpp"
#include "engine/drawing/quality.hpp"

using namespace engine;
using glm::vec2, glm::vec3;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

// A model two metres high, with one triangle that is visible from the front and one from behind.
Model signpost() {
    ModelPart body{"body"};
    for (const vec3 corner : {vec3(-0.5f, 0, 0), vec3(0.5f, 0, 0), vec3(0, 2, 0)}) {
        // Places are stored as whole steps of Unit, so the metres are divided by it first.
        const glm::ivec3 units = corner / MeshVertex::Unit;
        body.Vertices.push_back({{short(units.x), short(units.y), short(units.z), 0},
                                 {0, 0, 127, std::int8_t(Surface::Tint)},
                                 {200, 200, 200, 255}});
    }
    // Both triangles share the three corners. The second runs the other way round, which makes it
    // face backwards.
    body.Indices = {0, 1, 2, 1, 0, 2};
    // One mask for each triangle with a bit for each direction it can be seen from: bit 0 is the
    // front and bit 8 the back.
    body.SeenFrom = {1 << 0, 1 << 8};
    const ModelLook look{{body}, {}, {-0.5f, -0.1f, 0.5f, 0.1f}, 2, {{-0.5f, 0, 0}, {0.5f, 2, 0}}};
    // The same look twice, so that a prop can change to look 1 without a second shape.
    return {"signpost", {look, look}, {}, {}};
}

// Props and portraits point to this model, so it has to outlive them.
const Model Signpost = signpost();

Prop signpostAt(float x, float z, float turn = 0) {
    // Turns the model around its own axis first and moves it afterwards. The other order would
    // swing it around the origin.
    return {&Signpost, 0, glm::rotate(glm::translate(glm::mat4(1), vec3(x, 0, z)), glm::radians(turn), vec3(0, 1, 0))};
}

// Three patches in a row, with a signpost on each.
struct PatchedLand : testing::Test {
    Stage stage = [] {
        Stage made;
        made.Ground.Min = {0, 0};
        made.Ground.Max = {30, 10};
        made.Props = {signpostAt(5, 5), signpostAt(15, 5), signpostAt(25, 5)};
        return made;
    }();
    Patches patches{stage};

    // The first call builds all patches. Only after it do the tests see the changes they make
    // themselves.
    PatchedLand() { patches.Follow(stage); }
    std::vector<int> changed() { return patches.Follow(stage).Patches; }
};

}

TEST_F(PatchedLand, RenewsOnlyThePatchesThatAChangeTouches) {
    using Props = std::vector<Prop>;
    // Each step changes the stage that the previous one left. After the swap the signpost from (6,
    // 2) is the first prop, so putting it elsewhere renews patch 0, which it leaves, and patch 2,
    // the one nearest to (99, 99).
    const struct {
        const char* what;
        void (*change)(Props&);
        std::vector<int> patches;
    } steps[] = {
        {"nothing", [](Props&) {}, {}},
        {"grows", [](Props& props) { props[1].Look = 1; }, {1}},
        {"is painted", [](Props& props) { props[2].Tint = {1, 0, 0}; }, {2}},
        {"comes", [](Props& props) { props.push_back(signpostAt(6, 2)); }, {0}},
        {"other order", [](Props& props) { std::swap(props[0], props[3]); }, {}},
        {"is put elsewhere", [](Props& props) { props[0] = signpostAt(99, 99); }, {0, 2}},
        {"goes", [](Props& props) { props.pop_back(); }, {0}},
        {"fades", [](Props& props) { props[1].Opacity = 0.5f; }, {1}},
    };
    for (const auto& [what, change, expected] : steps) {
        change(stage.Props);
        EXPECT_EQ(changed(), expected) << what;
    }
}

TEST_F(PatchedLand, RepaintsTheGroundAsFarAsAShadowOrAPlotReaches) {
    // The sun is low in the west, so a shadow is four times as long as its prop is high: 2 m give
    // 8 m, from x = 5 to x = 13.
    stage.ToSun = glm::normalize(vec3(-4, 1, 0));
    // Patches don't fit a stage with another sun, so new ones are needed here.
    patches = Patches(stage);
    patches.Follow(stage);
    EXPECT_THAT(patches.Shading({{12, 4}, {12, 6}}), SizeIs(1));  // the shadow of the first signpost reaches this area

    stage.Props.erase(stage.Props.begin());
    stage.Ground.Plots = {{{25, 5}, {1, 1}, 0, 0}};
    const std::vector<Area> ground = patches.Follow(stage).Ground;
    ASSERT_THAT(ground, SizeIs(2));
    // The first area is where the shadow of the removed signpost lay. It includes x = 13 but ends
    // before x = 18, so the rest of the land isn't painted again.
    EXPECT_TRUE(ground[0].Touches({{13, 5}, {13, 5}}));
    EXPECT_FALSE(ground[0].Touches({{18, 0}, {30, 10}}));
    // The second area belongs to the plot, which reaches 1 m from its centre at (25, 5) to both
    // sides.
    EXPECT_TRUE(ground[1].Touches({{26, 6}, {26, 6}}));
    EXPECT_THAT(patches.Follow(stage).Ground, IsEmpty());
}

TEST_F(PatchedLand, ABounceChangesNoPatchButLeavingDoes) {
    Prop& prop = stage.Props[1];
    const Prop atRest = prop;
    prop.Moves = true;
    prop.Place = glm::scale(atRest.Place, vec3(1.1f, 0.8f, 1.1f));
    // Looks twice, so that a change that comes one picture late is found too.
    for (int frame = 0; frame < 2; ++frame) EXPECT_THAT(changed(), IsEmpty());
    ASSERT_THAT(patches.ShakenOnes(), SizeIs(1));
    EXPECT_EQ(patches.ShakenOnes()[0].AtRest.Place, atRest.Place);
    EXPECT_THAT(patches.Figures(), IsEmpty());

    prop = atRest;
    EXPECT_THAT(changed(), IsEmpty());
    EXPECT_THAT(patches.ShakenOnes(), IsEmpty());

    // Two metres away is no longer a movement on the spot: the patch loses the prop, which becomes
    // a figure.
    prop = signpostAt(17, 5);
    prop.Moves = true;
    EXPECT_THAT(changed(), ElementsAre(1));
    EXPECT_THAT(patches.Figures(), ElementsAre(&prop));
}

TEST_F(PatchedLand, WhatGrowsIsAFigureUntilItHasItsSizeAlsoIfItSwaysForEver) {
    stage.Props.push_back(signpostAt(17, 5));
    // Taken only after push_back, which may move all props to new memory.
    Prop& prop = stage.Props.back();
    const auto changedAt = [&](float size, float degrees = 0) {
        prop.Place = glm::rotate(glm::scale(signpostAt(17, 5).Place, vec3(size)), glm::radians(degrees), vec3(1, 0, 0));
        return changed();
    };
    EXPECT_THAT(changedAt(0.01f), IsEmpty());
    prop.Moves = true;
    for (const float size : {0.01f, 0.05f, 0.4f, 0.8f, 1.1f}) {
        EXPECT_THAT(changedAt(size), IsEmpty()) << size;
        EXPECT_THAT(patches.Figures(), ElementsAre(&prop)) << size;
    }
    // From 0.8 to 1.1 the prop still grew quickly, but the step to 1.12 is so small that it counts
    // as grown, and the patch takes it in.
    EXPECT_THAT(changedAt(1.12f), ElementsAre(1));
    EXPECT_THAT(changedAt(1), IsEmpty()) << "the rest is a bounce";
    EXPECT_THAT(changedAt(1, 3), ElementsAre(1));
    for (const float degrees : {2, 0, -3}) EXPECT_THAT(changedAt(1, degrees), IsEmpty()) << degrees;
    ASSERT_THAT(patches.ShakenOnes(), SizeIs(1));
    // The patch was renewed with the upright size of 1, so the rest place is neither the 1.12 of
    // the overshoot nor one of the tilted places.
    EXPECT_NEAR(glm::length(patches.ShakenOnes()[0].AtRest.Place[1]), 1, 1e-4);
    EXPECT_THAT(changedAt(0.3f), ElementsAre(1));
    EXPECT_THAT(patches.ShakenOnes(), IsEmpty());
}

TEST_F(PatchedLand, WhatSwaysStandsAlsoInPatchesThatAreMadeMeanwhile) {
    Prop &swaying = stage.Props[1], &travelling = stage.Props[2];
    swaying.Moves = travelling.Moves = true;
    patches = Patches(stage);
    // One prop sways by up to 3 degrees on the spot, the other moves 0.1 m with every picture.
    // Within these 20 pictures the first has to settle into its patch, while the second must stay
    // a figure.
    for (int picture = 0; picture < 20; ++picture) {
        changed();
        swaying.Place = glm::rotate(signpostAt(15, 5).Place, glm::radians(3 * std::sin(picture * 0.2f)), vec3(1, 0, 0));
        travelling.Place = signpostAt(25 - picture * 0.1f, 5).Place;
    }
    EXPECT_THAT(changed(), IsEmpty());
    ASSERT_THAT(patches.ShakenOnes(), SizeIs(1));
    EXPECT_EQ(patches.ShakenOnes()[0].Now, &swaying);
    EXPECT_THAT(patches.Figures(), ElementsAre(&travelling));
}

TEST_F(PatchedLand, WhatPassesALookalikeDoesNotTakeItsPlace) {
    // The newcomer is first in the list and only 0.2 m from a resting signpost of the same model.
    // If it were matched to that one's place, the resting signpost would become the figure.
    stage.Props.insert(stage.Props.begin(), signpostAt(15.2f, 5))->Moves = true;
    EXPECT_THAT(changed(), IsEmpty());
    EXPECT_THAT(patches.ShakenOnes(), IsEmpty());
    EXPECT_THAT(patches.Figures(), SizeIs(1));
}

TEST_F(PatchedLand, DoesNotFitAnotherLand) {
    // Each function changes one thing that the patches are built from, so a single missed
    // comparison in Fit shows.
    void (*const changes[])(Stage&) = {
        [](Stage& other) { other.Ground.Max.x += 1; },
        [](Stage& other) { other.Ground.Roads = {{{{0, 0}, {1, 1}}, 1}}; },
        [](Stage& other) { other.Ground.Hill = [](vec2 place) { return place.x / 10; }; },
        [](Stage& other) { other.Ground.Grass = [](vec2) { return vec3(1, 1, 0); }; },
        [](Stage& other) { other.ToSun = {0, 1, 0}; },
    };
    EXPECT_TRUE(patches.Fit(stage));
    for (const auto& change : changes) {
        Stage other = stage;
        change(other);
        // The loop variable refers to the array element itself, so the difference is its index.
        EXPECT_FALSE(patches.Fit(other)) << &change - changes;
    }
}

TEST(Merging, KeepsWhatFacesTheCameraFromLeftToRight) {
    Prop red = signpostAt(24, 3, 180), flattened = signpostAt(22, 3);
    red.Tint = {1, 0, 0};
    // Scaled to nothing, so it has no area to draw.
    flattened.Place = glm::scale(flattened.Place, vec3(0));
    const vec3 origin(20, 0, 0);
    PatchMesh mesh;
    const auto things =
        Merge({Standing(red), Standing(signpostAt(21, 3, 90)), Standing(flattened), Standing(signpostAt(18, 3))},
              Facing{0, 12}, origin, mesh);
    // Of the four props, given as 24, 21, 22 and 18, two remain, sorted by x: 18 shows its front
    // and 24 its back. The one turned by 90 degrees is seen edge-on.
    ASSERT_THAT(things, SizeIs(2));
    ASSERT_THAT(mesh.Indices, SizeIs(6));
    EXPECT_FLOAT_EQ(things[0].Box.Min.x, 17.5f);
    // The top is the last corner in both triangles, so First + 2 finds it whichever side was kept.
    const MeshVertex& tip = mesh.Vertices[mesh.Indices[things[1].First + 2]];
    // Places in the mesh are counted from the origin, which keeps the numbers small enough for
    // whole steps.
    EXPECT_EQ(origin + vec3(tip.Place[0], tip.Place[1], tip.Place[2]) * PatchMesh::Unit, vec3(24, 2, 3));
    EXPECT_EQ(tip.Normal[2], -127);
    // The tint is multiplied in: 200 grey times (1, 0, 0) gives 200, 0, 0.
    EXPECT_THAT(tip.Colour, ElementsAre(200, 0, 0, 255));
}

TEST(Grounds, MeetWithoutAGapWhereOnlyOneIsNearWater) {
    Land land;
    land.Hill = [](vec2 place) { return 1 + std::sin(place.y); };
    land.Rivers = {{{{2, -20}, {2, 20}}, 2}};
    // The two pieces share the edge at x = 10, and only the left one is near the river at x = 2.
    const GroundMesh wet(land, {{0, 0}, {10, 10}}), dry(land, {{10, 0}, {20, 10}});
    EXPECT_GT(wet.Indices.size(), wet.DryIndices);
    EXPECT_EQ(dry.Indices.size(), dry.DryIndices);

    // Collects the heights along one edge, sorted by z. Places count from the middle of a piece,
    // so the shared edge is at 5 in one and at -5 in the other.
    const auto edgeOf = [](const GroundMesh& mesh, float x) {
        std::map<float, float> heights;
        for (std::size_t i = 0; i < mesh.DryIndices; ++i)
            if (const auto* place = mesh.Vertices[mesh.Indices[i]].Place;
                std::abs(place[0] * PatchMesh::Unit - x) < 0.02f)  // neighbours overlap by 1 cm
                heights[place[2] * PatchMesh::Unit] = place[1] * PatchMesh::Unit;
        return heights;
    };
    const auto fine = edgeOf(wet, 5), coarse = edgeOf(dry, -5);
    ASSERT_GT(fine.size(), coarse.size());
    for (const auto& [z, height] : fine) {
        // The limit of 4.9 keeps upper_bound from running past the last point when z is at the end
        // of the edge.
        const auto after = coarse.upper_bound(std::min(z, 4.9f)), before = std::prev(after);
        const float share = (z - before->first) / (after->first - before->first);
        // The finer edge has to lie on the straight line between two points of the coarser one, or
        // a gap would open.
        EXPECT_NEAR(height, glm::mix(before->second, after->second, share), 0.006f) << z;
    }
}

TEST(Grounds, AreSurveyedAlikeFromBothSidesOfAnEdge) {
    Land land;
    land.Roads = {{{{-40, 2}, {-20, 2}, {9, 2}, {9, -30}}, 2}};
    // Stands in the right piece only, but close enough to the edge to darken the left one as well,
    // so both surveys get it.
    const Standing post(signpostAt(10.8f, 7));
    const Survey left(land, {{0, 0}, {10, 10}}, {&post}), right(land, {{10, 0}, {20, 10}}, {&post});
    for (int row = 0; row < Survey::Side; ++row) {
        // The last sample of a row on the left and the first on the right are the same point on
        // the edge.
        const auto &one = left.Samples[(row + 1) * Survey::Side - 1], &other = right.Samples[row * Survey::Side];
        EXPECT_NEAR(one.IntoRoad, other.IntoRoad, 0.001f);
        EXPECT_NEAR(one.Openness, other.Openness, 0.001f);
    }
    // The road runs along x = 9 and is 2 wide, so its border lies exactly on this corner at x =
    // 10.
    EXPECT_NEAR(right.Samples[0].IntoRoad, 0, 0.001f);
    // Side * 7 / 10 is rounded down to a whole row before it is multiplied by Side, so this is the
    // first sample of the row near z = 7, beside the post.
    EXPECT_LT(right.Samples[Survey::Side * 7 / 10 * Survey::Side].Openness, 0.75f);
}

TEST(Sights, SeeWhatReachesIntoThePicture) {
    const Sight sight(Viewpoint{{0, 0, 10}, {0, 0, 0}, 90}.ToPicture(0.5f));  // 10 m wide and 20 m high at the origin
    const std::pair<Bounds, bool> cases[] = {
        {{{-1, -1, 0}, {1, 1, 0}}, true},    {{{4.9f, 0, 0}, {9, 1, 0}}, true},    {{{5.1f, 0, 0}, {9, 1, 0}}, false},
        {{{0, -20, 0}, {1, -11, 0}}, false}, {{{-99, -99, 0}, {99, 99, 0}}, true}, {{{-1, -1, 20}, {1, 1, 21}}, false},
    };
    // The picture reaches 5 m to each side, so a box from 4.9 is seen and one from 5.1 isn't. The
    // box of 99 m has no corner in the picture and still counts, and the one at z = 20 is behind
    // the camera.
    for (const auto& [box, isSeen] : cases) EXPECT_EQ(sight.Sees(box), isSeen) << box.Min.x << ", " << box.Min.y;
}

TEST(Qualities, AreChosenByHowLongPicturesTake) {
    using enum Quality::Level;
    // The rounds are fed one after the other. A single slow round at the start is forgiven, a
    // second one lowers the level, and with four processors a later quick round doesn't raise it
    // again. A wish keeps its level however slow the rounds are.
    const struct {
        const char* device;
        std::optional<Quality::Level> wish;
        std::vector<QualityChooser::Time> rounds;
        Quality expected;
    } cases[] = {
        {"quick GPU", {}, {{4, 2}, {4, 2}}, {Normal, 1, false}},
        {"GPU that draws while two processors still hand over", {}, {{1, 2}, {1, 2}}, {Normal, 1, false}},
        {"GPU that gets hot", {}, {{10, 2}, {16, 2}, {11, 2}}, {Normal, 0.75f, false}},
        {"weak GPU", {}, {{60, 3}, {60, 3}, {40, 3}, {30, 3}, {25, 3}}, {Light, 0.6f, false}},
        {"eight processors", {}, {{25, 120, 8}}, {Normal, 1, true}},
        {"four processors, which never step up again", {}, {{50, 130, 4}, {15, 40, 4}}, {Light, 1, true}},
        {"processors that are busy at the start", {}, {{200, 120, 8}, {25, 120, 8}}, {Normal, 1, true}},
        {"processors that stay busy", {}, {{200, 120, 8}, {200, 120, 8}}, {Light, 1, true}},
        {"GPU that is busy at the start", {}, {{40, 2}, {4, 2}}, {Normal, 1, false}},
        {"a wish", Normal, {{50, 130}, {50, 130}}, {Normal, 1, true}},
    };
    for (const auto& [device, wish, rounds, expected] : cases) {
        QualityChooser chooser(wish);
        // Every round lasts just as long as the chooser needs for a judgement. One picture in five
        // is very slow, which would spoil an average.
        for (const QualityChooser::Time time : rounds)
            for (std::size_t i = 0; i < QualityChooser::PicturesToJudge; ++i)
                chooser.Note(i % 5 == 0 ? QualityChooser::Time{900, 900} : time);  // a few slow pictures do not count
        EXPECT_EQ(chooser.Chosen(), expected) << device;
    }
}

TEST(Portraits, AreTakenOnceForEachLookAndSizeAndWaitForTheirTurn) {
    struct Counting : Photographer {
        int Taken = 0;
        Pixels Take(const Portrait&, glm::ivec2 size) override {
            ++Taken;
            return Pixels{size.x, size.y};
        }
    } photographer;
    Sheets sheets;
    Portraits portraits(sheets);
    const Portrait plain{&Signpost}, red{&Signpost, 0, {1, 0, 0}};
    const auto widths = [&] {
        portraits.Allow(photographer, 2);
        return std::vector{portraits.Of(plain, {40, 40}).Picture.Width, portraits.Of(red, {40, 40}).Picture.Width,
                           portraits.Of(plain, {40, 40}).Picture.Width, portraits.Of(plain, {80, 40}).Picture.Width};
    };
    EXPECT_THAT(widths(), ElementsAre(40, 40, 40, 1));
    EXPECT_THAT(widths(), ElementsAre(40, 40, 40, 80));
    // Eight requests, but only three different pairs of look and size.
    EXPECT_EQ(photographer.Taken, 3);
}
