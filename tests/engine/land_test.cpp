#include <gtest/gtest.h>

#include <glm/trigonometric.hpp>

#include "engine/scenery/stage.hpp"

using namespace engine;
using glm::vec2;

TEST(Lands, KnowHowFarRoadsPlotsAndWaterAre) {
    Land land;
    land.Roads = {{{{-10, 0}, {0, 0}, {0, 10}}, 2}};
    land.Rivers = {{{{20, -30}, {20, 30}}, 4}};
    land.Plots = {{{5, -5}, {2, 1}, glm::radians(90.f), 0}, {{-20, -20}, {2, 2}, 0, 1}};
    const struct {
        float (Land::*distance)(vec2) const;
        vec2 place;
        float expected;
    } cases[] = {
        {&Land::ToRoad, {-5, 0}, -1},   {&Land::ToRoad, {-5, 4}, 3},         {&Land::ToRoad, {3, 5}, 2},
        {&Land::ToRoad, {-13, 4}, 4},   {&Land::ToWater, {20, 0}, -2},       {&Land::ToWater, {15, 7}, 3},
        {&Land::ToPlot, {5, -5}, -1},   {&Land::ToPlot, {5, -1}, 2},         {&Land::ToPlot, {8, -5}, 2},
        {&Land::ToPlot, {-17, -20}, 1}, {&Land::ToPlot, {-18, -18}, 0.414f},
    };
    for (const auto& [distance, place, expected] : cases)
        EXPECT_NEAR((land.*distance)(place), expected, 0.01f) << place.x << ", " << place.y;
}

TEST(Lands, SinkBelowTheWaterWhereItIsWet) {
    Land land;
    land.Hill = [](vec2 place) { return place.x * 0.5f; };
    land.Shore = [](vec2 place) { return place.y; };
    EXPECT_FLOAT_EQ(land.Height({4, 10}), 2);
    EXPECT_LT(land.Height({0, -0.5f}), land.WaterLevel);
    EXPECT_NEAR(land.Normal({4, 10}).x, -0.447f, 0.01f);
}
