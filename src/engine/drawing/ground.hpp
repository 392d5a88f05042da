#pragma once
#include "standing.hpp"

namespace engine {

// The ground of an area in a few large squares, or in small ones near water. Neighbours meet without a gap.
struct GroundMesh : PatchMesh {
    GroundMesh(const Land& land, const Area& area);  // its corners count from the middle of the area

    std::uint32_t DryIndices = 0;  // the indices after these are the surface of the water
    Bounds Box;
};

// What the paint of the ground and the colour of the water depend on, at evenly spaced places from edge to edge.
struct Survey {
    static constexpr int Side = 72;
    struct Sample {
        float IntoRoad, IntoPlot;  // metres
        float Openness;            // how much of the sky is seen between the things that stand there
        float IntoWater;
    };
    Survey(const Land& land, const Area& area, const std::vector<const Standing*>& things);

    std::vector<Sample> Samples;  // row by row, from the corner with the least coordinates
};

}
