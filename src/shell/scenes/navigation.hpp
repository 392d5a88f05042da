#pragma once
#include "scene_data.hpp"

// The way into the towns.
class ITownNavigation {
public:
    virtual ~ITownNavigation() = default;

    // Asking for them counts as setting out: the town is the current one from then on.
    virtual SceneLoadingOperations GetNavigateToTownOperations(TownData& town) = 0;
    virtual void NavigateToTown(TownData& town) = 0;
    virtual void NavigateToLastTown() = 0;

    // The first town with that layout, if any. A development build founds it if need be; any other throws then.
    virtual TownData* PrepareTownShownIn(const std::string& scene) = 0;
};

// The way to the kingdom map.
class IKingdomNavigation {
public:
    virtual ~IKingdomNavigation() = default;

    virtual SceneLoadingOperations GetNavigateToKingdomOperations() = 0;  // no town is current from then on
    virtual void NavigateToKingdom() = 0;
};
