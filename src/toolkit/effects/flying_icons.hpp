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

enum class UIParticleType { WorldParticle, MenuParticle };  // the canvas on which the icons fly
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

// What displays on the screen do when flying icons have arrived.
class UIActionsRepository {
public:
    // Replaces an earlier action with this key.
    engine::Subscription AddAction(UIActionKey key, engine::Callback<> action);
    bool HasAction(UIActionKey key) const { return _actions.contains(key); }
    engine::Callback<> GetAction(UIActionKey key) const;  // throws if there is none

private:
    std::map<UIActionKey, engine::Callback<>> _actions;
};

// The look of flying icons, and their usual start and end.
class UIParticleAnimationTemplate : public engine::Asset {
public:
    engine::Template<UIParticleAnimation> EffectPrefab;
    engine::SpriteName ParticleMaterial;
    float ParticleLifetime = 2;
    ScreenPositionKey StartPosition{}, EndPosition{};
    engine::Colour SparkColour{1};
    engine::SoundName LeavingSound, LandingSound;  // the variants of LandingSound are played one after another

private:
    DESCRIBE(UIParticleAnimationTemplate, (EffectPrefab, ParticleMaterial, ParticleLifetime, StartPosition, EndPosition,
                                           SparkColour, LeavingSound, LandingSound))
};

// A request to show flying icons:  icons.Request({.Template = _coins, .Amount = money});
struct UIParticleRequest {
    engine::Ref<const UIParticleAnimationTemplate> Template;
    double Amount = 0;
    UIParticleType Type = UIParticleType::WorldParticle;
    std::string StartPosition = {}, EndPosition = {};  // keys of screen positions; if empty, those of the template
    // The action for the moment when the last icon has arrived. If empty, it is OnAnimationComplete.
    std::optional<UIActionKey> Action = {};
    engine::Callback<> OnAnimationComplete = {};
};

// A request with the positions of its keys, in pixels, at the time of the request.
struct UIParticleAnimationData : UIParticleRequest {
    glm::vec2 ScreenSpaceStartPosition{0}, ScreenSpaceEndPosition{0};
};

// Queues the requests for flying icons, until a canvas takes them. A request without a fitting canvas blocks those
// after it.
class UIParticleService {
public:
    UIParticleService(ScreenPositionsRepository& positions, UIActionsRepository& actions)
        : _positions(positions), _actions(actions) {}

    // A missing template, position or action is logged and not thrown, as rules call this in the middle of a payment.
    bool Request(const UIParticleRequest& request);

    engine::Event<> AnimationDataAdded;
    // The first request in the queue; empty if it is of another type.
    std::optional<UIParticleAnimationData> PopAnimationData(UIParticleType type);

    engine::Event<std::string> OnIconLanded;  // raised with the key of the position at which an icon has arrived

private:
    UIParticleAnimationData create(const UIParticleRequest& request) const;

    const ScreenPositionsRepository& _positions;
    const UIActionsRepository& _actions;
    std::deque<UIParticleAnimationData> _line;
};

// The part of a canvas on which icons of one type fly.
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

// Shows flying icons with the template from the design data. The caller passes the amount.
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

// A UIParticleSpawner whose amount comes from the design data, too.
class ParticleService : public UIParticleSpawner {
public:
    void CreateEffect() { SpawnParticles(_amount); }

private:
    float _amount = 0;
    DESCRIBE(ParticleService, (_amount, CreateEffect), UIParticleSpawner)
};

// A screen position that grows for a moment whenever an icon arrives there.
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
