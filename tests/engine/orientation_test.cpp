#include "engine/ui/orientation.hpp"

#include "engine/design/register.hpp"
#include "engine/ui/particles.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/special_adjusters.hpp"
#include "interface_fixture.hpp"
#include "journal.hpp"

using engine::Orientation;
using testing::ElementsAre;

class Orientations : public InterfaceTest {
protected:
    void Resize(glm::ivec2 size) {
        _screen.Size = size;
        _screen.OnResized();
        Pass();
    }
};

TEST_F(Orientations, AreToldWithTheSizeOfTheDeviceWhenTheyChange) {
    auto& checker = _world.Root().Context().Get<engine::OrientationStateChecker>();
    std::string told;
    const auto turning = checker.OnDeviceOrientationChange.Subscribe([&] { told += "turned "; });
    const auto resizing = checker.OnDeviceSizeChange.Subscribe([&] { told += "resized"; });
    const struct {
        glm::ivec2 Size;
        float Dpi;
        Orientation Lies;
        bool IsTablet;
        std::string Expected;
    } cases[] = {{{540, 960}, 200, Orientation::Portrait, false, ""},
                 {{960, 540}, 200, Orientation::Landscape, false, "turned "},
                 {{1520, 1140}, 200, Orientation::Landscape, true, "resized"},  // exactly 9.5 inches
                 {{1520, 1140}, 0, Orientation::Landscape, false, ""},          // the device does not tell
                 {{1080, 1080}, 200, Orientation::Portrait, false, "turned resized"}};
    for (const auto& each : cases) {
        _screen.Dpi = each.Dpi;
        Resize(each.Size);
        EXPECT_EQ(checker.CurrentOrientation(), each.Lies);
        EXPECT_EQ(checker.IsTabletSize(), each.IsTablet);
        EXPECT_EQ(std::exchange(told, ""), each.Expected);
    }
}

TEST_F(Orientations, GiveNodesTheirValuesAndBringBackTheDesignedOnes) {
    Show(R"({ "name": "Aside" },
        { "name": "Purse", "Rect": [10, 20, 300, 40], "OrientationValues": { "Landscape": {
            "Parent": "#Aside", "Rect": { "right": 20, "top": 0, "width": 100, "height": 50 }, "Scale": 2 } } },
        { "name": "Block", "Block": {}, "OrientationValues": { "Landscape": { "IsWide": true } } },
        { "name": "Buttons", "OrientationValues": { "Portrait": { "Active": false } } },
        { "name": "Column", "VerticalGroup": { "Spacing": 10 },
          "OrientationValues": { "Landscape": { "Columns": 2, "Spacing": 20, "Padding": 50 } }, "children": [
            { "name": "Caption", "Rect": { "height": 90 }, "LayoutElement": {},
              "OrientationValues": { "Landscape": { "IgnoresLayout": true, "Rect": [1, 2, 3, 4] } } },
            { "name": "First", "Rect": { "height": 30 } },
            { "name": "Second", "Rect": { "height": 60 } } ] })");
    for (int round = 0; round < 2; ++round) {
        EXPECT_THAT(Frame("Purse"), ElementsAre(10, 20, 300, 40));
        EXPECT_EQ(Find("Purse").Parent()->Name, "Canvas");
        EXPECT_EQ(Find("Purse").Local().Scale.x, 1);
        EXPECT_FALSE(Find("Buttons").IsActive());
        EXPECT_THAT(Frame("Caption"), ElementsAre(0, 0, RectOf("Column").Size().x, 90));
        EXPECT_THAT(Frame("Second"), ElementsAre(0, 140, RectOf("Column").Size().x, 60));
        Resize({1920, 1080});
        EXPECT_THAT(Frame("Purse"), ElementsAre(1800, 0, 100, 50));
        EXPECT_THAT(Frame("Caption"), ElementsAre(1, 2, 3, 4));
        EXPECT_THAT(Frame("Second"), ElementsAre(970, 50, 900, 60));
        EXPECT_EQ(Find("Purse").Parent()->Name, "Aside");
        EXPECT_EQ(Find("Purse").Local().Scale.x, 2);
        EXPECT_TRUE(Find("Buttons").IsActive());
        Resize({2560, 1080});
        EXPECT_NEAR(RectOf("Block").Size().x, 2880, 0.01);
        Resize({900, 960});
        EXPECT_EQ(RectOf("Block").Size().x, 1080);
    }
}

TEST_F(Orientations, CanWaitForAWiderScreenOrForATablet) {
    _screen.Size = {960, 540};
    _screen.Dpi = 200;
    Show(R"({ "name": "Wing", "OrientationValues": { "_aspectThreshhold": 1.8, "Portrait": { "Active": false } } },
        { "name": "Board", "OrientationValues": { "_devices": "Tablets", "Landscape": { "Scale": 2 } } })");
    EXPECT_FALSE(Find("Wing").IsActive());
    EXPECT_EQ(Find("Board").Local().Scale.x, 1);
    Resize({2000, 1000});
    EXPECT_TRUE(Find("Wing").IsActive());
    EXPECT_EQ(Find("Board").Local().Scale.x, 2);
}

namespace {

struct Numbered : engine::Component, engine::IIndexedElement {
    int Index() const override { return Number; }
    int Number = 0;
    DESCRIBE(Numbered, (Number))
};

}

TEST_F(Orientations, SwitchComponentsAtOnceAndMoveDelayedThingsLater) {
    _world.Root().Context().Single<engine::PictureDecoder>();
    Show(R"({ "name": "Up" }, { "name": "Across" },
        { "name": "Purse", "Patch": {},
          "OrientationStateComponentActivator": { "_component": "Patch", "_activeStateOnLandscape": false },
          "OrientationStateDelayedTransformParentAdjuster": {
              "_portraitParentTransform": "#Up", "_landscapeParentTransform": "#Across" },
          "OrientationStateDelayedRectTransformDeltaSizeAdjuster": { "_delay": 0.7, "_landscapeScale": [8, 9] } },
        { "name": "Sparks", "ParticleSystem": { "Loops": true },
          "OrientationStateParticleSystemRestarter": { "_targets": ["#Sparks"] } })");
    Pass(60);
    EXPECT_TRUE(Get<Patch>("Purse").IsOn() && Get<engine::ParticleSystem>("Sparks").IsAlive());
    Resize({960, 540});
    EXPECT_FALSE(Get<Patch>("Purse").IsOn() || Get<engine::ParticleSystem>("Sparks").IsAlive());
    Pass(25);
    EXPECT_TRUE(Get<engine::ParticleSystem>("Sparks").IsAlive());
    EXPECT_EQ(Find("Purse").Parent()->Name, "Up");
    Pass(20);
    EXPECT_EQ(Find("Purse").Parent()->Name, "Across");
    EXPECT_EQ(RectOf("Purse").SizeDelta(), glm::vec2(8, 9));
}

TEST_F(Orientations, DistributeChildrenInTheOrderOfTheirIndexes) {
    const LogCapture log;
    _design.Register<Numbered>();
    Show(R"({ "name": "Up" }, { "name": "Across" },
        { "name": "Origin",
          "OrientationStateConstantChildrenDistributer": {
              "_portraitDestination": "#Up", "_landscapeDestination": "#Across" },
          "children": [ { "name": "c", "Numbered": { "Number": 3 } }, { "name": "a", "Numbered": { "Number": 1 } },
                        { "name": "b", "Numbered": { "Number": 2 } } ] })");
    const auto namesIn = [&](const char* container) {
        std::string names;
        for (const auto& child : Find(container).Children()) names += child->Name;
        return names;
    };
    EXPECT_EQ(namesIn("Up"), "abc");
    Find("b").Destroy();
    Resize({960, 540});
    EXPECT_EQ(namesIn("Across"), "ac");
    Find("Origin").AddChild("stranger");
    Pass();
    EXPECT_THAT(log.Text(), testing::HasSubstr("The child has to implement the interface IIndexedElement"));
}

TEST_F(Orientations, LeaveAListWhereThePlayerHasScrolledIt) {
    Show(R"({ "name": "List", "ScrollView": { "Content": "#Rows" }, "children": [
        { "name": "Rows", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": {}, "ContentSize": {},
          "OrientationValues": { "Landscape": { "Columns": 2 } }, "children": [
            { "name": "a", "Rect": { "height": 3000 } }, { "name": "b", "Rect": { "height": 3000 } } ] } ] })");
    const auto& list = Get<engine::ScrollView>("List");
    Get<engine::ScrollView>("List").SetVerticalPosition(0.4f);
    for (const glm::ivec2 size : {glm::ivec2(960, 540), {3000, 2900}, {540, 960}}) {
        Resize(size);
        Pass(3);
        EXPECT_NEAR(list.Position().y, 0.4f, 0.01f);
    }
}

TEST_F(Orientations, AListCanBeginAtItsRightEnd) {
    Show(R"({ "name": "List", "ScrollView": { "Content": "#Rows", "Direction": "Horizontal" },
              "SetScrollBarValueOne": {}, "children": [ { "name": "Rows", "Rect": [0, 0, 3000, 100] } ] })");
    EXPECT_FLOAT_EQ(Get<engine::ScrollView>("List").Position().x, 1);
}
