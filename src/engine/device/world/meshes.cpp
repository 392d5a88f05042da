#include "meshes.hpp"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

using glm::mat4, glm::vec3, glm::vec4;

static constexpr std::size_t ManyIndices = 60'000;

Mesh::Mesh(const std::vector<MeshVertex>& vertices, const std::vector<std::uint32_t>& indices) {
    Bind();
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(MeshVertex), vertices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(GLuint), indices.data(), GL_STATIC_DRAW);
    const auto describe = [](int input, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(input);
        glVertexAttribPointer(input, 4, type, type == GL_UNSIGNED_BYTE, sizeof(MeshVertex),
                              reinterpret_cast<void*>(offset));
    };
    describe(0, GL_SHORT, offsetof(MeshVertex, Place));
    describe(1, GL_BYTE, offsetof(MeshVertex, Normal));
    describe(2, GL_UNSIGNED_BYTE, offsetof(MeshVertex, Colour));
}

void Mesh::Bind() const { glBindVertexArray(_layout); }

void Mesh::BindAt(const vec3& origin) const {
    Bind();
    glVertexAttrib4f(FirstOfCopy, PatchMesh::Unit, 0, 0, origin.x);
    glVertexAttrib4f(FirstOfCopy + 1, 0, PatchMesh::Unit, 0, origin.y);
    glVertexAttrib4f(FirstOfCopy + 2, 0, 0, PatchMesh::Unit, origin.z);
    glVertexAttrib4f(FirstOfCopy + 3, 1, 1, 1, 1);
}

static vec4 linear(const vec3& tint, float opacity) { return {glm::pow(tint, vec3(2.2f)), opacity}; }

void Batch::Add(const Prop& prop, const mat4& place, float seconds, Parts parts) {
    const ModelLook& look = prop.Shape->Looks[prop.Look];
    const std::vector<mat4> pose = Pose(look, prop.Clip, seconds - prop.ClipStart);
    const vec4 tint = linear(prop.Tint, prop.Opacity);
    for (std::size_t i = parts == Parts::WithoutBody; i < pose.size(); ++i) add(look.Parts[i], place * pose[i], tint);
}

void Batch::Add(const Standing& thing) {
    const std::vector<mat4> places = thing.StillParts();
    for (std::size_t i = 0; i < places.size(); ++i) add(thing.Look->Parts[i], places[i], linear(thing.Tint, 1));
}

void Batch::add(const ModelPart& part, const mat4& place, const vec4& tint) {
    if (part.Indices.empty()) return;
    const auto [number, isNew] = _numbers.try_emplace(&part, _parts.size());
    if (isNew) _parts.push_back({&part});
    const mat4 rows = glm::transpose(glm::scale(place, vec3(MeshVertex::Unit)));
    _parts[number->second].All.push_back({{rows[0], rows[1], rows[2]}, tint});
}

void ModelMeshes::Draw(Program program, const Batch& batch) {
    if (batch.ByPart().empty()) return;
    std::vector<Batch::Copy> all;
    for (const auto& [part, copies] : batch.ByPart()) {
        _meshes.try_emplace(part, part->Vertices, part->Indices);
        all.insert(all.end(), copies.begin(), copies.end());
    }
    glBindBuffer(GL_ARRAY_BUFFER, _copies);
    glBufferData(GL_ARRAY_BUFFER, all.size() * sizeof(Batch::Copy), all.data(), GL_STREAM_DRAW);
    _pipeline.Use(program);
    std::size_t offset = 0;
    for (const auto& [part, copies] : batch.ByPart()) {
        _meshes.at(part).Bind();
        for (int i = 0; i < 4; ++i) {
            glEnableVertexAttribArray(FirstOfCopy + i);
            glVertexAttribDivisor(FirstOfCopy + i, 1);
            glVertexAttribPointer(FirstOfCopy + i, 4, GL_FLOAT, false, sizeof(Batch::Copy),
                                  reinterpret_cast<void*>(offset + i * sizeof(vec4)));
        }
        _pipeline.Draw(0, part->Indices.size(), copies.size());
        // Drawn at once, because the driver keeps the memory of a long queue, as the shadows of whole woods would make.
        if (program == Program::Shadow && part->Indices.size() * copies.size() > ManyIndices) glFinish();
        offset += copies.size() * sizeof(Batch::Copy);
    }
}

mat4 LaidFlat(const vec3& toSun, float height) {
    mat4 flat(1);
    flat[1] = vec4(-toSun.x / toSun.y, 0, -toSun.z / toSun.y, 0);
    flat[3] = vec4(toSun / toSun.y * height, 1);
    return flat;
}

}
