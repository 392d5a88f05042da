#pragma once
// Changes with the orientation of the screen that OrientationValues cannot express.
#include "adjusters.hpp"

namespace engine {

class ParticleSystem;
class ScrollView;

// Switches one component of a node on or off.
class OrientationStateComponentActivator : public OrientationStateAdjuster {
    void adjust(Orientation orientation) override;

    Ref<Node> _target;
    std::string _component;  // the class of the component
    bool _activeStateOnLandscape = true, _activeStateOnPortrait = true;
    DESCRIBE(OrientationStateComponentActivator, (_target, _component, _activeStateOnLandscape, _activeStateOnPortrait),
             OrientationStateAdjuster)
};

// Changes something some time after the orientation has changed, when the layout around it has settled. The time does
// not pass while it is switched off.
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

// Moves a rectangle beneath the parent for the orientation, which it then fills as its anchors say.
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

// Stops particles whenever the orientation changes, and plays them again a moment later.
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

// Everything that is put into one of its three containers is moved to the container for the orientation, and sorted by
// IIndexedElement.
class OrientationStateConstantChildrenDistributer : public OrientationStateAdjuster {
    void adjust(Orientation orientation) override { _currentOrientation = orientation; }
    void OnFrame(float seconds) override;

    Ref<Node> _origin, _portraitDestination, _landscapeDestination;
    Orientation _currentOrientation = Orientation::Landscape;
    DESCRIBE(OrientationStateConstantChildrenDistributer, (_origin, _portraitDestination, _landscapeDestination),
             OrientationStateAdjuster)
};

// Scrolls a list to its top, and to its right end, when it starts.
class SetScrollBarValueOne : public Component {
    void OnStart() override;

    Ref<ScrollView> _bar;
    DESCRIBE(SetScrollBarValueOne, (_bar))
};

}
