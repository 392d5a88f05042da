#pragma once
#include <deque>

#include "engine/core/asset.hpp"
#include "engine/core/colour.hpp"
#include "engine/core/world.hpp"
#include "engine/motion/tween.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/sprites.hpp"
#include "toolkit/layout/screen_positions.hpp"

class UIParticleAnimation;

enum class UIParticleType { WorldParticle, MenuParticle };  // on which canvas icons fly
BOOST_DESCRIBE_ENUM(UIParticleType, WorldParticle, MenuParticle)

enum class UIActionKey {
    TownMoneyAmountIconAnimation,
    TownWorkerAmountIconAnimation,
    TownDiamondsAmountIconAnimation,
    TownLevelIconAnimation,
    TownGloryIconAnimation,
    ProducerDetailsOutputDisplayAnimation
};
BOOST_DESCRIBE_ENUM(UIActionKey, TownMoneyAmountIconAnimation, TownWorkerAmountIconAnimation,
                    TownDiamondsAmountIconAnimation, TownLevelIconAnimation, TownGloryIconAnimation,
                    ProducerDetailsOutputDisplayAnimation)

// How the displays on the screen answer when icons have arrived.
class UIActionsRepository {
public:
    engine::Subscription AddAction(UIActionKey key, engine::Callback<> action);  // in place of an earlier one
    bool HasAction(UIActionKey key) const { return _actions.contains(key); }
    engine::Callback<> GetAction(UIActionKey key) const;  // throws if there is none

private:
    std::map<UIActionKey, engine::Callback<>> _actions;
};

// Which icons fly, how, from where and to where.
class UIParticleAnimationTemplate : public engine::Asset {
public:
    engine::Template<UIParticleAnimation> EffectPrefab;
    engine::SpriteName ParticleMaterial;
    float ParticleLifetime = 2;
    ScreenPositionKey StartPosition{}, EndPosition{};
    engine::Colour SparkColour{1};
    engine::SoundName LeavingSound, LandingSound;  // the variants of the second one are played in order

private:
    DESCRIBE(UIParticleAnimationTemplate, (EffectPrefab, ParticleMaterial, ParticleLifetime, StartPosition, EndPosition,
                                           SparkColour, LeavingSound, LandingSound))
};

// Icons that somebody wants to see:  icons.Request({.Template = _coins, .Amount = money});
struct UIParticleRequest {
    engine::Ref<const UIParticleAnimationTemplate> Template;
    double Amount = 0;
    UIParticleType Type = UIParticleType::WorldParticle;
    std::string StartPosition = {}, EndPosition = {};  // keys; the template's if they are empty
    std::optional<UIActionKey> Action = {};            // when the last one has arrived; or else
    engine::Callback<> OnAnimationComplete = {};
};

// A request with the places, in pixels, that its keys had when it was made.
struct UIParticleAnimationData : UIParticleRequest {
    glm::vec2 ScreenSpaceStartPosition{0}, ScreenSpaceEndPosition{0};
};

// Takes the requests for flying icons and keeps them in line for the canvases. One for which there is no canvas holds
// up those behind it.
class UIParticleService {
public:
    UIParticleService(ScreenPositionsRepository& positions, UIActionsRepository& actions)
        : _positions(positions), _actions(actions) {}

    // Rules pay out with this on their way, so a missing template, position or action is logged and not thrown.
    bool Request(const UIParticleRequest& request);

    engine::Event<> AnimationDataAdded;
    std::optional<UIParticleAnimationData> PopAnimationData(UIParticleType type);  // the first in line, if it fits

    engine::Event<std::string> OnIconLanded;  // at the position with this key

private:
    UIParticleAnimationData create(const UIParticleRequest& request) const;

    const ScreenPositionsRepository& _positions;
    const UIActionsRepository& _actions;
    std::deque<UIParticleAnimationData> _line;
};

// The part of a canvas on which the icons of one type fly.
class UIParticlesAnimationViewModel : public engine::Component {
public:
    void Construct(UIParticleService& service);

private:
    void takeNext();

    UIParticleService* _service = nullptr;
    engine::Ref<engine::Node> _container;
    UIParticleType _type{};
    int MaximalParticleAmount = 10;
    DESCRIBE(UIParticlesAnimationViewModel, (_container, _type, MaximalParticleAmount))
};

// Sends the icons that design data have chosen, as many as its caller says.
class UIParticleSpawner : public engine::Component {
public:
    void Construct(UIParticleService& service) { _service = &service; }
    void SpawnParticles(double amount, engine::Callback<> onAnimationDone = {});

private:
    UIParticleService* _service = nullptr;
    engine::Ref<const UIParticleAnimationTemplate> _particles;
    UIParticleType _particleType{};
    DESCRIBE(UIParticleSpawner, (_particles, _particleType))
};

// The same, with the amount in the design data, too.
class ParticleService : public UIParticleSpawner {
public:
    void CreateEffect() { SpawnParticles(_amount); }

private:
    float _amount = 0;
    DESCRIBE(ParticleService, (_amount, CreateEffect), UIParticleSpawner)
};

// A named position that bumps under every icon that lands on it.
class FlyingIconTarget : public ScreenPositionSetter {
public:
    void Construct(UIParticleService& service, engine::Tweens& tweens);

private:
    void onLanded(const std::string& key);
    void bump(float share);

    engine::Tweens* _tweens = nullptr;
    engine::Tween _bumping;
    float _bump = 1.15f;
    float _seconds = 0.2f;
    DESCRIBE(FlyingIconTarget, (_bump, _seconds), ScreenPositionSetter)
};
