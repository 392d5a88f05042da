#pragma once
#include "engine/core/describe.hpp"

// The ids of selectable objects in the save game. For a worker building, the name of its node is appended.
// clang-format off
enum class SelectableID {
    Unset, RegionTown, TownHall, WorkerBuilding, Farm, Mill, Bakery, Woodcutter, Sawmill, Mine, Smith, Well, Church,
    Inventor, Tavern, Casino, Fisher, Artist, Bank, Alchemist, Medic, Sheepfarm, Tailor,
    DragonIslandTeaser = 10000, IslandSettingTeaser
};
// clang-format on
BOOST_DESCRIBE_ENUM(SelectableID, Unset, RegionTown, TownHall, WorkerBuilding, Farm, Mill, Bakery, Woodcutter, Sawmill,
                    Mine, Smith, Well, Church, Inventor, Tavern, Casino, Fisher, Artist, Bank, Alchemist, Medic,
                    Sheepfarm, Tailor, DragonIslandTeaser, IslandSettingTeaser)
