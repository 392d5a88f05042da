#pragma once
#include <map>
#include <optional>

#include "engine/core/describe.hpp"

// A whole save game: the text of every record by its key.
struct LocalData {
    static constexpr auto TypeName = "Velmora.LocalData";
    static constexpr auto Version = "LocalData_v1";

    std::optional<std::string> DeviceId;  // that has saved it last
    std::map<std::string, std::string> Data;
    std::int64_t Increment = 0;  // how many saves of this run it has behind it; never stored
    DESCRIBE(LocalData, (DeviceId, Data))
};
