/*
 * Walks figures along paths: a tween moves them, OnLateFrame smooths their turns and an animator
 * shows the steps. An NPC plans a queue of paths, walks them one by one, rests when none is left
 * and then plans on from where it stands. A worker walks a single path and then triggers its
 * removal.
 */
#include "walkers.hpp"

#include <cmath>

#include "foundation/dev_debug.hpp"

using engine::Ease;

void Walker::Construct(engine::Tweens& tweens) {
    _tweens = &tweens;
    _random = engine::RandomAt(Owner().Position());
}

void Walker::walk(std::vector<glm::vec3> points, Ease ease, engine::Callback<> onArrival) {
    // The previous walk has to end first, or two tweens would move the same figure.
    _walk.Kill();
    _walk = engine::WalkAlong(Owner(), std::move(points), _walkSpeed).By(ease).Then(onArrival);
    _tweens->Start(_walk);
    _movementAnimator->Set("Walk", true);
    // A factor of 0 would divide by zero, so it leaves the animation's speed alone. A walking
    // speed of 1.5 with a factor of 0.75 sets 2.
    if (_walkSpeedToMovementSpeedFactor > 0)
        _movementAnimator->Set("WalkSpeed", _walkSpeed / _walkSpeedToMovementSpeedFactor);
}

void Walker::walk(const Path& path, Ease ease, engine::Callback<> onArrival) {
    const std::vector<glm::vec3> points = path.CreateActualPath(_random);
    // The first point is dropped, so the path must yield at least one.
    walk({points.begin() + 1, points.end()}, ease, onArrival);
}

void Walker::stand() { _movementAnimator->Set("Walk", false); }

// Each path begins in a new direction, so the figure turns to it within a moment instead of at once.
void Walker::OnLateFrame(float seconds) {
    constexpr float TurnSeconds = 0.12f;
    const float ahead = Owner().Local().Turn.y;
    engine::Placement motion = Owner().Motion();
    // The remainder picks the shorter way round: from a heading of 350 to 10 degrees it gives -20,
    // not 340. After 0.12 seconds about 37 percent of that is left, whatever the frame rate.
    // Without an earlier heading the difference is 0.
    motion.Turn.y = std::remainder(_heading.value_or(ahead) - ahead, 360.f) * std::exp(-seconds / TurnSeconds);
    _heading = ahead + motion.Turn.y;
    Owner().SetMotion(motion);
}

void NPCViewModel::OnEnabled() {
    const WaypointHandler* streets = Owner().GetAbove<WaypointHandler>();
    const Waypoint* start = _startWaypoint.Get();
    if (!start && streets) start = streets->GetClosestWaypoint(Owner().Position());
    if (start) Owner().MoveTo(start->Owner().Position());
    // The walk may begin at another waypoint, so the old path must not influence the first choice.
    _lastPath.reset();
    enqueuePaths(start);
    walkOn();
}

// When it is switched on again, it starts from another waypoint, so the planned paths are no longer valid.
void NPCViewModel::OnDisabled() {
    Walker::OnDisabled();
    // A rest that is still waiting would otherwise plan new paths and walk on while the figure is
    // off.
    StopRoutines();
    _queuedPaths.clear();
}

void NPCViewModel::enqueuePaths(const Waypoint* start) {
    // The drawn length is rounded, 2.6 to 3 for example, and is at least 1.
    const int count = std::max<int>(std::lrint(_random.Between(_minQueueLength, _maxQueueLength)), 1);
    const Path* last = _lastPath ? &*_lastPath : nullptr;
    for (int i = 0; i < count; ++i) {
        if (!start) return DevDebug::LogError("startWaypoint is null!");
        const Path* path = start->GetRandomPath(last, _random);
        // At a dead end, the paths queued so far remain and are still walked.
        if (!path) return DevDebug::LogWarning("NPC has reached a Waypoint which has no outgoing Paths!");
        last = &_queuedPaths.emplace_back(*path);
        start = path->Waypoints.back().Get();
    }
}

void NPCViewModel::startPath(Ease ease) {
    if (_queuedPaths.empty()) {
        stand();
        return engine::LogWarning("NPC has reached a waypoint which has no outgoing paths!");
    }
    // The path is kept after it leaves the queue, because rest and the next planning start from
    // its end.
    _lastPath = std::move(_queuedPaths.front());
    _queuedPaths.pop_front();
    walk(*_lastPath, ease, {this, &NPCViewModel::onReachedTarget});
}

// Only the last path slows down towards its end; the others keep an even speed through their
// waypoints.
void NPCViewModel::walkOn() { startPath(_queuedPaths.size() == 1 ? Ease::SineOut : Ease::Linear); }

void NPCViewModel::onReachedTarget() {
    if (_queuedPaths.empty()) Start(rest());
    else walkOn();
}

engine::Routine NPCViewModel::rest() {
    stand();
    co_await engine::Seconds(_random.Between(_minIdleDuration, _maxIdleDuration));
    enqueuePaths(_lastPath->Waypoints.back().Get());
    startPath(Ease::SineIn);
}

void WorkerNPCViewModel::OnStart() {
    engine::Placement place = Owner().Local();
    place.Turn = {0, _spawnRotation, 0};
    Owner().Place(place);
    _viewModelAnimator->Trigger("Spawn");
    if (_path.empty()) return;
    // The first point is where the worker appears, and the rest are walked.
    Owner().MoveTo(_path.front());
    MoveAlongPath({_path.begin() + 1, _path.end()});
}

void WorkerNPCViewModel::SetPosition(const Waypoint& waypoint) { Owner().MoveTo(waypoint.Owner().Position()); }

void WorkerNPCViewModel::MoveAlongPath(const std::vector<glm::vec3>& path) {
    walk(path, Ease::Linear, {this, &WorkerNPCViewModel::leave});
}

void WorkerNPCViewModel::MoveFromWaypointToTargetWaypoint(const Waypoint& start, const Waypoint& target) {
    if (const Path* path = start.GetPathByTargetWaypoint(target))
        walk(*path, Ease::Linear, {this, &WorkerNPCViewModel::leave});
    else leave();
}

void WorkerNPCViewModel::leave() {
    stand();
    _viewModelAnimator->Trigger("Remove");
}
