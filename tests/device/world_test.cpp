/*
 * Draws a small landscape into an in-memory window and judges the pixels. The fixture writes a
 * palette and a tower model to a temporary folder, loads them and builds a stage that the tests
 * then alter. Some tests look at the colour of points in the world, others compare the picture of
 * a long-lived renderer with that of a fresh one or with an earlier picture. Drivers with one
 * sample, windows with several, partly covered pictures and portraits are covered too.
 */
#include <SDL2/SDL.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/device/window.hpp"
#include "engine/device/world/photographer.hpp"
#include "engine/device/world/world_renderer.hpp"

using namespace engine;
using glm::ivec2, glm::vec3;

namespace {

const ivec2 Size{180, 240};

// A meadow with a road, a river and a red tower.
class DrawnWorld : public testing::Test {
protected:
    DrawnWorld() {
        // The process number keeps test processes that run at the same time out of each other's
        // folder.
        const std::filesystem::path folder = testing::TempDir() + "drawn_world_" + std::to_string(getpid());
        std::filesystem::create_directories(folder);
        // The stream is a temporary, so the file is written and closed at the end of the
        // statement, before Load reads it.
        std::ofstream(folder / "palette.json")
            << R"({ "tint": ["#FFFFFF", "tint"], "wood": "#B97A45", "timber": "#8A4E2E" })";
        std::ofstream(folder / "tower.json") << R"({ "shapes": [{ "box": [2, 5, 2], "tap": 0.2, "c": "tint" }] })";
        _models.Load(folder, folder / "cache");
        // The folder goes at once, so Load must have read whatever the models need.
        std::filesystem::remove_all(folder);

        _stage.Eye = {0, 24, 24};
        _stage.Ground = {{-20, -30}, {20, 20}, {{{{-20, 4}, {20, 4}}, 2}}, {{{{-20, 9}, {20, 9}}, 2}}, {}};
        _stage.Props = {towerAt({-3, 0, 1})};
    }

    // The prop points into _models, which therefore has to outlive its use. The last value tints
    // the tower red, which the colour checks rely on.
    Prop towerAt(vec3 place) const {
        return {&_models.Get("tower"), 0, glm::translate(glm::mat4(1), place), {1, 0, 0}};
    }
    static WorldRenderer fresh() { return WorldRenderer(QualityChooser::ForShots()); }
    // Inside, the parameter has a name and is an lvalue, so the call picks the other overload and
    // does not recurse.
    Pixels shotBy(WorldRenderer&& renderer) { return shotBy(renderer); }
    Pixels shotBy(WorldRenderer& renderer) {
        renderer.Draw(_stage, Size);
        RequireNoGlError("the world");
        return _window.Shot();
    }
    // Projects a point of the world and reads the pixel there. After the division by w, -1 to 1
    // becomes 0 to the picture's size, with y turned because rows count from the top: the centre
    // (0, 0) becomes (1, 1) / 2 * (180, 240) = (90, 120). Something nearer to the eye hides the
    // point, so places have to be chosen with that in mind.
    glm::ivec4 colourAt(const Pixels& shot, vec3 place) const {
        const glm::vec4 seen = _stage.ToPicture(float(Size.x) / Size.y) * glm::vec4(place, 1);
        return pixelOf(shot, glm::vec2(1 + seen.x / seen.w, 1 - seen.y / seen.w) / 2.f * glm::vec2(Size));
    }
    static glm::ivec4 pixelOf(const Pixels& picture, ivec2 at) {
        const std::uint8_t* pixel = &picture.Bytes.at((at.y * picture.Width + at.x) * 4);
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }
    void expectWorldAtBothQualities() {
        for (const Quality::Level level : {Quality::Level::Normal, Quality::Level::Light}) {
            const Pixels shot = shotBy(WorldRenderer(QualityChooser::ForShots(level)));
            const glm::ivec4 grass = colourAt(shot, {3, 0, 0}), water = colourAt(shot, {0, -0.45f, 9});
            // The tower stands at z = 1 and is 2 deep, so the first point lies at its front,
            // towards the eye. The second lies on the grass beside and behind it.
            const glm::ivec4 tower = colourAt(shot, {-3, 1, 1.8f}), shadow = colourAt(shot, {-1, 0, -0.6f});
            EXPECT_GT(grass.g, std::max(grass.r, grass.b));
            EXPECT_GT(water.b, water.r + 40);
            EXPECT_GT(tower.r, tower.g + 100);
            EXPECT_LT(shadow.g, grass.g - 40);
        }
    }
    // Counts bytes, not pixels, so one pixel can add up to four. Deviations up to the tolerated
    // value do not count, and a result of 0 therefore means nearly equal.
    static int differences(const Pixels& one, const Pixels& other, int tolerated = 3) {
        int count = 0;
        for (std::size_t i = 0; i < one.Bytes.size(); ++i) count += std::abs(one.Bytes[i] - other.Bytes[i]) > tolerated;
        return count;
    }

    Window _window{"", Size, Window::Kind::InMemory};
    ModelLibrary _models;
    Stage _stage;
};

// Like some virtual machines, this driver has only one sample for a pixel.
class WorldOfASimpleDriver : public DrawnWorld {
protected:
    // Mesa reads this variable when it sets up a driver, so it is set before the suite's first
    // fixture opens a window, and removed afterwards for the suites that follow.
    static void SetUpTestSuite() { setenv("GALLIUM_DRIVER", "softpipe", true); }
    static void TearDownTestSuite() { unsetenv("GALLIUM_DRIVER"); }
};

}

TEST_F(DrawnWorld, ShowsGrassWaterThingsAndTheirShadowsAtBothQualities) { expectWorldAtBothQualities(); }

TEST_F(WorldOfASimpleDriver, ShowsTheSame) {
    GLint samples = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &samples);
    // Without this check the test could pass on another driver and prove nothing about a single
    // sample.
    ASSERT_EQ(samples, 1);
    expectWorldAtBothQualities();
}

TEST_F(DrawnWorld, IsOpaqueInAWindowThatHasSeveralSamplesAndAnAlphaChannel) {
    // The attributes count for windows created after them, so they come before the window, and are
    // reset once it exists to leave later windows as usual.
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, 4);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    const Window window("", Size, Window::Kind::InMemory);
    SDL_GL_ResetAttributes();
    GLint samples = 0, alphaBits = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
    // Makes sure that the window really got what was asked for, since a driver may grant something
    // else.
    ASSERT_EQ(samples, 4);
    ASSERT_EQ(alphaBits, 8);
    expectWorldAtBothQualities();
    std::uint8_t pixel[4];
    glReadPixels(Size.x / 2, Size.y / 2, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    EXPECT_EQ(pixel[3], 255);
}

TEST_F(DrawnWorld, LooksAfterEachChangeAsIfItWereLaidOutAnew) {
    // This renderer lives through all steps, while a fresh one is made for the comparison in each.
    // The changes add up: the second step removes the original tower and leaves the one from the
    // first.
    WorldRenderer renderer = fresh();
    Pixels before = shotBy(renderer);
    const std::pair<const char*, std::function<void()>> steps[] = {
        {"built at the corner of four patches", [&] { _stage.Props.push_back(towerAt({-0.5f, 0, 0.5f})); }},
        {"pulled down", [&] { _stage.Props.erase(_stage.Props.begin()); }},
        {"a lawn", [&] { _stage.Ground.Plots = {{{3, -4}, {2, 2}, 0, 0.5f}}; }},
        {"another land", [&] { _stage.Ground.Roads.clear(); }},
    };
    for (const auto& [what, change] : steps) {
        change();
        const Pixels after = shotBy(renderer);
        // Shows that the step is visible at all; otherwise equality with the fresh picture would
        // also hold for a change that went unnoticed by both.
        EXPECT_GT(differences(after, before), 100) << what;
        EXPECT_EQ(differences(after, shotBy(fresh())), 0) << what;
        before = after;
    }
}

TEST_F(DrawnWorld, APictureKeptWhileTheCameraRestsStillShowsWhatChanges) {
    QualityChooser chooser(Quality::Level::Normal);
    // These measurements make the chooser decide for drawing without a GPU, which the assertion
    // below confirms.
    for (std::size_t i = 0; i < QualityChooser::PicturesToJudge; ++i) chooser.Note({25, 150});
    WorldRenderer renderer(chooser);
    ASSERT_TRUE(renderer.Chosen().IsWithoutGpu);
    // Repeats the same view so that the renderer can treat the camera as resting before the
    // reference picture is taken.
    for (int frame = 0; frame < 25; ++frame) shotBy(renderer);
    const Pixels atRest = shotBy(renderer);
    // Draws a new picture for each question. The red tower has little green, the grass more, so a
    // low green value means that the tower covers the place.
    const auto showsTower = [&](vec3 place) { return colourAt(shotBy(renderer), place).g < 80; };

    const Prop tower = _stage.Props[0];
    _stage.Props[0].Moves = true;
    // The tower of height 5 shrinks to 1.5, so it no longer reaches height 4 but still covers
    // height 0.5.
    _stage.Props[0].Place = glm::scale(tower.Place, vec3(1, 0.3f, 1));
    EXPECT_FALSE(showsTower({-3, 4, 1}));
    EXPECT_TRUE(showsTower({-3, 0.5f, 1.5f}));
    _stage.Props[0] = tower;
    // With the old prop back, no trace of the shrunken tower may remain.
    EXPECT_EQ(differences(shotBy(renderer), atRest), 0);
    _stage.Props.push_back(towerAt({3, 0, 1}));
    EXPECT_TRUE(showsTower({3, 4, 1}));
}

TEST_F(DrawnWorld, IsWholeAgainWhenABandOfTheInterfaceHasGone) {
    for (const bool hasGpu : {true, false}) {
        QualityChooser chooser(Quality::Level::Normal);
        // The second number decides here: 10 leads to drawing with the GPU, 150 to drawing without
        // it.
        for (std::size_t i = 0; i < QualityChooser::PicturesToJudge; ++i) chooser.Note({25, hasGpu ? 10.f : 150.f});
        WorldRenderer renderer(chooser);
        ASSERT_EQ(renderer.Chosen().IsWithoutGpu, !hasGpu);
        for (int frame = 0; frame < 25; ++frame) shotBy(renderer);
        const Pixels whole = shotBy(renderer);
        // Reads the window as it is, without drawing. Rows count from the top, so for 180 rows the
        // comparison covers the upper three quarters of the 240.
        const auto greatestDifferenceAbove = [&](int row) {
            const Pixels shot = _window.Shot();
            int greatest = 0;
            for (int i = 0; i < row * Size.x * 4; ++i)
                greatest = std::max(greatest, std::abs(shot.Bytes[i] - whole.Bytes[i]));
            return greatest;
        };
        renderer.DrawNothing();
        _stage.Eye.x += 1;  // so that the next pictures are drawn anew
        // The rectangle leaves out the lowest quarter: its 0.25 counts from the bottom, unlike the
        // rows of a shot.
        renderer.Draw(_stage, Size, {{0, 0.25f}, {1, 1}});
        _stage.Eye.x -= 1;
        for (int frame = 0; frame < 3; ++frame) renderer.Draw(_stage, Size, {{0, 0.25f}, {1, 1}});
        // The water behind the band does not glow, which makes the picture beside it a little darker.
        EXPECT_LE(greatestDifferenceAbove(Size.y * 3 / 4), 8);
        // Drawing without a rectangle must also fill the quarter that was left out before.
        EXPECT_EQ(differences(shotBy(renderer), whole), 0);
    }
}

TEST_F(DrawnWorld, APortraitStandsUprightOnAClearGround) {
    const Pixels picture = DevicePhotographer().Take({&_models.Get("tower"), 0, {0, 0, 1}}, {60, 80});
    RequireNoGlError("the portrait");
    const auto solidInRow = [&](int y) {
        int count = 0;
        for (int x = 0; x < picture.Width; ++x) count += pixelOf(picture, {x, y}).a == 255;
        return count;
    };
    // The first and the last row stay free, so the tower is not cut off.
    EXPECT_EQ(solidInRow(0) + solidInRow(79), 0);
    EXPECT_GT(solidInRow(8), 0);
    // The tower narrows towards its top, so a much wider row near the bottom shows that it is
    // upright.
    EXPECT_GT(solidInRow(60), 2 * solidInRow(8));
    EXPECT_EQ(pixelOf(picture, {2, 2}).a, 0);
    EXPECT_GT(pixelOf(picture, {30, 40}).b, pixelOf(picture, {30, 40}).r + 60);
}
