#include "standing.hpp"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

namespace engine {

using glm::mat3, glm::mat4, glm::vec2, glm::vec3, glm::vec4;

Standing::Standing(const Prop& prop)
    : Shape(prop.Shape),
      Look(&prop.Shape->Looks[prop.Look]),
      Place(prop.Place),
      Tint(prop.Tint),
      HasMovingParts(!prop.Clip.empty() && Look->Parts.size() > 1),
      LiesOnGround(prop.LiesOnGround()) {}

std::vector<mat4> Standing::StillParts() const {
    std::vector<mat4> places = Pose(*Look, "", 0);
    if (HasMovingParts) places.resize(1);
    for (mat4& place : places) place = Place * place;
    return places;
}

Area ShadeOf(const Bounds& box, const vec3& toSun) {
    const Area beneath{FromAbove(box.Min), FromAbove(box.Max)};
    const vec2 cast = -FromAbove(toSun) / toSun.y * box.Max.y;
    return {beneath.Min + glm::min(cast, 0.f), beneath.Max + glm::max(cast, 0.f)};
}

Area Standing::Shade(const vec3& toSun) const {
    const Bounds box = Look->Extent.Moved(Place);
    const float darkened = std::min(box.Size().y, 2.5f);  // metres around its foot that get less light from the sky
    return ShadeOf(box, toSun).Grown(darkened + 0.3f);
}

Facing Facing::Of(const Viewpoint& view, float widthToHeight) {
    constexpr int Step = 4;  // degrees; coarse, so that a window that is dragged wider seldom needs new meshes
    const vec3 toEye = view.Eye - view.LookAt;
    const float aside = view.Height > 0 ? 0 : std::tan(glm::radians(view.FieldOfView / 2)) * widthToHeight;
    return {int(std::round(glm::degrees(std::atan2(toEye.x, toEye.z)))),
            int(std::ceil(glm::degrees(std::atan(aside)) / Step)) * Step};
}

bool Facing::Serves(Facing other) const { return std::abs(other.Turn - Turn) <= 2 && other.Spread <= Spread; }

std::uint16_t Facing::SidesOf(const mat4& place) const {
    constexpr int Sides = 16;
    const float turn = glm::radians(float(Turn));
    const vec3 toEye = glm::inverse(mat3(place)) * vec3(std::sin(turn), 0, std::cos(turn));
    if (!std::isfinite(toEye.x + toEye.z)) return 0;  // the thing is scaled to nothing
    const float middle = glm::degrees(std::atan2(toEye.x, toEye.z));
    const auto sideAt = [](float degrees) { return int(std::round(degrees * Sides / 360)) + Sides; };
    std::uint16_t sides = 0;
    for (int side = sideAt(middle - Spread); side <= sideAt(middle + Spread); ++side) sides |= 1 << side % Sides;
    return sides;
}

void PatchMesh::Put(MeshVertex& vertex, const vec3& offset, const vec3& normal) {
    const vec3 units = glm::clamp(glm::round(offset / Unit), float(INT16_MIN), float(INT16_MAX));
    for (int i = 0; i < 3; ++i) {
        vertex.Place[i] = units[i];
        vertex.Normal[i] = normal[i] * 127;
    }
}

static void tint(MeshVertex& vertex, const vec3& colour) {
    if (Surface(vertex.Normal[3]) != Surface::Tint) return;
    for (int i = 0; i < 3; ++i) vertex.Colour[i] *= std::min(std::pow(colour[i], 1.1f), 1.f);
    vertex.Normal[3] = std::int8_t(Surface::Plain);
}

static void addPart(const ModelPart& part, const mat4& place, std::uint16_t sides, const vec3& origin,
                    MergedThing& thing, PatchMesh& mesh) {
    std::vector<int> merged(part.Vertices.size(), -1);
    for (std::size_t i = 0; i < part.Indices.size(); ++i) {
        if (!(part.SeenFrom[i / 3] & sides)) continue;
        int& index = merged[part.Indices[i]];
        if (index < 0) {
            index = mesh.Vertices.size();
            MeshVertex& vertex = mesh.Vertices.emplace_back(part.Vertices[part.Indices[i]]);
            const vec3 at = place * vec4(vertex.Metres(), 1);
            const vec3 normal = mat3(place) * vec3(vertex.Normal[0], vertex.Normal[1], vertex.Normal[2]);
            PatchMesh::Put(vertex, at - origin, glm::normalize(normal));
            tint(vertex, thing.What.Tint);
            thing.Box.Add(at);
        }
        mesh.Indices.push_back(index);
    }
}

std::vector<MergedThing> Merge(std::vector<Standing> things, Facing facing, const vec3& origin, PatchMesh& mesh) {
    std::ranges::stable_sort(things, {}, [](const Standing& thing) { return thing.Place[3].x; });
    std::vector<MergedThing> merged;
    for (const Standing& thing : things) {
        if (thing.LiesOnGround) continue;
        MergedThing stretch{thing, {}, std::uint32_t(mesh.Indices.size())};
        const std::vector<mat4> places = thing.StillParts();
        for (std::size_t i = 0; i < places.size(); ++i)
            addPart(thing.Look->Parts[i], places[i], facing.SidesOf(places[i]), origin, stretch, mesh);
        stretch.Count = mesh.Indices.size() - stretch.First;
        if (stretch.Count > 0) merged.push_back(stretch);
    }
    return merged;
}

}
