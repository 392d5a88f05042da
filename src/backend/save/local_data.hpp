#pragma once
#include <map>
#include <optional>

#include "engine/core/describe.hpp"
#include "save_order.hpp"

// A whole save game: the text of every record by its key.
struct LocalData {
    static constexpr auto TypeName = "Velmora.LocalData";
    static constexpr auto Version = "LocalData_v1";

    std::optional<std::string> DeviceId;  // the device that has saved it last
    std::map<std::string, std::string> Data;
    std::int64_t Increment = 0;  // number of saves in this run that it includes; never stored

    void CountSaveOf(const std::string& device);
    SaveOrder Order() const;

    DESCRIBE(LocalData, (DeviceId, Data))
};
