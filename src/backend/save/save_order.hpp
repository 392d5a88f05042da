#pragma once
#include <optional>

#include "engine/records/json.hpp"

// Tells two save games apart when two devices play at the same time. The game and its server use it.
struct SaveOrder {
    static constexpr auto Key = "SaveCounts";  // the record of the save game that holds the counts

    std::optional<std::string> DeviceId;  // the device that has saved it last
    std::string Counts;                   // how many saves of each device it includes, as JSON

    // False if the other one was saved by a device whose last save is missing here. To store this one would lose it.
    // An older version of the game does not count its saves, so nothing is known about them.
    bool Includes(const SaveOrder& other) const {
        return !DeviceId || !savesOf(*DeviceId) || IncludesLastSaveOf(other);
    }
    bool IncludesLastSaveOf(const SaveOrder& other) const {
        if (!other.DeviceId) return true;
        const std::optional<std::int64_t> included = savesOf(*other.DeviceId);
        return included && *included >= other.savesOf(*other.DeviceId).value_or(0);
    }

private:
    std::optional<std::int64_t> savesOf(const std::string& device) const try {
        const engine::Json counts = engine::Json::Parse(Counts);
        const engine::Json* const count = counts.Find(device);
        return count ? std::optional(std::strtoll(count->Text.c_str(), nullptr, 10)) : std::nullopt;
    } catch (const engine::JsonError&) {
        return std::nullopt;
    }
};
