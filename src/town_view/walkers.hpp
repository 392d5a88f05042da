#pragma once
#include <deque>

#include "engine/motion/animator.hpp"
#include "engine/motion/tween.hpp"
#include "waypoints.hpp"

// A figure on foot. Its animator has the switch "Walk" and the number "WalkSpeed".
class Walker : public engine::Component {
public:
    void Construct(engine::Tweens& tweens);

protected:
    void walk(std::vector<glm::vec3> points, engine::Ease ease, engine::Callback<> onArrival);
    void walk(const Path& path, engine::Ease ease, engine::Callback<> onArrival);  // from where it stands
    void stand();
    void OnDisabled() override { _walk.Kill(); }

    engine::ShapeRandom _random{0};

private:
    void OnLateFrame(float seconds) override;

    engine::Ref<engine::Animator> _movementAnimator;
    float _walkSpeed = 3;                       // metres a second
    float _walkSpeedToMovementSpeedFactor = 3;  // the speed for which its steps were made

    engine::Tweens* _tweens = nullptr;
    engine::Tween _walk;
    std::optional<float> _heading;  // degrees; follows the way softly
    DESCRIBE(Walker, (_movementAnimator, _walkSpeed, _walkSpeedToMovementSpeedFactor))
};

// A resident. While switched on, it walks a few paths of the waypoint handler above it, rests a moment, and walks on.
class NPCViewModel : public Walker {
    void OnEnabled() override;
    void OnDisabled() override;

    void enqueuePaths(const Waypoint* start);
    void startPath(engine::Ease ease);
    void walkOn();  // slows down where a rest follows
    void onReachedTarget();
    engine::Routine rest();

    int _minQueueLength = 3, _maxQueueLength = 5;
    float _minIdleDuration = 2, _maxIdleDuration = 4;
    engine::Ref<Waypoint> _startWaypoint;  // none: the closest one

    std::deque<Path> _queuedPaths;
    std::optional<Path> _lastPath;
    DESCRIBE(NPCViewModel, (_minQueueLength, _maxQueueLength, _minIdleDuration, _maxIdleDuration, _startWaypoint),
             Walker)
};

// A figure on an errand: appears, walks its route once, and is gone.
class WorkerNPCViewModel : public Walker {
public:
    void SetPosition(const Waypoint& waypoint);
    void MoveAlongPath(const std::vector<glm::vec3>& path);
    void MoveFromWaypointToTargetWaypoint(const Waypoint& start, const Waypoint& target);
    void RemoveAnimationFinished() { Owner().Destroy(); }

private:
    void OnStart() override;
    void leave();

    engine::Ref<engine::Animator> _viewModelAnimator;  // with the triggers "Spawn" and "Remove"
    float _spawnRotation = -96;
    std::vector<glm::vec3> _path;  // in the world; without one it waits to be sent
    DESCRIBE(WorkerNPCViewModel, (_viewModelAnimator, _spawnRotation, _path), Walker)
};

// Belongs to the state in which a worker vanishes.
class NPCRemoveAnimationBehaviour : public engine::StateBehaviour {
    void OnLeft(engine::Animator&) override { _worker->RemoveAnimationFinished(); }

    engine::Ref<WorkerNPCViewModel> _worker;
    DESCRIBE(NPCRemoveAnimationBehaviour, (_worker), engine::StateBehaviour)
};
