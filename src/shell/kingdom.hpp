#pragma once
#include <string>

#include "engine/describe.hpp"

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

// What the base scene needs of the kingdom to start it.
class IKingdom {
public:
    virtual ~IKingdom() = default;

    // Brings the saved regions, towns, producers and trade roads to life, and makes those that are not there yet.
    virtual void Build() = 0;
    virtual void CalculateKingdomLevel() = 0;

    // None if there is no such thing. A region goes by the number of its RegionName.
    virtual RegionData* FindRegion(int region) = 0;
    virtual TownData* FindTown(int region, const std::string& locationID) = 0;

    virtual GameStarts& Starts() = 0;
};
