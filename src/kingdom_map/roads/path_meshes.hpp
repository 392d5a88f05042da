#pragma once
// Decorative ribbons on the map, objects that glide along them, and a flat grid.
#include "engine/core/world.hpp"
#include "engine/scenery/ribbons.hpp"

namespace Pellwick::Path {

// Collects the vertices and triangles of a ribbon.
class MeshData {
public:
    int AddVertex(const glm::vec3& vertex, const engine::Colour& colour, glm::vec2 uv);  // returns the vertex's index
    void AddTriangle(int first, int second, int third);
    engine::TriangleMesh ToMesh() const { return _mesh; }

private:
    engine::TriangleMesh _mesh;
};

// An arched ribbon between two nodes, transparent at its ends. Positions on it are measured in segments.
class Path : public engine::Component {
public:
    int Segments() const { return segments; }
    glm::vec3 GetPosition(float segment) const;  // a point on the straight line beneath the arch
    glm::vec3 GetHeight(float segment) const;
    engine::Colour GetColor(float segment) const;

private:
    void OnCreated() override;
    float shareOf(float segment) const { return segments > 0 ? segment / segments : 0; }

    engine::Ref<engine::Node> from, to;
    float height = 1;
    float width = 0.1f;  // from the middle of the ribbon to each edge
    int segments = 16;
    engine::Colour color{1};
    engine::Curve curve = 1;
    engine::Ref<engine::MeshView> meshFilter;
    DESCRIBE(Path, (from, to, height, width, segments, color, curve, meshFilter))
};

class PathDecorator;

// An object that glides along a path again and again.
class PathDecoration : public engine::Component {
public:
    void Init(const PathDecorator& decorator, float progress);
    float Progress() const { return pathProgress; }

private:
    void OnFrame(float seconds) override;

    float progressSpeed = 0.5f;           // share of the path per second
    glm::vec2 limitProgress{0.1f, 0.9f};  // where on the path it starts and ends, as shares of the path
    float pathProgress = 0;
    engine::Ref<const PathDecorator> parent;
    DESCRIBE(PathDecoration, (progressSpeed, limitProgress))
};

// Spreads PathDecorations evenly over a path.
class PathDecorator : public engine::Component {
public:
    glm::vec3 GetPosition(float progress) const { return pointAt(path->Segments() * progress); }
    glm::vec3 GetDirection(float progress) const;

private:
    void OnStart() override;
    glm::vec3 pointAt(float segment) const { return path->GetPosition(segment) + path->GetHeight(segment); }

    engine::Ref<Path> path;
    engine::Template<PathDecoration> decoration;
    float density = 1;  // decorations per segment
    DESCRIBE(PathDecorator, (path, decoration, density))
};

}

// Creates a flat grid around the origin. Its vertices are a metre apart.
struct MeshGenerator {
    static engine::TriangleMesh GenerateTerrainMesh(int meshWidth, int meshHeight);
};
