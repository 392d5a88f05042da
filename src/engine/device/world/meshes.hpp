#pragma once
#include <unordered_map>

#include "engine/drawing/standing.hpp"
#include "pipeline.hpp"

namespace engine {

constexpr int FirstOfCopy = 3;  // the vertex shaders' inputs from this one on, four in all, differ between copies

// Triangles on the graphics card.
class Mesh {
public:
    Mesh() = default;
    Mesh(const std::vector<MeshVertex>& vertices, const std::vector<std::uint32_t>& indices);

    void Bind() const;
    void BindAt(const glm::vec3& origin) const;  // binds a mesh that was made of a PatchMesh

private:
    GlVertexArray _layout;
    GlBuffer _vertices, _indices;
};

// Models to be drawn together: all copies of a part take one call.
class Batch {
public:
    struct Copy {
        glm::vec4 Rows[3];
        glm::vec4 Tint;  // linear colour, and the opacity

        glm::vec4 Placed(const glm::vec4& corner) const {  // calculated as in the shaders
            return {glm::dot(Rows[0], corner), glm::dot(Rows[1], corner), glm::dot(Rows[2], corner), 1};
        }
    };
    struct Copies {
        const ModelPart* Part;
        std::vector<Copy> All = {};
    };
    enum class Parts { All, WithoutBody };

    void Add(const Prop& prop, const glm::mat4& place, float seconds, Parts parts = Parts::All);
    void Add(const Standing& thing);
    const std::vector<Copies>& ByPart() const { return _parts; }

private:
    void add(const ModelPart& part, const glm::mat4& place, const glm::vec4& tint);

    std::vector<Copies> _parts;  // in the order of their coming
    std::unordered_map<const ModelPart*, std::size_t> _numbers;
};

// Draws batches. A part of a model goes to the graphics card when it is first drawn.
class ModelMeshes {
public:
    explicit ModelMeshes(Pipeline& pipeline) : _pipeline(pipeline) {}
    void Draw(Program program, const Batch& batch);

private:
    Pipeline& _pipeline;
    std::unordered_map<const ModelPart*, Mesh> _meshes;
    GlBuffer _copies;
};

// Moves everything along the sunbeams down to this height, which gives its shadow.
glm::mat4 LaidFlat(const glm::vec3& toSun, float height);

}
