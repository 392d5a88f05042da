#pragma once
// A boss town whose time is up is reset where the player can see it: on the map, or in the town itself.
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"

namespace engine {
class ModelEffect;
}
class BossTownData;
class BossTownDataRepository;
class BossTownService;
class BossTownTemplates;
class KingdomData;
class OneTimeUIAnimations;
class TownData;

// Plays an effect when the session of its town has run out, and resets the town a moment later. If the scene is left
// before that, the town is reset in the next frame. If the player buys time before that, it is not reset.
class BossTownReseter : public engine::Component {
public:
    void Construct(BossTownDataRepository& repository, BossTownService& service);

protected:
    virtual TownData& GetTownData() const = 0;
    virtual void playEffect() = 0;

private:
    void OnStart() override;
    void OnDestroyed() override;
    void check();
    engine::Routine resetAfterDelay();

    float _resetDelay = 1;
    BossTownDataRepository* _bossTownDataRepository = nullptr;
    BossTownService* _bossTownService = nullptr;
    BossTownData* _bossTownData = nullptr;
    bool _isResetPending = false;
    DESCRIBE(BossTownReseter, (_resetDelay))
};

// The effect that a boss town's reset has in the scene.
class BossTownWorldResetEffect : public engine::Component {
public:
    virtual void Play() = 0;
    DESCRIBE(BossTownWorldResetEffect, ())
};

class GrasBossTownWorldResetEffect : public BossTownWorldResetEffect {
public:
    void Play() override;

private:
    void OnCreated() override { _effectObject->SetActive(false); }

    engine::Ref<engine::Node> _effectObject;
    std::vector<engine::Ref<engine::ModelEffect>> _particleSystems;
    DESCRIBE(GrasBossTownWorldResetEffect, (_effectObject, _particleSystems), BossTownWorldResetEffect)
};

class BossTownRegionViewReseter : public BossTownReseter {
public:
    void Construct(KingdomData& kingdom);

private:
    TownData& GetTownData() const override { return *_town; }
    void playEffect() override { _resetEffect->Play(); }

    std::string _townID;
    engine::Ref<BossTownWorldResetEffect> _resetEffect;
    TownData* _town = nullptr;
    DESCRIBE(BossTownRegionViewReseter, (_townID, _resetEffect), BossTownReseter)
};

class BossTownTownViewReseter : public BossTownReseter {
public:
    void Construct(TownData& town, const BossTownTemplates& templates, OneTimeUIAnimations& animations);

private:
    TownData& GetTownData() const override { return *_town; }
    void playEffect() override;

    TownData* _town = nullptr;
    const BossTownTemplates* _templates = nullptr;
    OneTimeUIAnimations* _animations = nullptr;
    DESCRIBE(BossTownTownViewReseter, (), BossTownReseter)
};
