#include "flat_shadows.hpp"

#include <epoxy/gl.h>

#include <algorithm>
#include <map>
#include <numeric>

namespace engine {

using glm::vec3, glm::vec4;

// The corners that reach furthest in each of 26 directions.
static std::vector<vec4> outermost(const std::vector<vec3>& corners) {
    std::vector<vec4> found;
    for (int i = 0; i < 27; ++i) {
        const vec3 way(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1);
        const vec3 corner = *std::ranges::max_element(corners, {}, [&](const vec3& c) { return glm::dot(c, way); });
        if (i != 13 && std::ranges::find(found, vec4(corner, 1)) == found.end()) found.emplace_back(corner, 1);
    }
    return found;
}

// Parts as small as a limb are one piece. In larger parts, shapes that do not share a corner are separate pieces.
std::vector<FlatShadows::Corners> FlatShadows::piecesOf(const ModelPart& part) {
    constexpr float Small = 2 / MeshVertex::Unit;  // two metres
    std::vector<vec3> corners;
    std::map<std::array<int, 3>, std::uint32_t> known;
    std::vector<std::uint32_t> indices;
    for (const std::uint32_t index : part.Indices) {
        const auto& place = part.Vertices[index].Place;
        const auto [corner, isNew] = known.try_emplace({place[0], place[1], place[2]}, corners.size());
        if (isNew) corners.emplace_back(place[0], place[1], place[2]);
        indices.push_back(corner->second);
    }
    std::vector<std::uint32_t> joined(corners.size());
    std::iota(joined.begin(), joined.end(), 0);
    const auto first = [&](std::uint32_t corner) {
        while (joined[corner] != corner) corner = joined[corner] = joined[joined[corner]];
        return corner;
    };
    Bounds box;
    for (const vec3& corner : corners) box.Add(corner);
    const bool isSmall = std::max({box.Size().x, box.Size().y, box.Size().z}) < Small;
    for (std::size_t i = 1; i < indices.size(); ++i)
        if (isSmall || i % 3 != 0) joined[first(indices[i])] = first(indices[i - 1]);

    std::map<std::uint32_t, std::vector<vec3>> pieces;
    for (std::uint32_t corner = 0; corner < corners.size(); ++corner) pieces[first(corner)].push_back(corners[corner]);
    std::vector<Corners> outlines;
    for (const auto& [_, piece] : pieces) outlines.push_back(outermost(piece));
    return outlines;
}

// Reduces the corners to their convex outline, counter-clockwise as seen from above.
static void keepOutline(std::vector<vec4>& corners) {
    std::ranges::sort(corners, {}, [](const vec4& corner) { return std::pair(corner.x, corner.z); });
    std::vector<vec4> outline;
    const auto go = [&](const auto& way) {
        const std::size_t start = outline.size();
        for (const vec4& corner : way) {
            const auto turnsBack = [&] {
                const vec4 last = outline.back(), before = outline[outline.size() - 2];
                return (last.x - before.x) * (corner.z - last.z) >= (last.z - before.z) * (corner.x - last.x);
            };
            while (outline.size() >= start + 2 && turnsBack()) outline.pop_back();
            outline.push_back(corner);
        }
        outline.pop_back();  // the other half of the outline begins with this corner
    };
    go(corners);
    std::ranges::reverse(corners);
    go(corners);
    corners = std::move(outline);
}

void FlatShadows::Draw(const Batch& batch, Pipeline& pipeline) {
    std::vector<vec4> corners, piece;
    std::vector<std::uint32_t> indices;
    for (const auto& [part, copies] : batch.ByPart()) {
        if (!_pieces.contains(part)) _pieces.emplace(part, piecesOf(*part));
        for (const Batch::Copy& copy : copies)
            for (const Corners& own : _pieces.at(part)) {
                piece.clear();
                for (const vec4& corner : own) piece.push_back(copy.Placed(corner));
                keepOutline(piece);
                const std::uint32_t first = corners.size();
                for (std::uint32_t i = 2; i < piece.size(); ++i)
                    indices.insert(indices.end(), {first, first + i - 1, first + i});
                corners.insert(corners.end(), piece.begin(), piece.end());
            }
    }
    if (indices.empty()) return;
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(vec4), corners.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(GLuint), indices.data(), GL_STREAM_DRAW);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, 0, nullptr);
    for (const int axis : {0, 1, 2}) glVertexAttrib4f(FirstOfCopy + axis, axis == 0, axis == 1, axis == 2, 0);
    pipeline.Use(Program::FigureShadow);
    pipeline.Draw(0, indices.size());
}

}
