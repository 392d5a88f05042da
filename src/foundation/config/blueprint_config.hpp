#pragma once
#include "engine/core/describe.hpp"
#include "foundation/ordered_map.hpp"

struct BluePrintPartConfig {
    int rarity = 1;  // its weight in the draw
    bool canDrop = true;
    DESCRIBE(BluePrintPartConfig, (rarity, canDrop))
};

struct BluePrintConfig {
    std::string id = "bluePrint";  // the name of the ProducerType that it boosts
    float producerBoost = 2;
    int sprite = 0;
    int index = 0;
    int timeToAssemble = 60;  // seconds
    OrderedMap<int, BluePrintPartConfig> parts = {{0, {}}, {1, {}}, {2, {}}, {3, {}}};

    std::string ToString() const;
    DESCRIBE(BluePrintConfig, (id, producerBoost, sprite, index, timeToAssemble, parts))
};
