#include "modelling.hpp"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <stdexcept>
#include <unordered_map>

#include "bounds.hpp"
#include "engine/core/placement.hpp"
#include "shapes.hpp"

namespace engine {

using glm::mat3, glm::mat4, glm::vec2, glm::vec3, glm::vec4;

namespace {

// A polygon in the model's coordinates, with its colours.
struct Facet {
    std::vector<vec3> Corners, Colours;
    vec3 Normal;  // as long as twice the area
    Surface Kind;
};

class Modeller {
public:
    explicit Modeller(const ModelTexts& texts) : _texts(texts) {}

    Triangles Make(const std::vector<ShapeText>& shapes, int stage) {
        _triangles.clear();
        for (const ShapeText& shape : shapes) add(shape, mat4(1), stage, _texts.Palette.at("wood"));
        return std::move(_triangles);
    }

private:
    void add(const ShapeText& shape, const mat4& place, int stage, const Paint& inherited);
    void addModel(const ModelText& model, const mat4& place, int stage, const Paint& paint);
    Polygons polygonsOf(const ShapeText& shape);
    void addPolygons(const Polygons& polygons, const ShapeText& shape, const mat4& place, const Paint& paint);
    std::vector<Facet> facetsOf(const Polygons& polygons, const ShapeText& shape, const mat4& place,
                                const Paint& paint);

    const ModelTexts& _texts;
    ShapeRandom _random{7};
    Triangles _triangles;
};

}

static mat4 mirrored(char axis) {
    return glm::scale(mat4(1), vec3(axis == 'x' ? -1 : 1, axis == 'y' ? -1 : 1, axis == 'z' ? -1 : 1));
}

static mat4 placeOf(const vec3& at, const vec3& turn) { return Placement{at, turn}.ToParent(); }

// The places of the shape, with all its repetitions and mirror images.
static std::vector<mat4> placesOf(const ShapeText& shape) {
    const mat4 at = placeOf(shape.at, vec3(0)), turn = placeOf(vec3(0), shape.rot);
    std::vector<mat4> places;
    if (const auto& ring = shape.ring)
        for (int i = 0; i < ring->Count; ++i) {
            const vec3 axis = ring->IsUpright ? vec3(0, 0, 1) : vec3(0, 1, 0);
            const vec3 outwards = ring->IsUpright ? vec3(0, 1, 0) : vec3(0, 0, 1);
            const mat4 around = glm::rotate(mat4(1), AngleOf(i, ring->Count), axis);
            places.push_back(at * glm::translate(around, outwards * ring->Radius) * turn);
        }
    else
        for (int i = 0; i < (shape.rep ? shape.rep->Count : 1); ++i)
            places.push_back(at * glm::translate(mat4(1), (shape.rep ? shape.rep->Step : vec3(0)) * float(i)) * turn);
    for (char axis : shape.mir) {
        const std::vector<mat4> originals = places;
        for (const mat4& place : originals) places.push_back(mirrored(axis) * place);
    }
    for (char axis : shape.flip)
        for (mat4& place : places) place = mirrored(axis) * place;
    return places;
}

static Shingles shinglesOf(const ShapeText& shape) {
    const bool isSpire = shape.spire.has_value();
    return {shape.rows,
            shape.over.value_or(isSpire ? 0.25f : 0.26f),
            shape.curve.value_or(isSpire ? 0.1f : 0.09f),
            shape.tile.value_or(isSpire ? 0.4f : 0.42f),
            shape.lift,
            1 + int(shape.mix.size())};
}

void Modeller::add(const ShapeText& shape, const mat4& place, int stage, const Paint& inherited) {
    constexpr std::size_t MaxTriangles = 200'000;
    if (!shape.lv.Has(stage)) return;
    const Paint paint = shape.c.value_or(inherited);
    for (const mat4& copy : placesOf(shape)) {
        if (_triangles.size() > MaxTriangles) throw std::range_error("it has too many shapes, at " + shape.Place);
        const mat4 to = place * copy * glm::scale(mat4(1), vec3(shape.s));
        for (const ShapeText& inner : shape.all) add(inner, to, stage, paint);
        if (!shape.use.empty()) addModel(_texts.Models.at(shape.use), to, shape.look, paint);
        else if (shape.all.empty()) addPolygons(polygonsOf(shape), shape, to, paint);
        if (shape.roof && shape.fill)
            addPolygons(Gables(*shape.roof, shinglesOf(shape), shape.thick), ShapeText(), to, *shape.fill);
    }
}

// Adds another model to this one. The parts of the other model become fixed.
void Modeller::addModel(const ModelText& model, const mat4& place, int stage, const Paint& paint) {
    for (const ShapeText& shape : model.shapes) add(shape, place, stage, paint);
    for (const auto& [name, part] : model.parts)
        if (part.lv.Has(stage))
            for (const ShapeText& shape : part.shapes) add(shape, place * placeOf(part.at, part.rot), stage, paint);
}

static Polygons cylinder(const ShapeText& shape) {
    const float foot = shape.cyl.front(), top = shape.cyl[shape.cyl.size() - 2], height = shape.cyl.back();
    const float widest = std::max(foot, top), size = widest * shape.s;
    const float bevel = std::min(shape.bev.value_or(size < 0.15f ? 0 : 0.03f), std::min(height, widest) * 0.3f);
    std::vector<vec2> profile{{foot, 0}, {top, height}};
    if (bevel > 0 && top > bevel * 1.5f) {
        profile.back().y -= bevel;
        profile.emplace_back(top - bevel, height);
    }
    return Lathe(profile, shape.n.value_or(size < 0.1f ? 5 : size < 0.25f ? 7 : 10));
}

static float largest(const vec3& v) { return std::max({v.x, v.y, v.z}); }
static float min(const vec3& v) { return std::min({v.x, v.y, v.z}); }

Polygons Modeller::polygonsOf(const ShapeText& shape) {
    if (const auto& size = shape.box) {
        const float thin = min(*size);
        return Box(*size, shape.bev.value_or(thin < 0.13f ? 0 : std::min(0.05f, thin * 0.18f)));
    }
    if (const auto& radii = shape.ball)
        return Ball(*radii, shape.n.value_or(largest(*radii) * shape.s < 0.2f ? 1 : 2), shape.rough,
                    _random.Next() * 9);
    if (const auto& gear = shape.gear)
        return Gear(gear->x, gear->y, shape.n.value_or(9), shape.bev.value_or(gear->x < 0.5f ? 0 : gear->y * 0.15f));
    if (!shape.cyl.empty()) return cylinder(shape);
    if (!shape.lathe.empty()) return Lathe(shape.lathe, shape.n.value_or(10), shape.trim.has_value());
    if (!shape.ext.empty()) return Extrusion(shape.ext, shape.d, shape.bev.value_or(0.02f));
    if (!shape.tube.empty()) {
        const vec2 radii = shape.r.value_or(vec2(0.05f));
        return Tube(shape.tube, radii.x, radii.y, shape.n.value_or(6));
    }
    if (shape.frame) return HalfTimbering(*shape.frame, shape.n.value_or(3), shape.r.value_or(vec2(0.13f)).x);
    if (shape.roof) return Roof(*shape.roof, shinglesOf(shape), shape.thick, _random);
    return Spire(shape.spire->x, shape.spire->y, shape.n.value_or(8), shinglesOf(shape), _random);
}

std::vector<Facet> Modeller::facetsOf(const Polygons& polygons, const ShapeText& shape, const mat4& place,
                                      const Paint& paint) {
    std::vector<Paint> shingles{paint};
    shingles.insert(shingles.end(), shape.mix.begin(), shape.mix.end());
    const Paint trim = shape.trim.value_or(_texts.Palette.at("timber"));
    const vec3 topColour = shape.top.value_or(paint).Colour;
    const vec3 narrow(shape.tap.x, 1, shape.tap.y);
    const float brightness = 1 + _random.Between(-1, 1) * shape.vary;
    const float rough = shape.ball ? 0 : shape.rough;  // a ball has dents already
    const float seed = rough ? _random.Next() * 9 : 0;
    const bool isMirrored = glm::determinant(mat3(place)) < 0;
    Bounds bounds;
    for (const Polygon& polygon : polygons)
        for (const vec3& corner : polygon.Corners) bounds.Add(corner);

    const auto bent = [&](const vec3& corner) {
        const float up = corner.y / std::max(bounds.Max.y, 1e-4f);
        const vec3 p = corner * glm::mix(vec3(1), narrow, up) + shape.lean * up * up;
        if (!rough) return p;
        return p * (1 + rough * (Scattered(p + seed) * 2 - 1)) +
               vec3(0, p.y * rough * (Scattered(p + seed + 3.f) - 0.5f), 0);
    };
    std::vector<Facet> facets;
    for (const Polygon& polygon : polygons) {
        const Paint& own = polygon.IsTrim ? trim : shingles[polygon.Shingle];
        const bool isShaded = !polygon.IsTrim && polygon.Shingle == 0;
        Facet& facet = facets.emplace_back();
        facet.Kind = own.Kind;
        for (const vec3& corner : polygon.Corners) {
            const float up = (corner.y - bounds.Min.y) / std::max(bounds.Size().y, 1e-4f);
            const vec3 colour = isShaded ? glm::mix(paint.Colour, topColour, up) : own.Colour;
            facet.Colours.push_back(glm::clamp(colour * polygon.Shade * brightness, 0.f, 1.f));
            facet.Corners.push_back(place * vec4(bent(corner), 1));
        }
        if (isMirrored) {
            std::ranges::reverse(facet.Corners);
            std::ranges::reverse(facet.Colours);
        }
        facet.Normal = NormalOf(facet.Corners);
    }
    return facets;
}

namespace {

// Makes edges look round where the facets that meet in a point have nearly the same direction.
class Smoothing {
public:
    Smoothing(const std::vector<Facet>& facets, float degrees) : _likeness(std::cos(glm::radians(degrees))) {
        for (const Facet& facet : facets)
            for (const vec3& corner : facet.Corners) _meeting[keyOf(corner)].push_back(&facet);
    }

    vec3 NormalAt(const vec3& corner, const Facet& facet) const {
        const vec3 own = glm::normalize(facet.Normal);
        vec3 sum(0);
        for (const Facet* other : _meeting.at(keyOf(corner)))
            if (glm::dot(other->Normal, own) > _likeness * glm::length(other->Normal)) sum += other->Normal;
        return glm::normalize(glm::length(sum) > 1e-9f ? sum : facet.Normal);
    }

private:
    static std::uint64_t keyOf(const vec3& place) {  // points that are 2 mm apart have different keys
        const glm::u64vec3 steps(glm::round(place * 500.f) + 6e4f);
        return steps.x << 34 | steps.y << 17 | steps.z;
    }

    float _likeness;
    std::unordered_map<std::uint64_t, std::vector<const Facet*>> _meeting;
};

}

// Splits large triangles, because the light is stored only in their corners.
static void addSplit(Triangles& triangles, const Triangle& triangle, int depth = 0) {
    const vec3* const corners = triangle.Corners;
    int from = 0;
    float longest = 0;
    for (int i = 0; i < 3; ++i) {
        const float length = glm::distance(corners[i], corners[(i + 1) % 3]);
        if (length <= longest + 1e-4f) continue;
        longest = length;
        from = i;
    }
    const float area = glm::length(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    const bool isThin = area / std::max(longest, 1e-5f) < 0.2f;
    if (longest < (isThin ? 2.2f : 1.1f) || depth > 8) return triangles.push_back(triangle);

    const int to = (from + 1) % 3;
    Triangle first = triangle, second = triangle;
    first.Corners[to] = second.Corners[from] = (corners[from] + corners[to]) * 0.5f;
    first.Normals[to] = second.Normals[from] = glm::normalize(triangle.Normals[from] + triangle.Normals[to]);
    first.Colours[to] = second.Colours[from] = (triangle.Colours[from] + triangle.Colours[to]) * 0.5f;
    addSplit(triangles, first, depth + 1);
    addSplit(triangles, second, depth + 1);
}

void Modeller::addPolygons(const Polygons& polygons, const ShapeText& shape, const mat4& place, const Paint& paint) {
    const std::vector<Facet> facets = facetsOf(polygons, shape, place, paint);
    const Smoothing smoothing(facets, shape.flat > 0 ? 1 : paint.Kind == Surface::Leaf ? 85 : 50);
    for (const Facet& facet : facets) {
        if (glm::length(facet.Normal) < 1e-9f) continue;
        std::vector<vec3> normals;
        for (const vec3& corner : facet.Corners) normals.push_back(smoothing.NormalAt(corner, facet));
        const auto& [corners, colours, normal, kind] = facet;
        for (std::size_t i = 1; i + 1 < corners.size(); ++i)
            addSplit(_triangles, {{corners[0], corners[i], corners[i + 1]},
                                  {normals[0], normals[i], normals[i + 1]},
                                  {colours[0], colours[i], colours[i + 1]},
                                  kind});
    }
}

ModelShape ShapeOf(const ModelText& model, int stage, const ModelTexts& texts) {
    Modeller modeller(texts);
    ModelShape shape{modeller.Make(model.shapes, stage), {}};
    for (const auto& [name, part] : model.parts)
        if (part.lv.Has(stage)) shape.Parts[name] = modeller.Make(part.shapes, stage);
    return shape;
}

}
