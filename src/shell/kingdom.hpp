#pragma once
#include <string>

#include "engine/core/describe.hpp"

class RegionData;
class TownData;

// How often the player has started the game or come back to it. It is saved with his kingdom.
class GameStarts {
public:
    static constexpr auto Version = "GameStarts_v1";

    void Increase() { ++count; }
    int Count() const { return count; }

private:
    int count = 0;
    DESCRIBE(GameStarts, (count))
};

// What the base scene needs of the kingdom to start it. Its towns and its level are there from the beginning.
class IKingdom {
public:
    virtual ~IKingdom() = default;

    // None if there is no such thing. A region goes by the number of its RegionName.
    virtual RegionData* FindRegion(int region) = 0;
    virtual TownData* FindTown(int region, const std::string& locationID) = 0;

    virtual GameStarts& Starts() = 0;
};
