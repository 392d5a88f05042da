#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/core/shape_random.hpp"

class Waypoint;

// A way from one waypoint to another one, perhaps over some more.
struct Path {
    std::vector<engine::Ref<Waypoint>> Waypoints;  // in walking order; at least two

    Waypoint& Target() const { return *Waypoints.back(); }
    bool IsReverse(const Path& other) const;
    // A point near each waypoint, other ones every time, so that people do not walk on one line.
    std::vector<glm::vec3> CreateActualPath(engine::ShapeRandom& random) const;

    bool operator==(const Path&) const = default;
};

// A place in the streets that people walk to.
class Waypoint : public engine::Component {
public:
    std::vector<Path> Paths;   // that begin here
    float AreaRadius = 0.65f;  // how far along x and z people miss it

    // Leads back only if nothing else leads on. None if no path begins here.
    const Path* GetRandomPath(const Path* lastPath, engine::ShapeRandom& random) const;
    const Path* GetPathByTargetWaypoint(const Waypoint& target) const;
    const Path* FindCorrespondingReversePath(const Path& path) const;

    // For tools that change the streets of a running scene. What they repair, they log.
    void RemovePath(const Path& path);
    void RemoveEmptyPaths();      // that have lost all waypoints but one
    void RemoveNonUniquePaths();  // that never had more than one
    void RemoveEqualPaths();      // but the first of each kind
    void ValidatePaths();         // forgets waypoints that are gone
    std::string GetNameWithoutPaths() const { return Owner().Name.substr(0, Owner().Name.find(" (")); }

private:
    DESCRIBE(Waypoint, (AreaRadius))
};

// The streets of a town as its people know them: the waypoints beneath its node, and the ways between them.
//     "WaypointHandler": { "_ways": [["#Market", "#Church"], ["#Market", "#Bend", "#Mill"]] }
class WaypointHandler : public engine::Component {
public:
    // Gives the ends of each way a path to each other, and tells what is wrong with the ways.
    std::vector<std::string> ConnectWaypoints();

    Waypoint* GetClosestWaypoint(const glm::vec3& position) const;  // from which a path leads on; or none

    // The same for all waypoints. Each is named by its place in the list and its paths: "Waypoint 3 (2 paths)".
    void ValidateAllPaths();
    void ValidateAllWaypoints();
    void UpdateWaypointNames();

private:
    std::vector<std::vector<engine::Ref<Waypoint>>> _ways;
    DESCRIBE(WaypointHandler, (_ways))
};
