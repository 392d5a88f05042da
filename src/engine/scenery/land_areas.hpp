#pragma once
#include "terrain.hpp"

namespace engine {

// A part of the land within a smooth closed line through points (x and z, in the node's coordinates). Without points it
// is an uneven disc with a radius of about 1, which the node scales and turns. Areas that are later in the tree cover
// earlier ones.
class LandArea : public LandFeature {
protected:
    std::function<float(glm::vec2)> distanceToOutline() const;  // in metres, negative inside

private:
    std::vector<glm::vec2> _points{{1.05f, 0},    {0.66f, 0.6f},    {0.1f, 1.05f},    {-0.62f, 0.78f},
                                   {-0.9f, 0.1f}, {-0.82f, -0.66f}, {-0.05f, -0.88f}, {0.7f, -0.8f}};
    DESCRIBE(LandArea, (_points))
};

// Open water: a sea, a bay, a lake. Its outline may lie beyond the terrain.
class Sea : public LandArea {
    void AddTo(Land& land) const override;
    DESCRIBE(Sea, (), LandArea)
};

// Dry land in a sea. If there is no sea before it in the tree, the sea lies all around it.
class Island : public LandArea {
    void AddTo(Land& land) const override;
    DESCRIBE(Island, (), LandArea)
};

// Ground of another colour than the terrain's grass: heath, rock, snow, the grass of an island.
class GroundTint : public LandArea {
    void AddTo(Land& land) const override;

    ModelTint _colour{"#BFD060"};
    float _blend = 2;  // metres to each side of the outline
    DESCRIBE(GroundTint, (_colour, _blend), LandArea)
};

// A single hill with a level top.
class Mound : public LandArea {
    void AddTo(Land& land) const override;

    float _height = 2;
    float _slope = 5;  // metres from the outline to the top
    DESCRIBE(Mound, (_height, _slope), LandArea)
};

}
