#include "waypoints.hpp"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <ranges>

#include "foundation/dev_debug.hpp"

static bool leadsNowhere(const Path& path) {
    return std::ranges::count_if(path.Waypoints, &engine::Ref<Waypoint>::Get) < 2;
}

bool Path::IsReverse(const Path& other) const {
    return std::ranges::equal(Waypoints, other.Waypoints | std::views::reverse);
}

std::vector<glm::vec3> Path::CreateActualPath(engine::ShapeRandom& random) const {
    std::vector<glm::vec3> points;
    for (const auto& waypoint : Waypoints) {
        if (!waypoint) continue;
        const glm::vec3 aside{random.Between(-1, 1), 0, random.Between(-1, 1)};
        points.push_back(waypoint->Owner().Position() + aside * waypoint->AreaRadius);
    }
    return points;
}

const Path* Waypoint::GetRandomPath(const Path* lastPath, engine::ShapeRandom& random) const {
    if (Paths.empty()) return nullptr;
    const std::size_t first = std::lrint(random.Between(0, Paths.size() - 1));
    for (std::size_t step = 0; step < Paths.size(); ++step) {
        const Path& path = Paths[(first + step) % Paths.size()];
        if (!lastPath || !path.IsReverse(*lastPath)) return &path;
    }
    return &Paths[first];
}

const Path* Waypoint::GetPathByTargetWaypoint(const Waypoint& target) const {
    const auto path =
        std::ranges::find_if(Paths, [&](const Path& each) { return each.Waypoints.back().Get() == &target; });
    return path == Paths.end() ? nullptr : &*path;
}

const Path* Waypoint::FindCorrespondingReversePath(const Path& path) const {
    const auto back = std::ranges::find_if(Paths, [&](const Path& each) { return each.IsReverse(path); });
    return back == Paths.end() ? nullptr : &*back;
}

void Waypoint::RemovePath(const Path& path) {
    const auto listed = std::ranges::find(Paths, path);
    if (listed != Paths.end()) Paths.erase(listed);
    RemoveEmptyPaths();
}

void Waypoint::RemoveEmptyPaths() { std::erase_if(Paths, leadsNowhere); }

void Waypoint::RemoveNonUniquePaths() {
    const int removed = std::erase_if(Paths, [](const Path& path) { return path.Waypoints.size() < 2; });
    if (removed > 0) DevDebug::LogWarning("Removed {0} duplicate Paths from Waypoint: {1}", removed, Owner().Name);
}

void Waypoint::RemoveEqualPaths() {
    std::vector<Path> kept;
    for (const Path& path : Paths)
        if (std::ranges::count(kept, path) == 0) kept.push_back(path);
    const int removed = Paths.size() - kept.size();
    Paths = std::move(kept);
    if (removed > 0) DevDebug::LogWarning("Removed {0} duplicate Path from Waypoint: {1}", removed, Owner().Name);
}

void Waypoint::ValidatePaths() {
    for (Path& path : Paths) std::erase(path.Waypoints, engine::Ref<Waypoint>());
    const int before = Paths.size();
    RemoveEmptyPaths();
    for (int removed = before - Paths.size(); removed > 0; --removed)
        DevDebug::LogWarning("Removed an invalid Waypoint from Path at Waypoint: " + Owner().Name);
}

std::vector<std::string> WaypointHandler::ConnectWaypoints() {
    std::vector<std::string> mistakes;
    for (const auto& way : _ways) {
        const Path there{way}, back{{way.rbegin(), way.rend()}};
        if (way.size() < 2 || std::ranges::count(way, engine::Ref<Waypoint>()))
            mistakes.push_back("a way needs at least two waypoints, and none of them may be missing");
        else if (std::ranges::count(way.front()->Paths, there))
            mistakes.push_back("the way from " + way.front()->Owner().Name + " to " + way.back()->Owner().Name +
                               " is there twice");
        else
            for (const Path& path : {there, back}) path.Waypoints.front()->Paths.push_back(path);
    }
    return mistakes;
}

Waypoint* WaypointHandler::GetClosestWaypoint(const glm::vec3& position) const {
    std::vector<Waypoint*> waypoints = Owner().GetAll<Waypoint>();
    std::erase_if(waypoints, [](const Waypoint* waypoint) { return waypoint->Paths.empty(); });
    const auto distanceTo = [&](const Waypoint* waypoint) {
        return glm::distance(position, waypoint->Owner().Position());
    };
    return waypoints.empty() ? nullptr : std::ranges::min(waypoints, {}, distanceTo);
}

void WaypointHandler::ValidateAllPaths() {
    for (Waypoint* waypoint : Owner().GetAll<Waypoint>()) waypoint->ValidatePaths();
    UpdateWaypointNames();
    DevDebug::Log("Validation finished.");
}

void WaypointHandler::ValidateAllWaypoints() {
    for (Waypoint* waypoint : Owner().GetAll<Waypoint>()) {
        waypoint->RemoveNonUniquePaths();
        waypoint->RemoveEqualPaths();
    }
    UpdateWaypointNames();
}

void WaypointHandler::UpdateWaypointNames() {
    int number = 0;
    for (Waypoint* waypoint : Owner().GetAll<Waypoint>()) {
        const int paths = waypoint->Paths.size();
        waypoint->Owner().Name = Format("Waypoint {0} ({1} {2})", ++number, paths, paths == 1 ? "path" : "paths");
    }
}
