#pragma once
#include "kingdom_data.hpp"

// A layout of the selection that also had a name. No save holds it any more; tools read it, and the present one into
// it.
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
