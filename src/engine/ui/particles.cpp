#include "particles.hpp"

#include <bit>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

#include "painter.hpp"

namespace engine {

static glm::vec2 towards(float degrees) { return {std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))}; }

glm::vec2 ParticleChance::InCircle(float radius) {
    const float distance = radius * std::sqrt(Next());
    return towards(Between(0, 360)) * distance;
}

void ParticleSystem::Construct(Sprites& sprites, ParticleChance& chance) {
    _sprites = &sprites;
    _chance = &chance;
}

void ParticleSystem::OnEnabled() {
    if (PlaysWhenEnabled) Play();
}

void ParticleSystem::OnDisabled() {
    Stop();
    Particles.clear();
}

void ParticleSystem::Play() {
    _played = _notYetEmitted = 0;
    emitBetween(-1, 0);
}

void ParticleSystem::EmitAt(glm::vec2 position, int count) {
    ParticleChance& chance = *_chance;
    // Each particle gets its own share of the directions. Otherwise a few of them would often fly as one lump.
    const float first = chance.Next();
    for (int i = 0; i < std::min(count, MaxParticles); ++i) {
        const float share = std::fmod(first + (i + chance.Next() * 0.6f) / count, 1.f);
        Emit({.Position = position + chance.InCircle(Radius),
              .Velocity = towards(glm::mix(Direction.x, Direction.y, share)) * chance.In(Speed),
              .Size = chance.In(Size),
              .Lifetime = chance.In(Lifetime),
              .Turn = chance.In(Turn),
              .Spin = chance.In(Spin),
              .FlipSpeed = chance.In(FlipSpeed)});
    }
}

void ParticleSystem::Emit(const Particle& particle) {
    if (std::ssize(Particles) < MaxParticles && particle.Lifetime > 0) Particles.push_back(particle);
}

void ParticleSystem::OnFrame(float seconds) {
    for (Particle& particle : Particles) move(particle, seconds);
    std::erase_if(Particles, [](const Particle& particle) { return particle.Age >= particle.Lifetime; });
    if (!_played) return;

    const float from = std::exchange(*_played, *_played + seconds);
    emitBetween(from, std::min(*_played, Duration));
    if (*_played < Duration) return;
    if (!Loops || Duration <= 0) return Stop();
    _played = std::fmod(*_played, Duration);
    emitBetween(-1, *_played);
}

// Emits the particles that are due after `from`, up to and including `to`, in seconds of the duration.
void ParticleSystem::emitBetween(float from, float to) {
    for (const Burst& burst : Bursts)
        if (from < burst.At && burst.At <= to) Emit(burst.Count);
    _notYetEmitted += Rate * (to - std::max(from, 0.f));
    const int due = _notYetEmitted;
    _notYetEmitted -= due;
    if (due > 0) Emit(due);
}

void ParticleSystem::move(Particle& particle, float seconds) const {
    particle.Turn += particle.Spin * seconds;
    particle.Flip += particle.FlipSpeed * seconds;
    if (particle.IsSteered) return;
    const float life = (particle.Age + seconds / 2) / particle.Lifetime;
    particle.Age += seconds;
    particle.Velocity += Gravity * seconds;
    const glm::vec2 added = glm::vec2(VelocityX(life), VelocityY(life)) * VelocityScale;
    particle.Position += (particle.Velocity * SpeedOverLife(life) + added) * seconds;
}

void ParticleSystem::Paint(Painter& painter, glm::vec2) {
    const engine::Sprite* sprite = _sprites->Find(Sprite.Name);
    const glm::vec2 shape = sprite ? sprite->Size / std::max(sprite->Size.x, sprite->Size.y) : glm::vec2(1);
    const glm::vec2 origin = -Rect::Of(Owner())->LowerLeft();
    for (const Particle& particle : Particles) {
        const float life = particle.Age / particle.Lifetime;
        const float size = particle.Size * (particle.IsSteered ? 1 : SizeOverLife(life));
        if (size <= 0) continue;
        // The picture is drawn in a few sizes only, and shown at more than half of that size.
        const float pixels = std::bit_ceil(unsigned(std::clamp(size * painter.Sharpness, 8.f, 512.f)));
        const SheetPlace place = sprite ? _sprites->Draw(*sprite, glm::ceil(shape * pixels), false) : SheetPlace();

        const glm::vec2 middle = origin + particle.Position;
        // A quarter of the width is left when a coin is seen from its edge.
        const float width = std::lerp(0.25f, 1.f, std::abs(towards(particle.Flip).x));
        const glm::vec2 right = towards(particle.Turn) * (shape.x * size * width / 2);
        const glm::vec2 up = towards(particle.Turn + 90) * (shape.y * size / 2);
        const glm::vec2 from = place.LowerLeft, to = place.UpperRight;
        painter.Add(place.Sheet, {{middle - right - up, middle + right - up, middle + right + up, middle - right + up},
                                  {from, {to.x, from.y}, to, {from.x, to.y}},
                                  particle.IsSteered ? Tint : Tint * ColourOverLife(life)});
    }
}

}
