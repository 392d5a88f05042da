#pragma once
#include <cstdint>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <map>
#include <string>
#include <vector>

#include "bounds.hpp"

namespace engine {

// Tint: has the colour that the thing is given.
enum class Surface : std::int8_t { Plain, Metal, Gloss, Glow, Leaf, Tint };

// In the layout that the graphics card reads. Colours are stored as pow(sRGB, 1.1); the shaders square them.
struct MeshVertex {
    static constexpr float Unit = 1 / 2048.f;  // metres

    std::int16_t Place[4];   // in units; the last one says how far it sways in the wind
    std::int8_t Normal[4];   // the last one is the Surface
    std::uint8_t Colour[4];  // the last one says how open to the sky it lies

    glm::vec3 Metres() const { return glm::vec3(Place[0], Place[1], Place[2]) * Unit; }
};

// A piece of a model that can move by itself. The first one is the model's body.
struct ModelPart {
    std::string Name;
    int Parent = -1;  // index of the part on which it hangs, which comes before it; -1 for the body
    glm::vec3 At{0};
    glm::vec3 Turn{0};  // degrees
    std::vector<MeshVertex> Vertices = {};
    std::vector<std::uint32_t> Indices = {};
    std::vector<std::uint16_t> SeenFrom = {};  // for each triangle: the sides, of 16, from which a camera sees it
};

struct ModelClip {
    struct Track {
        enum { TurnX, TurnY, TurnZ, X, Y, Z, Scale };
        int Part;
        int Channel;
        std::vector<float> Keys;
    };
    std::string Name;
    float Seconds = 1;
    float Hit = -1;          // second at which the blow falls or the shot leaves; -1 for none
    glm::vec3 HitFrom{0};    // the place from which that happens
    bool PlaysOnce = false;  // plays once, and then keeps its last pose
    std::vector<Track> Tracks = {};
};

// How a model looks at one stage of its growth.
struct ModelLook {
    std::vector<ModelPart> Parts;
    std::vector<ModelClip> Clips;
    glm::vec4 Foot{0};  // what it covers near the ground: least x and z, greatest x and z
    float Height = 0;
    Bounds Extent = {};     // the box around all its parts at rest
    bool IsFigure = false;  // walks, flies or never stands still; drawn anew in every frame

    const ModelClip* Clip(const std::string& name) const;
};

struct Model {
    struct Chimney {
        glm::vec3 At;
        float Size;
        int FirstLook, LastLook;
    };
    struct Burst {  // small models that an effect throws
        std::string Model;
        glm::vec3 Tint;
        int Count;
        bool IsDrawnIn;
        glm::vec3 At;
        float Start, Gap, Life, Out, Up, Forward, Fall, Drag, Spin, FirstSize, LastSize, Opacity;
    };
    std::string Name;
    std::vector<ModelLook> Looks;
    std::vector<Chimney> Chimneys;
    std::vector<Burst> Bursts;
    glm::vec3 Tint{1};
    bool CastsShadow = true;
};

// The place of each part at a moment of a clip, in the model's coordinates. Without a clip all parts are at rest.
std::vector<glm::mat4> Pose(const ModelLook& look, const std::string& clip, float seconds);

// All models of a folder of texts. They are built once and then read from a cache file.
class ModelLibrary {
public:
    // Throws one error that lists all mistakes in the texts.
    void Load(const std::string& folder, const std::string& cacheFile);
    const Model& Get(const std::string& name) const;
    const Model* Find(const std::string& name) const;
    glm::vec3 ColourOf(const std::string& name) const;  // the name of a colour of the palette, or "#RRGGBB"
    const std::map<std::string, Model>& All() const { return _models; }
    // Takes the models of another one. Those that they replace stay in memory, as they may still be shown.
    void TakeModels(ModelLibrary& newer);

private:
    std::map<std::string, Model> _models;
    std::vector<std::map<std::string, Model>> _replaced;
    std::map<std::string, glm::vec3> _palette;
};

}
