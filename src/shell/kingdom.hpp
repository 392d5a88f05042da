#pragma once
#include <string>

#include "engine/core/describe.hpp"

class RegionData;
class TownData;

// How often the player has started the game or come back to it. It is saved with the kingdom.
class GameStarts {
public:
    static constexpr auto Version = "GameStarts_v1";

    void Increase() { ++count; }
    int Count() const { return count; }

private:
    int count = 0;
    DESCRIBE(GameStarts, (count))
};

// What the base scene needs to know about the kingdom at the start.
class IKingdom {
public:
    virtual ~IKingdom() = default;

    // These two methods return null if there is no such region or town. `region` is the number of a RegionName.
    virtual RegionData* FindRegion(int region) = 0;
    virtual TownData* FindTown(int region, const std::string& locationID) = 0;

    // The first town that is shown in this scene, or null. Throws if that town is not built.
    virtual TownData* FindTownShownIn(const std::string& scene) = 0;

    virtual GameStarts& Starts() = 0;
};
