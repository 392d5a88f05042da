#pragma once
#include "engine/motion/curve.hpp"
#include "scenery.hpp"

namespace engine {

// Triangles that code has made. Colours and texture places are there for every vertex, or for none.
struct TriangleMesh {
    std::vector<glm::vec3> Vertices;
    std::vector<int> Triangles;  // three vertices each
    std::vector<glm::vec2> UVs = {};
    std::vector<Colour> Colours = {};
};

// Shows such a mesh unlit and from both sides. Its vertices are places in the world.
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
    ColourCurve Colours{Colour(1)};  // by the share of its length
    float Spacing = 0;               // the share of each dash's period that is a gap

    void SetPoints(std::vector<glm::vec3> points);
    void SetRepeatCount(int dashes);
    int RepeatCount() const { return _repeatCount; }

    void AddTo(engine::Stage& stage) const override;

private:
    void build();

    std::vector<glm::vec3> _points;
    int _repeatCount = 1;
    std::vector<RibbonVertex> _triangles;
    DESCRIBE(LineView, (Width, Colours, Spacing), Scenic)
};

}
