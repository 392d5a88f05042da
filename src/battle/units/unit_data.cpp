#include "unit_data.hpp"

namespace SFL::Clashes {

const UnitData* UnitSettings::Find(std::string_view id) const {
    const auto found = std::ranges::find(Units, id, &UnitData::Id);
    return found == Units.end() ? nullptr : &*found;
}

Card CreateCard(const UnitData& kind, int level, const ConfigService& config) {
    return std::make_shared<UnitTemplate>(UnitTemplate{&kind, config.GetUnitCreationData(kind.Id, level)});
}

}
