/*
 * Plays the particle effects for one request. StartAnimation stores the request, moves the node to
 * the start and runs the play routine of the subclass. The collecting variant steers its icons
 * itself and reports their landings through the service, while the tap variant only aims its
 * particle system once. Both end in finish, which calls the completion callback and has the node
 * removed; the reward variant destroys its node after a fixed time instead.
 */
#include "icon_animations.hpp"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/ui/canvas.hpp"
#include "shell/sound_service.hpp"

using engine::Particle, engine::ParticleSystem, engine::Rect, engine::Seconds;

void UIParticleAnimation::Construct(ISoundService& soundService, UIParticleService& service) {
    _soundService = &soundService;
    _service = &service;
}

void UIParticleAnimation::StartAnimation(const UIParticleAnimationData& data) {
    if (!IsOn()) return OnDisabled();
    // Has to come first, as look and endPosition read this copy.
    _animationData = data;
    _particleSystem->Sprite = look().ParticleMaterial;
    Owner().MoveTo({data.ScreenSpaceStartPosition, 0});
    for (const auto& flash : _flashes) {
        flash->Tint = look().SparkColour;
        flash->Play();
    }
    _soundService->PlayInstancedSound(look().LeavingSound, {.Place = &Owner()});
    Start(play());
}

glm::vec2 UIParticleAnimation::endPosition() const {
    return Rect::Of(Owner())->FromPixels(_animationData.ScreenSpaceEndPosition);
}

void UIParticleAnimation::land(int number) {
    _soundService->PlayInstancedSound(look().LandingSound, {.Variant = number});
    _service->OnIconLanded(_animationData.EndPosition);
}

void UIParticleAnimation::finish() {
    // Waits until the last sparks are gone.
    float afterglow = 0;
    // The longest remaining life counts: a spark with a lifetime of 2 and an age of 0.5 keeps the
    // node for another 1.5 seconds.
    for (const ParticleSystem* system : Owner().GetAll<ParticleSystem>())
        for (const Particle& particle : system->Particles)
            afterglow = std::max(afterglow, particle.Lifetime - particle.Age);
    Owner().DestroyAfter(afterglow);
    // Called without waiting for the sparks, so displays can react as soon as the icons are done.
    _animationData.OnAnimationComplete();
}

engine::Routine CollectUIParticleAnimation::play() {
    // With a template lifetime of 2, a share of 0.9 and a flight of 1.5 seconds, the icons drift
    // for 1.8 seconds and get a lifetime of 3.3.
    const float drift = look().ParticleLifetime * _collectEffectStartTweenAtPercentage;
    _particleSystem->Lifetime = glm::vec2(drift + _collectEffectMovementTweenDuration);
    _particleSystem->Emit(int(_animationData.Amount));
    co_await Seconds(drift);

    // The icons arrive in the order in which they have started, so the first icon in the list always belongs to the
    // first flight that has not landed.
    std::vector<Particle>& icons = _particleSystem->Particles;
    std::vector<Flight> flights;
    for (Particle& icon : icons) {
        icon.IsSteered = true;
        // Steering computes each frame from this start and not from the previous frame, so no
        // error adds up.
        flights.push_back({icon.Position, icon.Size});
    }
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double began = clock.Now;
    // Negative while an icon waits for its turn. With a delay of 0.1 and a flight of 1.5 seconds,
    // flight 3 starts after 0.3 seconds and reaches 1 after 1.8.
    const auto shareOf = [&](std::size_t flight) {
        return (clock.Now - began - flight * _delayPerParticle) / _collectEffectMovementTweenDuration;
    };
    // An amount of 0.5 is cut to 0 icons; the loop is then skipped and finish follows immediately.
    for (std::size_t landed = 0; !icons.empty();) {
        co_await engine::NextFrame();
        // Several icons can land in one frame. Erasing the first one shifts the list, and landed
        // makes up for it: after two landings, icons[0] belongs to flights[2].
        for (; !icons.empty() && shareOf(landed) >= 1; ++landed) {
            icons.erase(icons.begin());
            sparkle(_landing, endPosition(), _sparksPerLanding);
            land(landed);
        }
        for (std::size_t i = 0; i < icons.size(); ++i) steer(icons[i], flights[landed + i], shareOf(landed + i));
    }
    finish();
}

void CollectUIParticleAnimation::steer(Particle& icon, const Flight& flight, float share) const {
    constexpr float SparkSpacing = 70;  // canvas units between two sparks
    if (share <= 0) return;
    const glm::vec2 end = endPosition();
    const float way = engine::Eased(_flightEase, share);
    const auto sparksUpTo = [&](glm::vec2 place) { return int(glm::distance(flight.From, place) / SparkSpacing); };
    // The factor 4 * way * (1 - way) is 0 at both ends and 1 half way, so the curve still meets
    // start and target. With a swing of 0.5, an icon that has drifted by (100, 0) is shifted by 50
    // at most.
    const glm::vec2 bulge = flight.From * _flightSwing * (4 * way * (1 - way));
    const glm::vec2 before = std::exchange(icon.Position, glm::mix(flight.From, end, way) + bulge);
    icon.Size = flight.Size * std::lerp(1.f, _finalSizePercantage, engine::Eased(_flightEase, way));
    // A spark is left when the distance from the start passes a multiple of SparkSpacing: going
    // from 130 to 145 passes 140. Passing several in one frame still leaves one spark.
    if (sparksUpTo(icon.Position) != sparksUpTo(before)) sparkle(_trail, before, 1);
}

void CollectUIParticleAnimation::sparkle(const engine::Ref<ParticleSystem>& sparks, glm::vec2 position,
                                         int count) const {
    if (!sparks) return;
    sparks->Tint = look().SparkColour;
    sparks->EmitAt(position, count);
}

engine::Routine ClaimRewardUIParticleAnimation::play() {
    _particleSystem->Play();
    co_await Seconds(_lifeTimeInSeconds);
    Owner().Destroy();
}

engine::Routine TapUIParticleAnimation::play() {
    const float seconds = look().ParticleLifetime;
    // Has to read the designed lifetime before it is replaced below. If 3 seconds become 2, the
    // factor is 1.5, and the icons cover the same way in less time.
    aim(_particleSystem->Lifetime.y / seconds);
    _particleSystem->Speed = glm::vec2(0);
    _particleSystem->Lifetime = glm::vec2(seconds);
    _particleSystem->Duration = seconds;
    _particleSystem->Play();
    co_await Seconds(seconds);
    _particleSystem->Stop();
    finish();
}

void TapUIParticleAnimation::aim(float durationFactor) {
    const Rect* canvas = Rect::Of(Owner());
    while (canvas->Above()) canvas = canvas->Above();
    const glm::vec2 way = endPosition();
    // A target 600 units away on a canvas 1200 high gives 0.5, half of the designed rise.
    const float reach = glm::length(way) / canvas->Size().y;
    _particleSystem->VelocityScale *= reach * glm::vec2(way.x / canvas->Size().x, durationFactor);

    engine::Placement turned = Owner().Local();
    // The angle is measured from straight up and not from the x axis, hence x before y. A target
    // at (100, 100) gives -45 degrees.
    turned.Turn.z = -glm::degrees(std::atan2(way.x, way.y));
    Owner().Place(turned);
}
