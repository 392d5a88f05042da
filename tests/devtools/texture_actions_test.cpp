/*
 * Tests combining and scaling of pictures whose coordinates count from the lower left corner,
 * while their bytes begin with the top row. Two helpers translate between lists written from the
 * lowest row up and the stored order, so inputs and expectations read the same way. Grey values
 * suffice, because the colour channels of a test picture are equal.
 */
#include "devtools/render/texture_actions.hpp"

#include <gmock/gmock.h>

using engine::Pixels, testing::ElementsAre;

// Creates a grey picture from its rows, starting with the lowest. All pixels have the same opacity.
static Pixels greys(int width, const std::vector<int>& values, int opacity = 255) {
    Pixels picture{width, int(values.size()) / width};
    // Stores the last row of the list first: {10, 20, 30, 40, 50, 60} with width 3 begins with the
    // bytes for 40.
    for (int y = picture.Height - 1; y >= 0; --y)
        for (int x = 0; x < width; ++x)
            for (const int channel : {0, 1, 2, 3})
                picture.Bytes.push_back(channel == 3 ? opacity : values[y * width + x]);
    return picture;
}

// The reverse of greys, reading the first channel alone.
static std::vector<int> valuesOf(const Pixels& picture) {
    std::vector<int> values;
    for (int y = picture.Height - 1; y >= 0; --y)
        for (int x = 0; x < picture.Width; ++x) values.push_back(picture.Bytes[(y * picture.Width + x) * 4]);
    return values;
}

TEST(TextureCombine, PutsTheOverlayAtItsLowerLeftCornerAndBlendsItOnlyIfAsked) {
    const std::pair<int, bool> kinds[] = {{255, false}, {255, true}, {0, false}, {0, true}, {51, true}};
    std::vector<int> painted, opacities;
    for (const auto& [opacity, isMerged] : kinds) {
        Pixels background = greys(3, {10, 20, 30, 40, 50, 60});
        const Pixels overlay = greys(1, {200}, opacity);
        // The place 1.9 is cut to 1, so the overlay covers column 1 of the upper row, index 4 with
        // the value 50. Rounding would hit index 5.
        const Pixels& result = TextureCombine::Combine(background, overlay, {1.9f, 1}, isMerged);
        // The background is changed in place and returned, so it has to be made anew for each
        // case.
        EXPECT_EQ(&result, &background);
        EXPECT_EQ(valuesOf(result)[1], 20);
        painted.push_back(valuesOf(result)[4]);
        opacities.push_back(result.Bytes[1 * 4 + 3]);
    }
    // Without merging, the overlay's colour and opacity replace the pixel, even at opacity 0. With
    // merging, opacity 51 is a share of 0.2: 50 * 0.8 + 200 * 0.2 = 80, and 255 * 0.8 + 51 * 0.2 =
    // 214.2 becomes 214.
    EXPECT_THAT(painted, ElementsAre(200, 200, 200, 50, 80));
    EXPECT_THAT(opacities, ElementsAre(255, 255, 0, 255, 214));

    Pixels small = greys(1, {0});
    // An overlay that reaches beyond the background is refused, not clipped.
    EXPECT_THROW(TextureCombine::Combine(small, greys(1, {0}), {1, 0}, true), std::out_of_range);
}

TEST(TextureScale, CountsFromTheLowerLeftCorner) {
    const Pixels source = greys(4, {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120, 130, 140, 150});
    EXPECT_THAT(valuesOf(TextureScale::ScalePoint(source, 2, 2)), ElementsAre(0, 20, 80, 100));
    // Column x takes the source column x * 4 / 3, rounded down: 0, 1 and 2.
    EXPECT_THAT(valuesOf(TextureScale::ScalePoint(source, 3, 1)), ElementsAre(0, 10, 20));
    EXPECT_EQ(valuesOf(TextureScale::ScaleBilinear(source, 4, 4)), valuesOf(source));
    // The places are 0, 0.5, 1 and 1.5. The last lies beyond the second pixel and takes its value,
    // 100.
    EXPECT_THAT(valuesOf(TextureScale::ScaleBilinear(greys(2, {0, 100}), 4, 1)), ElementsAre(0, 50, 100, 100));
    EXPECT_THROW(TextureScale::ScalePoint(source, 0, 2), std::invalid_argument);
}
