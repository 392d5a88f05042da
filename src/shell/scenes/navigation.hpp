#pragma once
#include "scene_data.hpp"

// Takes the player into a town.
class ITownNavigation {
public:
    virtual ~ITownNavigation() = default;

    // Makes the town the current one at once, so load the returned scenes right away.
    virtual SceneLoadingOperations GetNavigateToTownOperations(TownData& town) = 0;
    virtual void NavigateToTown(TownData& town) = 0;
    virtual void NavigateToLastTown() = 0;
};

// Takes the player to the kingdom map.
class IKingdomNavigation {
public:
    virtual ~IKingdomNavigation() = default;

    virtual SceneLoadingOperations GetNavigateToKingdomOperations() = 0;  // leaves the current town at once
    virtual void NavigateToKingdom() = 0;
};
