#pragma once
#include <functional>
#include <glm/vec2.hpp>

#include "model.hpp"

namespace engine {

// A model at its place in the world.
struct Prop {
    const Model* Shape = nullptr;
    int Look = 0;
    glm::mat4 Place{1};
    glm::vec3 Tint{1};
    std::string Clip = {};  // empty: it never moves
    float ClipStart = 0;    // when the clip began, in seconds of the stage
    float Opacity = 1;
    float Hover = 0;        // metres between it and the ground on which its shadow falls
    bool Moves = false;     // true while a thing that usually stands still is moved, grows or is shaken
    bool IsLively = false;  // is drawn in every frame, as it changes often

    // Whether it is drawn whole in every frame.
    bool IsFigure() const { return Moves || IsLively || Opacity < 1 || Shape->Looks[Look].IsFigure; }
    bool LiesOnGround() const;  // flat and without a shadow, so it is painted into the ground
};

// The shape and the colours of the land.
struct Land {
    struct Line {
        std::vector<glm::vec2> Points;
        float Width;

        bool operator==(const Line&) const = default;
    };
    struct Plot {
        glm::vec2 Centre, HalfSize;
        float Turn;    // radians
        float Corner;  // radius of the rounded corners

        float DistanceTo(glm::vec2 place) const;
        Area Around() const;
        bool operator==(const Plot&) const = default;
    };
    glm::vec2 Min{-40}, Max{40};
    std::vector<Line> Roads, Rivers;
    std::vector<Plot> Plots;
    float WaterLevel = -0.45f;
    // The following three are called on several threads.
    std::function<float(glm::vec2)> Shore = {};  // distance to the sea, negative in the sea; may be empty
    std::function<float(glm::vec2)> Hill = {};   // height of the dry land
    std::function<glm::vec3(glm::vec2)> Grass = {};
    struct Paint {
        glm::vec3 RoadTint{1};  // a factor for the colour of sand
        float Mottling = 1;     // 0 to 1: how much dry patches, cool patches and lawns differ from the grass
        // Linear colours; above 1 they glow.
        glm::vec3 ShallowWater{0.17f, 0.62f, 0.6f}, DeepWater{0.03f, 0.27f, 0.44f};

        bool operator==(const Paint&) const = default;
    };
    Paint Colours = {};

    // Distances in metres, negative inside.
    float ToRoad(glm::vec2 place) const;
    float ToWater(glm::vec2 place) const;
    float ToPlot(glm::vec2 place) const;
    float Height(glm::vec2 place) const;
    glm::vec3 Normal(glm::vec2 place) const;
    // A copy without the roads, rivers and plots that have no effect there, which is faster to ask.
    Land Near(const Area& area) const;
};

struct Smoke {
    glm::vec3 From;
    float Size;
};

// A corner of an unlit triangle that is blended over the world.
struct RibbonVertex {
    glm::vec3 Place;
    float Across;  // -1 and 1 at the two edges of a line, which are smoothed; 0 for hard edges
    glm::vec4 Colour;
};

// From where the world is seen, and how much of it is seen.
struct Viewpoint {
    glm::vec3 Eye{0, 20, 20}, LookAt{0};
    float FieldOfView = 40;  // degrees from the lower edge to the upper one
    float Height = 0;        // metres between these edges for a view without perspective
    float Near = 1, Far = 300;

    glm::mat4 ToPicture(float widthToHeight) const;  // -1 to 1 from edge to edge
};

// Everything in the world that the camera can show in this frame.
struct Stage : Viewpoint {
    Land Ground;
    std::vector<Prop> Props;  // in any order; when a standing thing changes, the patches that it touches are made anew
    std::vector<Prop> Effects;  // clouds, blows, particles: may change in every frame
    std::vector<Smoke> Chimneys;
    std::vector<glm::vec4> Rings;       // around selected things: place and radius
    std::vector<RibbonVertex> Ribbons;  // three for each triangle; may change in every frame

    glm::vec3 ToSun{-0.5702f, 0.6806f, 0.4598f};
    glm::vec3 SunTint{1}, SkyTint{1};  // factors for the light of a late afternoon
    float SharpShadows = 55;           // metres from the origin at which shadows have a third of their sharpness left
    glm::vec3 FogColour{0.55f, 0.82f, 0.92f};
    float FogStart = 1.18f, FogLength = 1.41f;  // in multiples of the distance from the eye to LookAt
    float CloudShadow = 0;
    glm::vec3 WaterTint{1};
    float Seconds = 0;
};

}
