/*
 * Checks how painted quads are cut, gathered into batches and dropped, how images turn into quads,
 * and how pictures are packed into sheets and resized. The painter tests work on places directly:
 * Begin starts a screen afresh, Enter and EnterClipped put a placement on top of the current one,
 * Leave takes it off, and Add or Cover paints under what is in force. The image tests build a
 * small world in a fixture and read the corners that the painter has gathered.
 */
#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/painter.hpp"

using namespace engine;
using testing::ElementsAre;
using testing::Pair;

namespace {

// glm fills matrices column by column, so the scale stands on the diagonal and the last three
// numbers hold the shift.
glm::mat3 at(glm::vec2 place, float scale) { return {scale, 0, 0, 0, scale, 0, place.x, place.y, 1}; }

// The corners run from lower left over lower right and upper right to upper left, and edges()
// relies on that when it reads corners 0 and 2. The sheet coordinates go from 0 to 1 along the
// same way, so a cut shows in them as a share.
PaintedQuad square(float size) {
    return {{{0, 0}, {size, 0}, {size, size}, {0, size}}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
}

// The left, lower, right and upper edge of a quad.
std::vector<float> edges(const Painter::Corner* quad) {
    return {quad[0].Place.x, quad[0].Place.y, quad[2].Place.x, quad[2].Place.y};
}

}

TEST(Painter, CutsUprightQuadsAndKeepsThemInOneBatch) {
    Painter painter;
    painter.Begin({100, 100});
    painter.EnterClipped(at({0, 0}, 1), 1, {10, 10, 50, 90});
    painter.Enter(at({-10, 20}, 2), 0.5f);
    // Across, 10 to 50 remains of the 80 units, so the sheet runs from 20/80 to 60/80. Upwards, 20
    // to 90 remains of 20 to 100, which ends at 70/80.
    painter.Add(3, square(40));  // 40 units, scaled by 2: from -10 to 70
    painter.Leave();
    // The next square spans 60 to 70, beyond the clipped area that ends at 50, so it adds no
    // corners.
    painter.Enter(at({60, 0}, 1), 1);
    painter.Add(4, square(10));  // outside of the screen
    painter.Leave();
    painter.Leave();
    // This one is painted after clipping has ended and still joins the batch of the first: an
    // upright quad is cut by moving its corners, so its batch needs no clip of its own.
    painter.Add(3, square(5));

    ASSERT_EQ(painter.Corners().size(), 8u);
    const Painter::Corner* quad = painter.Corners().data();
    EXPECT_THAT(edges(quad), ElementsAre(10, 20, 50, 90));
    EXPECT_FLOAT_EQ(quad[0].Sheet.x, 0.25f);
    EXPECT_FLOAT_EQ(quad[2].Sheet.x, 0.75f);
    EXPECT_FLOAT_EQ(quad[2].Sheet.y, 0.875f);
    // The opacity of 0.5 scales colour and alpha alike, and 127.5 is rounded to 0x80 in all four
    // bytes.
    EXPECT_EQ(quad[0].Tint, 0x80808080u);
    ASSERT_EQ(painter.Batches().size(), 1u);
    EXPECT_EQ(painter.Batches()[0].Count, 2u);
}

TEST(Painter, DropsWhatAPlainOpaqueAreaHidesOfTheWholeScreen) {
    // Fills the screen without sheet coordinates. The argument colours the lower edge, so a
    // gradient can begin slightly transparent.
    const auto plain = [](Colour lower) {
        return PaintedQuad{{{0, 0}, {100, 0}, {100, 100}, {0, 100}}, {}, Colour(1), lower};
    };
    const struct {
        const char* cover;
        PaintedQuad quad;
        float shift, opacity;
        bool hides;
    } cases[] = {{"opaque", plain(Colour(1)), 0, 1, true},
                 {"sliding in", plain(Colour(1)), 2, 1, false},
                 {"fading in", plain(Colour(1)), 0, 0.98f, false},
                 {"clear at its foot", plain({1, 1, 1, 0.9f}), 0, 1, false},
                 {"a picture, which may have holes", square(100), 0, 1, false}};
    Painter painter;
    for (const auto& [cover, quad, shift, opacity, hides] : cases) {
        painter.Begin({100, 100});
        painter.Add(1, square(5));
        painter.Enter(at({shift, 0}, 1), opacity);
        painter.Add(0, quad);
        EXPECT_EQ(painter.HidesWorld(), hides) << cover;
        // A cover that hides everything throws away the square painted before it and leaves its
        // own four corners; otherwise both quads stay.
        EXPECT_EQ(painter.Corners().size(), hides ? 4u : 8u) << cover;
    }
}

TEST(Painter, TellsWhereOpaqueBandsLeaveTheWorldVisible) {
    struct Band {
        glm::vec2 from, to;
        float scale = 1, opacity = 1;
    };
    // What is seen is a single rectangle, so a band shrinks it when it spans a whole side. Once
    // the band up to 20 is taken off, the one from 70 to 100 fills the remaining height and moves
    // the right edge to 70. A band from 3 to 20 leaves a strip beneath it and therefore changes
    // nothing.
    const struct {
        const char* what;
        std::vector<Band> bands;
        glm::ivec4 seen;
    } cases[] = {{"two bands", {{{0, -5}, {100, 20}}, {{0, 90}, {100, 120}}}, {0, 20, 100, 90}},
                 {"one beside them", {{{0, 0}, {100, 20}}, {{70, 20}, {100, 100}}}, {0, 20, 70, 100}},
                 {"one on another", {{{0, 0}, {100, 20}}, {{0, 10}, {100, 30}}}, {0, 30, 100, 100}},
                 {"sliding in from below", {{{0, -30}, {100, -10}}}, {0, 0, 100, 100}},
                 {"sliding in from the side", {{{-3, 0}, {97, 20}}}, {0, 0, 100, 100}},
                 {"away from the edge", {{{0, 3}, {100, 20}}}, {0, 0, 100, 100}},
                 {"fading in", {{{0, 0}, {100, 20}, 1, 0.9f}}, {0, 0, 100, 100}},
                 {"growing, so with blurred edges", {{{0, 0}, {100, 20}, 1.1f}}, {0, 0, 100, 100}}};
    Painter painter;
    for (const auto& [what, bands, seen] : cases) {
        painter.Begin({100, 100});
        for (const Band& band : bands) {
            painter.Enter(at({0, 0}, band.scale), band.opacity);
            painter.Cover(band.from, band.to, Colour(1));
            painter.Leave();
        }
        EXPECT_EQ(painter.SeenWorld(), seen) << what;
        EXPECT_FALSE(painter.HidesWorld()) << what;
    }
    // Neither area hides the screen alone, but 0 to 60 and 50 to 100 do so together.
    painter.Begin({100, 100});
    painter.Cover({0, 0}, {100, 60}, Colour(1));
    painter.Cover({0, 50}, {100, 100}, Colour(1));
    EXPECT_TRUE(painter.HidesWorld());
}

TEST(Painter, LeavesTurnedQuadsThatAreCutToTheDevice) {
    Painter painter;
    painter.Begin({100, 100});
    // A turn with cosine 0.6 and sine 0.8, shifted to (50, 10). The square of 10 stays between 42
    // and 56 and needs no cut, while the one of 30 reaches 68, beyond the area's edge at 60.
    const glm::mat3 turned{0.6f, 0.8f, 0, -0.8f, 0.6f, 0, 50, 10, 1};
    const glm::vec4 area{0, 0, 60, 100};
    painter.EnterClipped(turned, 1, area);
    painter.Add(0, square(10));
    painter.Add(0, square(30));
    painter.Leave();
    // It lies within the area anyway, so it can share the clipped batch although clipping has
    // ended.
    painter.Add(0, square(50));
    std::vector<std::pair<glm::vec4, std::size_t>> batches;
    for (const auto& batch : painter.Batches()) batches.emplace_back(batch.Clip, batch.Count);
    EXPECT_THAT(batches, ElementsAre(Pair(glm::vec4(0, 0, 100, 100), 1), Pair(area, 2)));
}

class Images : public testing::Test {
protected:
    Images() {
        engine::Register(_design);
        _world.Root().Context().Get<Sprites>().Load("design/sprites");
        _painter.Begin({1000, 1000});
        _painter.Sharpness = 0.5f;
    }

    // Some tests call this repeatedly under the same name and count on the latest fields being
    // used.
    Image& make(const std::string& fields) {
        _design.Add(R"({ "name": "Image", "Image": )" + fields + "}", "test");
        return *_world.Make("Image", _world.Root()).Get<Image>();
    }
    // The placement is scaled by the sharpness, so a unit is half a pixel. The corners belong to
    // the painter and change with the next call, and Begin also drops the placement that is never
    // left here.
    const std::vector<Painter::Corner>& paint(Image& image, glm::vec2 place, glm::vec2 size) {
        _painter.Begin({1000, 1000});
        _painter.Enter(at(place, _painter.Sharpness), 1);
        image.Paint(_painter, size);
        return _painter.Corners();
    }

    // The design is declared before the world that is built from it, so it is constructed first
    // and destroyed last.
    Design _design;
    World _world{_design, [](Container& context) {
                     context.Single<PictureDecoder>();
                     context.Single<Screen>();
                     engine::Bind(context);
                 }};
    Painter _painter;
};

// This frame has borders of 40, 40, 40 and 52 units.
TEST_F(Images, KeepTheBordersOfFramesAndStandOnWholePixels) {
    // Half of 301 by 121 units, starting at (10.3, 20.4), ends at (160.8, 80.9), which is rounded
    // to (161, 81). The borders become 20 pixels and, at the lower edge, 26.
    const auto& corners = paint(make(R"({ "Sprite": "frames/button_green" })"), {10.3f, 20.4f}, {301, 121});
    ASSERT_EQ(corners.size(), 9 * 4u);
    EXPECT_THAT(edges(&corners[0]), ElementsAre(10, 20, 30, 46));     // lower left
    EXPECT_THAT(edges(&corners[16]), ElementsAre(30, 46, 141, 61));   // middle
    EXPECT_THAT(edges(&corners[32]), ElementsAre(141, 61, 161, 81));  // upper right
}

TEST_F(Images, MakeTheBordersOfFramesSmallerWhereTheyAreMadeForMore) {
    const auto width = [&](const std::string& fields, glm::vec2 size) {
        const auto& corners = paint(make(fields), {0, 0}, size);
        return corners[1].Place.x;  // of the left border
    };
    EXPECT_EQ(width(R"({ "Sprite": "frames/pill", "MadeFor": [0, 64] })", {400, 64}), 15);
    // 96 is 1.5 times the height of 64 that the frame is made for, so the border grows from 15 by
    // the same factor.
    EXPECT_EQ(width(R"({ "Sprite": "frames/pill", "MadeFor": [0, 64] })", {400, 96}), 23);  // 22.5, rounded
    // 90 units are 45 pixels, of which either side gets half.
    EXPECT_EQ(width(R"({ "Sprite": "frames/popup" })", {90, 400}), 23);  // there is only room for half of the borders
}

TEST_F(Images, KeepTheRightEndOfAFrameThatIsPartlyFilled) {
    const auto& corners = paint(make(R"({ "Sprite": "frames/button_green", "Fill": 0.5 })"), {0, 0}, {400, 120});
    ASSERT_EQ(corners.size(), 9 * 4u);
    // The filled half ends at 100 of 200 pixels. The right border keeps its 20 pixels and moves
    // there instead of being cut off.
    EXPECT_THAT(edges(&corners[32]), ElementsAre(80, 40, 100, 60));  // upper right
}

TEST_F(Images, ShowAShareOfThemselves) {
    // Adds up the signed triangles between the origin and the sides of the quads. After a fourth
    // corner the index goes back by 3 to close the quad. 200 units are 100 pixels, so a whole
    // picture covers 10000.
    const auto covered = [&](const std::string& fields) {
        float area = 0;
        const auto& corners = paint(make(fields), {0, 0}, {200, 200});
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const glm::vec2 a = corners[i].Place, b = corners[i % 4 == 3 ? i - 3 : i + 1].Place;
            area += std::abs(a.x * b.y - b.x * a.y) < 1e9f ? (a.x * b.y - b.x * a.y) / 2 : 0;
        }
        return std::abs(area) / 10000;
    };
    EXPECT_FLOAT_EQ(covered(R"({ "Sprite": "icons/key", "Fill": 0.3, "FillFrom": "Bottom" })"), 0.3f);
    EXPECT_FLOAT_EQ(covered(R"({ "Sprite": "frames/bar", "Fill": 0.7 })"), 0.7f);
    EXPECT_FLOAT_EQ(covered(R"({ "Sprite": "icons/key", "Fill": 0.25, "FillFrom": "Round" })"), 0.25f);
    EXPECT_FLOAT_EQ(covered(R"({ "Fill": 0 })"), 0);
}

TEST(Sheets, GiveEveryPictureAPlaceOfItsOwnUntilTheyBeginAnew) {
    Sheets sheets;
    int emptied = 0;
    const Subscription counting = sheets.OnEmptied.Subscribe([&] { ++emptied; });
    for (int i = 0; i < 3000; ++i) {
        const int width = 5 + i * 7 % 60, height = 8 + i * 5 % 40;
        sheets.Add({width, height, std::vector<std::uint8_t>(width * height * 4)});
    }
    const std::vector<Sheets::Change> changes = sheets.TakeChanges();
    std::vector<std::vector<bool>> taken;
    for (const glm::ivec2 size : sheets.Sizes()) taken.emplace_back(size.x * size.y);
    for (const auto& [sheet, place, picture] : changes)
        for (int y = 0; y < picture.Height; ++y)
            for (int x = 0; x < picture.Width; ++x) {
                // For a vector<bool> this is a proxy and not a copy, so the assignment below marks
                // the pixel in taken.
                auto pixel = taken[sheet][(place.y + y) * sheets.Sizes()[sheet].x + place.x + x];
                ASSERT_FALSE(pixel);
                pixel = true;
            }
    const glm::ivec2 small(540, 960), large(2560, 1440);
    sheets.Tidy(small);
    EXPECT_EQ(emptied, 0);
    while (sheets.Sizes().size() < 6) sheets.Add({2000, 1500, std::vector<std::uint8_t>(2000 * 1500 * 4)});
    // Six sheets are kept for the large size and given up for the small one, so the limit depends
    // on the size handed over.
    sheets.Tidy(large);
    EXPECT_EQ(emptied, 0);
    sheets.Tidy(small);
    EXPECT_EQ(emptied, 1);
    EXPECT_EQ(sheets.Sizes().size(), 1u);
}

TEST(Pixels, KeepTheirColoursWhenTheyBecomeFewer) {
    const Pixels picture{2, 2, {200, 0, 0, 255, 0, 0, 0, 0, 0, 0, 0, 0, 100, 0, 0, 255}};
    // Colours are weighted by alpha: the two opaque pixels give 150, where a plain average over
    // four would give 75. Alpha is 510 / 4, rounded to 128.
    EXPECT_THAT(Resized(picture, {1, 1}).Bytes, ElementsAre(150, 0, 0, 128));
    EXPECT_THAT(Resized({1, 1, {9, 8, 7, 6}}, {2, 1}).Bytes, ElementsAre(9, 8, 7, 6, 9, 8, 7, 6));
}
