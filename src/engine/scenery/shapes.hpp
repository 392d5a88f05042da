#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/core/shape_random.hpp"

namespace engine {

struct Polygon {
    std::vector<glm::vec3> Corners;  // counter-clockwise as seen from outside
    float Shade = 1;
    bool IsTrim = false;  // has the colour of the trim
    int Shingle = 0;      // which of the roof's colours it has
};
using Polygons = std::vector<Polygon>;

glm::vec3 NormalOf(const std::vector<glm::vec3>& corners);  // its length is twice the area
float AngleOf(float step, int steps);     // the angle after so many of the steps that make a circle, in radians
float Scattered(const glm::vec3& place);  // 0 to 1, random, but always the same for the same place

// The shapes of which models are made. A box and a ball stand on the origin; a gear has its centre there.
Polygons Box(const glm::vec3& size, float bevel);  // without a bevel at the foot
Polygons Lathe(const std::vector<glm::vec2>& profile, int sides, bool hasStripes = false);  // radius and height
Polygons Ball(const glm::vec3& radii, int fineness, float dents, float seed);
Polygons Tube(const std::vector<glm::vec3>& line, float firstRadius, float lastRadius, int sides);
// The result has half of its thickness on each side of z = 0.
Polygons Extrusion(std::vector<glm::vec2> outline, float thickness, float bevel);
Polygons Gear(float radius, float thickness, int teeth, float bevel);
Polygons HalfTimbering(const glm::vec3& size, int bays, float beam);  // around a box of that size

struct Shingles {
    int Rows;
    float Overhang, Curve, Width, Lift;
    int Colours;
};
// Roof and gables for walls of that size. The ridge lies along x.
Polygons Roof(const glm::vec3& size, const Shingles& shingles, float thickness, ShapeRandom& random);
Polygons Gables(const glm::vec3& size, const Shingles& shingles, float thickness);
// The pointed roof of a tower. halfWidth is the distance from the tower's middle to its flat sides.
Polygons Spire(float halfWidth, float height, int sides, const Shingles& shingles, ShapeRandom& random);

void Add(Polygons& polygons, std::vector<glm::vec3> corners, const glm::vec3& outwards, float shade = 1,
         bool isTrim = false);

}
