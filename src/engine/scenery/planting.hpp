#pragma once
#include "engine/motion/curve.hpp"
#include "scenery.hpp"

namespace engine {

class ShapeRandom;
class Seedbed;

// Puts many models on the terrain above its node, without a node for each. The result is the same every time. All
// plantings of a terrain are laid out together in the order of the tree, also those that are switched off, so that
// nothing shifts when one is switched on.
class Planting : public Scenic {
public:
    static void PlantAll(Node& terrain, const Land& land);
    const std::vector<Prop>& Props() const { return _props; }

protected:
    // Puts a model there if the place suits it. The choice, 0 to 1, picks among the models; the turn is in radians.
    void plant(Seedbed& bed, ShapeRandom& random, glm::vec2 place, float turn, float choice);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void plantAll(Seedbed& bed, ShapeRandom& random) = 0;

    using Range = std::optional<glm::vec2>;  // least and greatest
    std::vector<ModelName> _models;
    std::vector<ModelTint> _tints;
    glm::vec2 _sizes{1};
    Range _toRoad, _toWater, _toPlot;  // metres to the edge, negative inside
    float _room = 0;                   // metres around each model that stay free of other models that need room
    int _seed = 0;

    std::vector<Prop> _props;
    DESCRIBE(Planting, (_models, _tints, _sizes, _toRoad, _toWater, _toPlot, _room, _seed), Scenic)
};

// Woods, meadows, paving, reeds: strewn over a rectangle around its node. Models that are neighbours in the list are
// also planted near each other.
class Scatter : public Planting {
    void plantAll(Seedbed& bed, ShapeRandom& random) override;

    glm::vec2 _area{10};
    float _spacing = 1;  // metres between the places that are tried
    Curve _share = 1;    // the share of these places that is planted, by the distance from the node
    float _gaps = 0;     // 0 to 1: how much of the area lies open between the clumps
    float _clumps = 14;  // metres from one clump to the next
    DESCRIBE(Scatter, (_area, _spacing, _share, _gaps, _clumps), Planting)
};

// Fences, hedges, lamps, avenues: evenly along the lines from point to point, with their x axis along the line.
class PlantedRow : public Planting {
    void plantAll(Seedbed& bed, ShapeRandom& random) override;

    std::vector<glm::vec2> _points;
    float _spacing = 1.1f;
    DESCRIBE(PlantedRow, (_points, _spacing), Planting)
};

}
