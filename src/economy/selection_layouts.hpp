#pragma once
#include "kingdom_data.hpp"

// An old layout of ObjectSelectionData, with an additional name. Save games no longer contain it, but tools can still
// read it, and can convert the current layout to it.
struct ObjectSelectionData_v2 {
    static constexpr auto Version = "ObjectSelectionData_v2";
    using Previous = ObjectSelectionData;

    ObjectSelectionData_v2() = default;
    explicit ObjectSelectionData_v2(const Previous& other)
        : SelectedObjectSelectableID(other.SelectedObjectSelectableID),
          SelectedObjectName(other.SelectedObjectSelectableID + "_Name") {}

    std::string SelectedObjectSelectableID;
    std::string SelectedObjectName;

    DESCRIBE(ObjectSelectionData_v2, (SelectedObjectSelectableID, SelectedObjectName))
};
