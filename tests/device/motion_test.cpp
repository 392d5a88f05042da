/*
 * Checks that a renderer which lives through many changes shows nearly the same as one that gets a
 * simplified copy of the stage. The fixture lets the game run, draws its current stage again and
 * again with one renderer, and at intervals draws a plain copy into the same window with another.
 * The two shots are compared square by square, so scattered deviations pass while a patch of wrong
 * pixels fails. The test leads this through a growing town, new producers, new towns and a moved
 * map camera.
 */
#include <gtest/gtest.h>

#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "engine/device/window.hpp"
#include "engine/device/world/world_renderer.hpp"
#include "engine/scenery/scenery.hpp"
#include "kingdom_map/test_map.hpp"
#include "toolkit/camera/camera_handler.hpp"

using namespace engine;

namespace {

const glm::ivec2 Size{270, 480};

// Draws towns and the map as a window does, picture after picture, and compares some of them with plain pictures: for
// those, everything stands at its present place, and has also the sides that the camera should not see.
class WorldInMotion : public testing::Test, public TestMap {
protected:
    // Squares of the picture, and the share of one that may look clearly different.
    struct Tolerance {
        int Side;
        float Share;
    };
    // AtRest lets 0.07 * 9 * 9 = 5.67 pixels of a square differ, so the sixth fails. Moving lets
    // 0.65 * 18 * 18 = 210.6 of 324 differ.
    static constexpr Tolerance AtRest{9, 0.07f}, Moving{18, 0.65f};  // what moves does not shade itself

    WorldInMotion() : TestMap({.From = Balance::Shipped}) {
        LockUntil(R"("TownScrolling": null, "TownZoom": null, "ProducerFocusOnSelection": { "ConditionSet": {} },
                     "BuildTownInstantlyButton": null, "RealyWantToBuildTownPopup": null)");
    }

    void Watch(const std::string& what, int comparisons, Tolerance tolerance) {
        constexpr int PicturesOfComparison = 6, FramesOfPicture = 3;
        for (int picture = 1; picture <= comparisons * PicturesOfComparison; ++picture) {
            Frames(FramesOfPicture);
            const Stage& stage = *Seen<Scenery>().Current();
            _renderer.Draw(stage, Size);
            // The pictures in between are not compared, but drawing them gives _renderer the
            // history whose traces the comparison looks for.
            if (picture % PicturesOfComparison != 0) continue;
            // Both renderers draw into the one window, so this shot must be taken before the plain
            // picture replaces it.
            const Pixels seen = _window.Shot();
            _plainRenderer.Draw(plain(stage), Size);
            compare(seen, _window.Shot(), tolerance, what + ", picture " + std::to_string(picture));
        }
    }

private:
    // Gives the chooser as many measurements as it judges by before a renderer receives it.
    static QualityChooser withGpu() {
        QualityChooser chooser(Quality::Level::Normal);
        for (std::size_t i = 0; i < QualityChooser::PicturesToJudge; ++i) chooser.Note({5, 5});
        return chooser;
    }

    // Takes the stage by value, so that the changes to its props do not reach the scenery of the
    // game.
    Stage plain(Stage stage) {
        for (Prop& prop : stage.Props) {
            // Copies are kept by the address of the model and made once. A std::map leaves its
            // nodes in place, so the pointers handed to props stay valid while further models are
            // added. A model altered at the same address later would still be drawn from its old
            // copy.
            const auto [whole, isNew] = _whole.try_emplace(prop.Shape, *prop.Shape);
            if (isNew)
                for (ModelLook& look : whole->second.Looks)
                    for (ModelPart& part : look.Parts) std::ranges::fill(part.SeenFrom, 0xFFFF);
            prop.Shape = &whole->second;
            prop.Moves = false;
        }
        return stage;
    }

    static void compare(const Pixels& seen, const Pixels& plain, Tolerance tolerance, const std::string& when) {
        constexpr int ClearlyDifferent = 48;  // of 255
        std::map<std::pair<int, int>, int> squares;
        for (int i = 0; i < Size.x * Size.y; ++i) {
            int difference = 0;
            for (int byte = 4 * i; byte < 4 * i + 3; ++byte)
                difference = std::max(difference, std::abs(seen.Bytes[byte] - plain.Bytes[byte]));
            // The greatest difference of red, green and blue decides; opacity is ignored. With
            // squares of 18, pixel (40, 20) counts for square (2, 1). Squares without a clear
            // difference do not enter the map.
            if (difference > ClearlyDifferent) ++squares[{i % Size.x / tolerance.Side, i / Size.x / tolerance.Side}];
        }
        for (const auto& [square, pixels] : squares) {
            if (pixels <= tolerance.Share * tolerance.Side * tolerance.Side) continue;
            const std::string files = testing::TempDir() + "motion_";
            SavePng(seen, files + "seen.png");
            SavePng(plain, files + "plain.png");
            // FAIL leaves just this function, so Watch goes on, and a later failure overwrites the
            // two files.
            FAIL() << when << ": " << pixels << " pixels differ at " << square.first * tolerance.Side << ", "
                   << square.second * tolerance.Side << "; see " << files << "*.png";
        }
    }

    // Declared before the renderers, so it is made before them and destroyed after them.
    Window _window{"", Size, Window::Kind::InMemory};
    WorldRenderer _renderer{withGpu()}, _plainRenderer{QualityChooser::ForShots()};
    std::map<const Model*, Model> _whole;
};

}

TEST_F(WorldInMotion, LooksAsIfEachPictureWereDrawnAnew) {
    Enter();
    Frames(60);
    Get<TownLevelService>().SetLevel(First, 12);
    Watch("a town's decor and town hall grow", 6, Moving);
    for (const ProducerType type : {ProducerType::Farm, ProducerType::Mill, ProducerType::Bakery}) Buy(type, 1);
    Watch("producers are built", 4, Moving);
    Leave();

    OpenMap();
    Frames(60);
    for (TownData* town : Kingdom.GetRegionDataOfType(RegionName::GrasRegion)->GetTownDatas())
        Build(town->LocationID).EnemyDefeated = true;
    Watch("towns are built", 3, Moving);
    Frames(60);
    for (const float z : {1.5f, -1.5f}) {
        Seen<CameraService>().MoveTo({0, 0, z}, 0.1f);
        Frames(10);
        Watch("the map at " + std::to_string(z), 1, AtRest);
    }
}
