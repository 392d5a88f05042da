#include "waypoints.hpp"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <ranges>

bool Path::IsReverse(const Path& other) const {
    return std::ranges::equal(Waypoints, other.Waypoints | std::views::reverse);
}

std::vector<glm::vec3> Path::CreateActualPath(engine::Random& random) const {
    std::vector<glm::vec3> points;
    for (const auto& waypoint : Waypoints) {
        const glm::vec3 aside{random.Between(-1, 1), 0, random.Between(-1, 1)};
        points.push_back(waypoint->Owner().Position() + aside * waypoint->AreaRadius);
    }
    return points;
}

const Path* Waypoint::GetRandomPath(const Path* lastPath, engine::Random& random) const {
    if (Paths.empty()) return nullptr;
    const std::size_t first = std::lrint(random.Between(0, Paths.size() - 1));
    for (std::size_t step = 0; step < Paths.size(); ++step) {
        const Path& path = Paths[(first + step) % Paths.size()];
        if (!lastPath || !path.IsReverse(*lastPath)) return &path;
    }
    return &Paths[first];
}

const Path* Waypoint::GetPathByTargetWaypoint(const Waypoint& target) const {
    const auto path = std::ranges::find_if(Paths, [&](const Path& each) { return &each.Target() == &target; });
    return path == Paths.end() ? nullptr : &*path;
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
