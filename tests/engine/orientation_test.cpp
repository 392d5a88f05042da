#include "engine/ui/orientation.hpp"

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
        Orientation Lies;
        bool IsTablet;
        std::string Expected;
    } cases[] = {{{540, 960}, Orientation::Portrait, false, ""},
                 {{960, 540}, Orientation::Landscape, false, "turned "},
                 {{1520, 1140}, Orientation::Landscape, true, "resized"},  // exactly 9.5 inches
                 {{1080, 1080}, Orientation::Portrait, false, "turned resized"}};
    for (const auto& each : cases) {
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
        { "name": "Buttons", "OrientationValues": { "Portrait": { "Active": false } } })");
    for (int round = 0; round < 2; ++round) {
        EXPECT_THAT(Frame("Purse"), ElementsAre(10, 20, 300, 40));
        EXPECT_EQ(Find("Purse").Parent()->Name, "Canvas");
        EXPECT_EQ(Find("Purse").Local().Scale.x, 1);
        EXPECT_FALSE(Find("Buttons").IsActive());
        Resize({1920, 960});
        EXPECT_THAT(Frame("Purse"), ElementsAre(3720, 0, 100, 50));
        EXPECT_EQ(Find("Purse").Parent()->Name, "Aside");
        EXPECT_EQ(Find("Purse").Local().Scale.x, 2);
        EXPECT_EQ(RectOf("Block").Size().x, 3840);
        EXPECT_TRUE(Find("Buttons").IsActive());
        Resize({900, 960});
        EXPECT_EQ(RectOf("Block").Size().x, 1080);
    }
}

TEST_F(Orientations, CanWaitForAWiderScreenOrForATablet) {
    _screen.Size = {960, 540};
    Show(R"({ "name": "Wing", "OrientationValues": { "_aspectThreshhold": 1.8, "Portrait": { "Active": false } } },
        { "name": "Scaler", "OrientationValues": { "_target": "#Canvas", "_devices": "Tablets",
                                                   "Landscape": { "Reference": [1000, 1000], "Match": 0 } } })");
    EXPECT_FALSE(Find("Wing").IsActive());
    EXPECT_FLOAT_EQ(RectOf("Canvas").Size().y, 1920);
    Resize({2000, 1000});
    EXPECT_TRUE(Find("Wing").IsActive());
    EXPECT_EQ(RectOf("Canvas").Size(), glm::vec2(1000, 500));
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

TEST_F(Orientations, AListCanBeginAtItsRightEnd) {
    Show(R"({ "name": "List", "ScrollView": { "Content": "#Rows", "Direction": "Horizontal" },
              "SetScrollBarValueOne": {}, "children": [ { "name": "Rows", "Rect": [0, 0, 3000, 100] } ] })");
    EXPECT_FLOAT_EQ(Get<engine::ScrollView>("List").Position().x, 1);
}
