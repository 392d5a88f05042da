#pragma once
#include "engine/core/shape_random.hpp"
#include "engine/motion/curve.hpp"
#include "graphic.hpp"
#include "sprites.hpp"

namespace engine {

// The random numbers by which all particles of a world are thrown. They are the same in every run.
struct ParticleChance : ShapeRandom {
    ParticleChance() : ShapeRandom(1) {}
    float In(glm::vec2 range) { return Between(range.x, range.y); }
    glm::vec2 InCircle(float radius);
};

// Lengths are canvas units, angles degrees, times seconds. Places are in the coordinates of the system's node.
struct Particle {
    glm::vec2 Position{0};
    glm::vec2 Velocity{0};
    float Size = 0;  // length of the longer side
    float Lifetime = 0;
    float Age = 0;
    float Turn = 0, Spin = 0;
    float Flip = 0, FlipSpeed = 0;  // around the upright axis, like a coin
    bool IsSteered = false;         // other code moves it, and its system only turns and flips it
};

// Throws small pictures over the interface:
//     "ParticleSystem": { "Sprite": "icons/star", "Bursts": { "Count": 12 }, "Lifetime": [0.5, 0.8],
//                         "Speed": [300, 600], "SizeOverLife": [[0, 0], [0.2, 1, "BackOut"], [1, 0]] }
// A value [least, greatest] is chosen at random for every particle. Curves run along the share of its life.
class ParticleSystem : public Graphic {
public:
    struct Burst {
        float At = 0;
        int Count = 0;
        DESCRIBE(Burst, (At, Count))
    };
    ParticleSystem() { CatchesPointer = false; }
    void Construct(Sprites& sprites, ParticleChance& chance);

    SpriteName Sprite;  // empty: plain squares

    bool PlaysWhenEnabled = false;
    float Duration = 1;  // seconds for which it emits particles
    bool Loops = false;
    float Rate = 0;  // particles a second
    std::vector<Burst> Bursts;
    int MaxParticles = 200;

    float Radius = 0;             // radius of the circle in which they begin
    glm::vec2 Direction{0, 360};  // 0 is to the right, 90 is up
    glm::vec2 Speed{0}, Lifetime{1}, Size{50}, Turn{0}, Spin{0}, FlipSpeed{0};

    glm::vec2 Gravity{0};
    Curve SizeOverLife{1}, SpeedOverLife{1};
    ColourCurve ColourOverLife{Colour(1)};
    Curve VelocityX, VelocityY;  // added to the particle's own velocity
    glm::vec2 VelocityScale{1};  // a factor for VelocityX and VelocityY

    std::vector<Particle> Particles;  // those that exist now, the oldest first

    void Play();  // starts from the beginning; particles that exist already go on
    void Stop() { _played.reset(); }
    bool IsAlive() const { return _played || !Particles.empty(); }

    void Emit(int count) { EmitAt({0, 0}, count); }
    void EmitAt(glm::vec2 position, int count);
    void Emit(const Particle& particle);

private:
    void OnEnabled() override;
    void OnFrame(float seconds) override;
    void OnDisabled() override;
    void Paint(Painter& painter, glm::vec2 size) override;

    void move(Particle& particle, float seconds) const;
    void emitBetween(float from, float to);

    Sprites* _sprites = nullptr;
    ParticleChance* _chance = nullptr;
    std::optional<float> _played;  // seconds of the duration that have passed; empty while it does not play
    float _notYetEmitted = 0;      // the part of a particle that the rate has not yet emitted
    DESCRIBE(ParticleSystem,
             (Sprite, PlaysWhenEnabled, Duration, Loops, Rate, Bursts, MaxParticles, Radius, Direction, Speed, Lifetime,
              Size, Turn, Spin, FlipSpeed, Gravity, SizeOverLife, SpeedOverLife, ColourOverLife, VelocityX, VelocityY,
              VelocityScale, Play, Stop),
             Graphic)
};

}
