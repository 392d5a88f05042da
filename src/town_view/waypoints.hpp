#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/core/shape_random.hpp"

class Waypoint;

// A way from one waypoint to another. It may lead over further ones.
struct Path {
    std::vector<engine::Ref<Waypoint>> Waypoints;  // in walking order; at least two

    Waypoint& Target() const { return *Waypoints.back(); }
    bool IsReverse(const Path& other) const;
    // Gives a random point near each waypoint, so that not everybody walks on the same line.
    std::vector<glm::vec3> CreateActualPath(engine::ShapeRandom& random) const;

    bool operator==(const Path&) const = default;
};

// A place in the streets to which people walk.
class Waypoint : public engine::Component {
public:
    std::vector<Path> Paths;   // the paths that begin here
    float AreaRadius = 0.65f;  // metres along x and z within which people pass the waypoint

    // Avoids the way back if there is another one. Returns null if no path begins here.
    const Path* GetRandomPath(const Path* lastPath, engine::ShapeRandom& random) const;
    const Path* GetPathByTargetWaypoint(const Waypoint& target) const;
    const Path* FindCorrespondingReversePath(const Path& path) const;

    // For tools that change the streets while a scene is shown.
    void RemovePath(const Path& path);
    void RemoveEmptyPaths();      // removes paths of which fewer than two waypoints still exist
    void RemoveNonUniquePaths();  // removes paths that were created with fewer than two waypoints
    void RemoveEqualPaths();      // removes copies of the same path
    void ValidatePaths();         // removes waypoints that were destroyed
    std::string GetNameWithoutPaths() const { return Owner().Name.substr(0, Owner().Name.find(" (")); }

private:
    DESCRIBE(Waypoint, (AreaRadius))
};

// The streets of a town: the waypoints beneath its node, and the ways between them.
//     "WaypointHandler": { "_ways": [["#Market", "#Church"], ["#Market", "#Bend", "#Mill"]] }
class WaypointHandler : public engine::Component {
public:
    // Creates the paths of each way in both directions, and returns the mistakes in the design data.
    std::vector<std::string> ConnectWaypoints();

    // Considers only waypoints with paths; null if there is none.
    Waypoint* GetClosestWaypoint(const glm::vec3& position) const;

    // These handle all waypoints. They also name each one by its number and its paths: "Waypoint 3 (2 paths)".
    void ValidateAllPaths();
    void ValidateAllWaypoints();
    void UpdateWaypointNames();

private:
    std::vector<std::vector<engine::Ref<Waypoint>>> _ways;
    DESCRIBE(WaypointHandler, (_ways))
};
