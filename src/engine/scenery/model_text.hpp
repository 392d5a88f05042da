#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "model.hpp"

namespace engine {

// The description of a model, as its text has it; design/models/README.md explains the words.

struct Paint {
    glm::vec3 Colour{1};
    Surface Kind = Surface::Plain;
};

struct GrowthStages {
    int First = 1, Last = 99;
    bool Has(int stage) const { return stage >= First && stage <= Last; }
};

struct Row {
    int Count;
    glm::vec3 Step;
};

struct Ring {
    int Count;
    float Radius;
    bool IsUpright;  // true: around the z axis
};

struct ShapeText {
    std::string Place;  // file and path, for messages

    // The kind of the shape. Exactly one of these is given.
    std::optional<glm::vec3> box, ball, frame, roof;
    std::optional<glm::vec2> gear, spire;
    std::vector<float> cyl;
    std::vector<glm::vec2> lathe, ext;
    std::vector<glm::vec3> tube;
    std::string use;
    std::vector<ShapeText> all;

    GrowthStages lv;
    glm::vec3 at{0}, rot{0}, lean{0};
    float s = 1, flat = 0, rough = 0, vary = 0.035f;
    glm::vec2 tap{1};
    std::optional<Paint> c, top, trim, fill;
    std::vector<Paint> mix;
    std::optional<Row> rep;
    std::optional<Ring> ring;
    std::string mir, flip;

    std::optional<int> n;
    std::optional<float> bev, over, tile, curve;
    std::optional<glm::vec2> r;
    float d = 0.1f, lift = 0.07f, thick = 0.12f;
    int rows = 5, look = 1;
};

struct PartText {
    glm::vec3 at{0}, rot{0};
    std::string in = "body";
    GrowthStages lv;
    std::vector<ShapeText> shapes;
};

struct ClipText {
    float len = 1, hit = -1;
    glm::vec3 from{0};
    int once = 0;
    struct Track {
        std::string Part;
        int Channel;
        std::vector<float> Keys;
    };
    std::vector<Track> Tracks;
};

struct SmokeText {
    glm::vec3 at{0};
    float s = 1;
    GrowthStages lv;
};

struct BurstText {
    std::string Place;
    std::string use;
    std::optional<Paint> c;
    int n = 1, pull = 0;
    glm::vec3 at{0};
    float t = 0, gap = 0, life = 0.5f, out = 0, up = 0, fwd = 0, fall = 0, drag = 0, spin = 0, a = 0;
    glm::vec2 s{1};
};

struct ModelText {
    int looks = 1, cast = 1;
    std::optional<Paint> tint;
    std::vector<ShapeText> shapes;
    std::map<std::string, PartText> parts;
    std::map<std::string, ClipText> clips;
    std::vector<SmokeText> smoke;
    std::vector<BurstText> burst;
};

struct ModelTexts {
    std::map<std::string, Paint> Palette;
    std::map<std::string, ModelText> Models;
};

// Reads the contents of files, each named after its model; the one named "palette" has the colours. Throws one error
// that lists all mistakes.
ModelTexts ReadModelTexts(const std::map<std::string, std::string>& files, const std::string& folder);

}
