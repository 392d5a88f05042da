#pragma once
#include <deque>

#include "engine/motion/animator.hpp"
#include "engine/motion/tween.hpp"
#include "waypoints.hpp"

// A walking figure. Its animator must have the switch "Walk" and the number "WalkSpeed".
class Walker : public engine::Component {
public:
    void Construct(engine::Tweens& tweens);

protected:
    void walk(std::vector<glm::vec3> points, engine::Ease ease, engine::Callback<> onArrival);
    // The walk begins at the figure's position instead of the first waypoint.
    void walk(const Path& path, engine::Ease ease, engine::Callback<> onArrival);
    void stand();
    void OnDisabled() override { _walk.Kill(); }

    engine::ShapeRandom _random{0};

private:
    void OnLateFrame(float seconds) override;

    engine::Ref<engine::Animator> _movementAnimator;
    float _walkSpeed = 3;  // metres per second
    // The speed in metres per second for which the walking animation was made.
    float _walkSpeedToMovementSpeedFactor = 3;

    engine::Tweens* _tweens = nullptr;
    engine::Tween _walk;
    std::optional<float> _heading;  // in degrees; turns smoothly to the direction of the way
    DESCRIBE(Walker, (_movementAnimator, _walkSpeed, _walkSpeedToMovementSpeedFactor))
};

// A resident. While switched on, it walks along a few random paths, rests for some seconds, and walks on.
class NPCViewModel : public Walker {
    void OnEnabled() override;
    void OnDisabled() override;

    void enqueuePaths(const Waypoint* start);
    void startPath(engine::Ease ease);
    void walkOn();  // slows down at the end if it will rest there
    void onReachedTarget();
    engine::Routine rest();

    int _minQueueLength = 3, _maxQueueLength = 5;
    float _minIdleDuration = 2, _maxIdleDuration = 4;
    engine::Ref<Waypoint> _startWaypoint;  // null: the closest one

    std::deque<Path> _queuedPaths;
    std::optional<Path> _lastPath;
    DESCRIBE(NPCViewModel, (_minQueueLength, _maxQueueLength, _minIdleDuration, _maxIdleDuration, _startWaypoint),
             Walker)
};

// A worker who appears, walks along a way once, and disappears.
class WorkerNPCViewModel : public Walker {
public:
    void SetPosition(const Waypoint& waypoint);
    void MoveAlongPath(const std::vector<glm::vec3>& path);
    void MoveFromWaypointToTargetWaypoint(const Waypoint& start, const Waypoint& target);
    void RemoveAnimationFinished() { Owner().Destroy(); }

private:
    void OnStart() override;
    void leave();

    engine::Ref<engine::Animator> _viewModelAnimator;  // must have the triggers "Spawn" and "Remove"
    float _spawnRotation = -96;
    // In world coordinates; if empty, the worker waits until one of the methods above is called.
    std::vector<glm::vec3> _path;
    DESCRIBE(WorkerNPCViewModel, (_viewModelAnimator, _spawnRotation, _path), Walker)
};

// Destroys a worker when the animation of its disappearance has ended.
class NPCRemoveAnimationBehaviour : public engine::StateBehaviour {
    void OnLeft(engine::Animator&) override { _worker->RemoveAnimationFinished(); }

    engine::Ref<WorkerNPCViewModel> _worker;
    DESCRIBE(NPCRemoveAnimationBehaviour, (_worker), engine::StateBehaviour)
};
