#pragma once
#include "figures.hpp"
#include "finish.hpp"
#include "standing_world.hpp"

namespace engine {

// Draws the world into the window, at a quality that suits the device.
class WorldRenderer {
public:
    explicit WorldRenderer(QualityChooser chooser);

    // Only the seen share (0 to 1) of the window is finished. Elsewhere an opaque interface must cover it.
    void Draw(const Stage& stage, glm::ivec2 screen, const Area& seen = {{0, 0}, {1, 1}});
    void DrawNothing();  // makes the window black; after a while, frees the memory of the last world
    void Use(QualityChooser chooser) { _chooser = std::move(chooser); }
    const Quality& Chosen() const { return _chooser.Chosen(); }

private:
    // What the last picture showed.
    struct Last {
        glm::mat4 ToPicture{0};
        glm::ivec2 Size{0};
        float Seconds = 0;
    };
    void prepareFor(const Stage& stage);
    RenderView viewOf(const Stage& stage) const;
    void drawAnew(const Stage& stage, Target& target, glm::ivec2 screen);
    void drawOnKept(const Stage& stage, glm::ivec2 screen);
    void drawStanding(const Stage& stage, Target& target);
    void drawMoving(const Stage& stage, const Target& target);

    QualityChooser _chooser;
    Pipeline _pipeline;
    std::optional<StandingWorld> _world;
    int _picturesWithoutWorld = 0;
    FlatShadows _flatShadows;
    SmokeAndRings _smokeAndRings;
    Ribbons _ribbons;
    Finish _finish;
    Target _smooth{Target::Kind::Smooth}, _plain{Target::Kind::Deep};
    Target _kept{Target::Kind::Deep};  // the picture of all that stands still, for as long as the camera rests
    bool _isKept = false;
    Last _last;
    Area _seen;
    // Time of the wind; it stops while the kept picture is shown, so that nothing jumps afterwards.
    float _windSeconds = 0;
};

}
