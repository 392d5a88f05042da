#include "path_meshes.hpp"

#include <glm/geometric.hpp>

#include "engine/motion/tween.hpp"

namespace Pellwick::Path {

int MeshData::AddVertex(const glm::vec3& vertex, const engine::Colour& colour, glm::vec2 uv) {
    _mesh.Vertices.push_back(vertex);
    _mesh.Colours.push_back(colour);
    _mesh.UVs.push_back(uv);
    return int(_mesh.Vertices.size()) - 1;
}

void MeshData::AddTriangle(int first, int second, int third) {
    _mesh.Triangles.insert(_mesh.Triangles.end(), {first, second, third});
}

glm::vec3 Path::GetPosition(float segment) const {
    return glm::mix(from->Position(), to->Position(), shareOf(segment));
}

glm::vec3 Path::GetHeight(float segment) const { return {0, curve(shareOf(segment)) * height, 0}; }

engine::Colour Path::GetColor(float segment) const {
    return {glm::vec3(color), std::clamp(curve(shareOf(segment)), 0.f, 1.f)};
}

void Path::OnCreated() {
    const glm::vec3 across = glm::cross(to->Position() - from->Position(), glm::vec3(0, 1, 0));
    const glm::vec3 toRight = across / std::max(glm::length(across), 1e-6f) * width;
    MeshData mesh;
    for (int row = 0; row <= std::max(segments, 0); ++row) {
        const glm::vec3 middle = GetPosition(row) + GetHeight(row);
        const int left = mesh.AddVertex(middle - toRight, GetColor(row), {0, 0});
        const int right = mesh.AddVertex(middle + toRight, GetColor(row), {0, 0});
        if (row == 0) continue;
        mesh.AddTriangle(left - 2, left, right);
        mesh.AddTriangle(left - 2, right, right - 2);
    }
    meshFilter->Mesh = mesh.ToMesh();
}

void PathDecoration::Init(const PathDecorator& decorator, float progress) {
    parent = &decorator;
    pathProgress = progress;
}

void PathDecoration::OnFrame(float seconds) {
    if (!parent) return;
    if (pathProgress >= limitProgress.y) pathProgress = limitProgress.x;
    pathProgress += seconds * progressSpeed;
    Owner().MoveTo(parent->GetPosition(pathProgress));
    engine::LookTowards(Owner(), parent->GetDirection(pathProgress));
}

glm::vec3 PathDecorator::GetDirection(float progress) const {
    const float segment = path->Segments() * progress;
    return pointAt(segment + 0.5f) - pointAt(segment - 0.5f);
}

void PathDecorator::OnStart() {
    if (density <= 0) throw std::range_error(Owner().Name + " needs a density above 0");
    const float segments = path->Segments();
    for (float segment = (1 - density) * segments / 2; segment < segments; segment += 1 / density)
        decoration.Create(Owner()).Init(*this, segment / segments);
}

}

engine::TriangleMesh MeshGenerator::GenerateTerrainMesh(int meshWidth, int meshHeight) {
    engine::TriangleMesh grid;
    for (int y = 0; y < meshHeight; ++y) {
        for (int x = 0; x < meshWidth; ++x) {
            grid.Vertices.emplace_back(x - (meshWidth - 1) / 2.f, 0, (meshHeight - 1) / 2.f - y);
            grid.UVs.emplace_back(float(x) / meshWidth, float(y) / meshHeight);
            if (x == meshWidth - 1 || y == meshHeight - 1) continue;
            const int here = y * meshWidth + x, below = here + meshWidth;
            grid.Triangles.insert(grid.Triangles.end(), {here, here + 1, below + 1, below + 1, below, here});
        }
    }
    return grid;
}
