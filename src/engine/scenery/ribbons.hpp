#pragma once
#include "engine/motion/curve.hpp"
#include "scenery.hpp"

namespace engine {

// Triangles that code has made. Colours and texture places are given for every vertex, or for none.
struct TriangleMesh {
    std::vector<glm::vec3> Vertices;
    std::vector<int> Triangles;  // indices, three for each triangle
    std::vector<glm::vec2> UVs = {};
    std::vector<Colour> Colours = {};
};

// Shows a TriangleMesh unlit and from both sides. Its vertices are places in the world.
class MeshView : public Passing {
public:
    TriangleMesh Mesh;

    void AddTo(engine::Stage& stage) const override;

private:
    DESCRIBE(MeshView, (), Scenic)
};

// A flat band through places in the world, solid or dashed.
class LineView : public Passing {
public:
    float Width = 0.2f;
    ColourCurve Colours{Colour(1)};  // by the share of the line's length
    float Spacing = 0;               // the share of a dash and its gap that is the gap

    void SetPoints(std::vector<glm::vec3> points);
    void SetRepeatCount(int dashes);

    void AddTo(engine::Stage& stage) const override;

private:
    void build();

    std::vector<glm::vec3> _points;
    int _repeatCount = 1;
    std::vector<RibbonVertex> _triangles;
    DESCRIBE(LineView, (Width, Colours, Spacing), Scenic)
};

}
