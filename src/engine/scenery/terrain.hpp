#pragma once
#include "engine/motion/curve.hpp"
#include "scenery.hpp"

namespace engine {

// Level ground in the middle, and hills that rise around it. Rivers cut valleys into the hills.
struct Hills {
    glm::vec2 Centre{0};
    glm::vec2 Level{20};  // half the width and depth of the level ground
    float Rise = 25;      // metres from the level ground to the full height
    float Height = 0;
    float Width = 30;  // metres from one hilltop to the next
    DESCRIBE(Hills, (Centre, Level, Rise, Height, Width))
};

// The land. Its roads, waters, plots and plants are components beneath its node. It reads their places when it is
// switched on, and they do not move afterwards. If several terrains are switched on, the last one counts.
class Terrain : public Scenic {
public:
    Land Shape() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;

    glm::vec2 _min{-40}, _max{40};  // the corners of the land in the world: x and z
    float _waterLevel = -0.45f;
    std::array<ModelTint, 2> _grass{{{"#8CBE48"}, {"#8CBE48"}}};  // the colour changes between the two in wide patches
    Hills _hills;
    float _beach = 0;  // width of the sandy beach along the sea, in metres; rivers have none
    ModelTint _sand{"#EBD09C"};
    glm::vec3 _roadTint = Land::Paint().RoadTint;
    float _mottling = Land::Paint().Mottling;
    glm::vec3 _shallowWater = Land::Paint().ShallowWater, _deepWater = Land::Paint().DeepWater;
    DESCRIBE(Terrain,
             (_min, _max, _waterLevel, _grass, _hills, _beach, _sand, _roadTint, _mottling, _shallowWater, _deepWater),
             Scenic)
};

// A part of the land's shape or colours. It also counts while its node is switched off.
class LandFeature : public Component {
public:
    virtual void AddTo(Land& land) const = 0;
};

// A smooth band through points (x and z, in the node's coordinates).
class Course : public LandFeature {
public:
    Land::Line Line() const;

private:
    std::vector<glm::vec2> _points;
    float _width = 1.6f;
    DESCRIBE(Course, (_points, _width))
};

class Road : public Course {
    void AddTo(Land& land) const override { land.Roads.push_back(Line()); }
    DESCRIBE(Road, (), Course)
};

class River : public Course {
    void AddTo(Land& land) const override { land.Rivers.push_back(Line()); }
    DESCRIBE(River, (), Course)
};

// An invisible course, along which things can travel.
class Route : public Course {
    void AddTo(Land&) const override {}
    DESCRIBE(Route, (), Course)
};

// A mown piece of land around its node.
class Plot : public LandFeature {
    void AddTo(Land& land) const override;

    glm::vec2 _size{4.5f};
    float _corner = 0.5f;
    DESCRIBE(Plot, (_size, _corner))
};

// Something above the land on which figures can walk: a bridge, a pier. It lies along the x axis of its node, and does
// not move.
class Deck : public Scenic {
public:
    std::optional<float> HeightAt(glm::vec2 place) const;  // none if the place is not on it

private:
    void OnEnabled() override;
    void OnDisabled() override;

    glm::vec2 _size{1};
    Curve _height;  // by the distance from the middle of the deck

    glm::mat4 _toWorld{1}, _toLocal{1};
    DESCRIBE(Deck, (_size, _height), Scenic)
};

// A point on the level of a node, as x and z in the world.
glm::vec2 OnLand(const glm::mat4& toWorld, glm::vec2 point);
float HeadingOf(const glm::mat4& toWorld);  // the turn around the upright axis, in radians
float Swell(glm::vec2 place);               // 0 to 1, in soft irregular waves with a length of about 1

}
