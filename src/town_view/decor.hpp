#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/motion/tween.hpp"

class KingdomData;
class TownData;
namespace engine {
class Animator;
}

// Shows its node from a certain level of the town on: decor, or a resident. If the level is reached during a visit, its
// models grow one after another. If there is an animator, its switch "Display" is set instead.
class TownClutterObject : public engine::Component {
public:
    void Construct(TownData& town, engine::Tweens& tweens);

    void Toggle(bool isActive);
    void ToggleInstant(bool isActive);

private:
    void OnStart() override;
    void notifyAnimator();
    bool isDue() const;
    void onLevel();
    void resizeModels(bool grows);
    void stopTweens();

    int RequiredTownLevel = 1;
    float tweenDelay = 0, tweenDuration = 1;
    float _stagger = 0;  // seconds between one model and the next
    engine::Template<engine::Node> _effect;
    std::optional<engine::Ref<engine::Animator>> _animator;

    const TownData* _townData = nullptr;
    engine::Tweens* _tweens = nullptr;
    std::vector<engine::Tween> _resizing;
    bool _isActive = false;
    DESCRIBE(TownClutterObject, (RequiredTownLevel, tweenDelay, tweenDuration, _stagger, _effect, _animator))
};

// Shows its node only in some of the towns that share a layout.
class TownDifferentiatorObject : public engine::Component {
public:
    void Construct(const TownData& town);

private:
    std::vector<std::string> _townIDWithinObjectIsDisplayed;
    bool _showInAllTowns = false;
    DESCRIBE(TownDifferentiatorObject, (_townIDWithinObjectIsDisplayed, _showInAllTowns))
};

// Shows its node once the town has a town hall. Another node can be shown until then.
class ShowIfTownHallBuilt : public engine::Component {
public:
    void Construct(const TownData& town);

private:
    std::optional<engine::Ref<engine::Node>> _untilThen;
    DESCRIBE(ShowIfTownHallBuilt, (_untilThen))
};

// Shows its node once a certain town is built.
class DisplayOnTownBuild : public engine::Component {
public:
    void Construct(const KingdomData& kingdom);

private:
    std::string _townLocationID;
    DESCRIBE(DisplayOnTownBuild, (_townLocationID))
};
