#pragma once
#include "standing.hpp"

namespace engine {

// The land of a stage, cut into patches that know what stands on them. It tells what has to be made anew from frame to
// frame, and what has to be drawn by itself because it moves.
class Patches {
public:
    struct Patch {
        Area Ground;
        std::vector<Standing> Things = {};
        Area Shade = {};  // where any of the things changes how the ground looks
    };
    struct Changes {
        std::vector<int> Patches;  // indices of those on which something has come, gone or changed
        std::vector<Area> Ground;  // where shadows or paint are different now
    };
    // A thing that bounces or rattles in its place. Meanwhile it keeps its shadow and its place in the patch.
    struct Shaken {
        const Prop* Now;
        Standing AtRest;
    };

    explicit Patches(const Stage& stage);  // has no things until the first call of Follow
    bool Fit(const Stage& stage) const;    // false when the land or the sun has changed; plots may change
    Changes Follow(const Stage& stage);

    const std::vector<Patch>& All() const { return _patches; }
    std::vector<const Standing*> Shading(const Area& area) const;

    // The next three methods return props of the stage that Follow was called with last.
    const std::vector<const Prop*>& Figures() const { return _figures; }
    const std::vector<const Prop*>& WithMovingParts() const { return _withMovingParts; }
    const std::vector<Shaken>& ShakenOnes() const { return _shaken; }

private:
    int patchOf(const Prop& prop) const;
    void sort(const std::vector<Prop>& props);
    bool keepStanding(const Prop& moving, const std::vector<Standing>& resizedBefore);
    void compare(int patch, Changes& changes);

    Land _land;
    std::vector<float> _samples;
    glm::vec3 _toSun;
    glm::ivec2 _count;
    std::vector<Patch> _patches;
    std::vector<std::vector<Standing>> _sorted;  // what stands on each patch now; Follow compares it with the patches
    std::vector<const Prop*> _figures, _withMovingParts;
    std::vector<Shaken> _shaken;
    std::vector<Standing> _resized;  // things that had another size than at rest in the last picture, as they were then
};

// Tells what a camera can see.
class Sight {
public:
    explicit Sight(const glm::mat4& toPicture);
    bool Sees(const Bounds& box) const;

private:
    glm::vec4 _edges[4];  // planes that face inwards
};

}
