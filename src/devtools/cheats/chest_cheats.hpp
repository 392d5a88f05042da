#pragma once
#include "cheat_list.hpp"
#include "military/chests/chest_inventory.hpp"

// Cheats that add a chest in the same way as a won fight.
struct ChestCheatService : engine::Hooks {
    ChestCheatService(CheatList& list, SFL::Inventory::IClashInventoryService& chests) {
        for (const std::string number : {"1", "2", "3"}) {
            const auto add = [&chests, number] { chests.AddChest("chest" + number); };
            list.Buttons.push_back({"AddChest" + number, "Chest " + number, add});
        }
    }
};
