#pragma once
// What a turn of the screen can bring about beyond OrientationValues.
#include "adjusters.hpp"

namespace engine {

class ParticleSystem;
class ScrollView;

// Switches one component of a node on or off.
class OrientationStateComponentActivator : public OrientationStateAdjuster {
    void adjust(Orientation orientation) override;

    Ref<Node> _target;
    std::string _component;  // its type, as design data name it
    bool _activeStateOnLandscape = true, _activeStateOnPortrait = true;
    DESCRIBE(OrientationStateComponentActivator, (_target, _component, _activeStateOnLandscape, _activeStateOnPortrait),
             OrientationStateAdjuster)
};

// Follows each turn a while later, when the layout around it has settled. The time stands while it is switched off.
class DelayedAdjuster : public OrientationStateAdjuster {
protected:
    explicit DelayedAdjuster(float delay = 0.5f) : _delay(delay) {}
    void adjust(Orientation orientation) override { _due.push_back({_delay, orientation}); }
    virtual void adjustLater(Orientation orientation) = 0;

private:
    struct Turn {
        float SecondsLeft;
        Orientation To;
    };
    void OnFrame(float seconds) override;

    float _delay;
    std::vector<Turn> _due;
    DESCRIBE(DelayedAdjuster, (_delay), OrientationStateAdjuster)
};

// Hangs a rectangle into the parent of the orientation, which it then fills as its anchors say.
class OrientationStateDelayedTransformParentAdjuster : public DelayedAdjuster {
    void adjustLater(Orientation orientation) override;

    Ref<Node> _targetTransform, _portraitParentTransform, _landscapeParentTransform;
    DESCRIBE(OrientationStateDelayedTransformParentAdjuster,
             (_targetTransform, _portraitParentTransform, _landscapeParentTransform), DelayedAdjuster)
};

// Gives a rectangle the size delta of the orientation.
class OrientationStateDelayedRectTransformDeltaSizeAdjuster : public DelayedAdjuster {
    void adjustLater(Orientation orientation) override;

    Ref<Node> _rectTransform;
    glm::vec2 _portraitScale{0}, _landscapeScale{0};
    DESCRIBE(OrientationStateDelayedRectTransformDeltaSizeAdjuster, (_rectTransform, _portraitScale, _landscapeScale),
             DelayedAdjuster)
};

// Stops particles at every turn, and plays them again a moment later.
class OrientationStateParticleSystemRestarter : public DelayedAdjuster {
public:
    OrientationStateParticleSystemRestarter() : DelayedAdjuster(0.08f) {}

private:
    void adjust(Orientation orientation) override;
    void adjustLater(Orientation orientation) override;

    std::vector<Ref<ParticleSystem>> _targets;
    DESCRIBE(OrientationStateParticleSystemRestarter, (_targets), DelayedAdjuster)
};

// A component that knows the place of its node among its siblings.
class IIndexedElement {
public:
    virtual ~IIndexedElement() = default;
    virtual int Index() const = 0;
};

// Keeps whatever comes into one of its three containers in that of the orientation, sorted by IIndexedElement.
class OrientationStateConstantChildrenDistributer : public OrientationStateAdjuster {
    void adjust(Orientation orientation) override { _currentOrientation = orientation; }
    void OnFrame(float seconds) override;

    Ref<Node> _origin, _portraitDestination, _landscapeDestination;
    Orientation _currentOrientation = Orientation::Landscape;
    DESCRIBE(OrientationStateConstantChildrenDistributer, (_origin, _portraitDestination, _landscapeDestination),
             OrientationStateAdjuster)
};

// Lets a list begin at its top, and at its right end.
class SetScrollBarValueOne : public Component {
    void OnStart() override;

    Ref<ScrollView> _bar;
    DESCRIBE(SetScrollBarValueOne, (_bar))
};

}
