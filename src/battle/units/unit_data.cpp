#include "unit_data.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_creation_data.hpp"
#include "foundation/config/unit_sections.hpp"

namespace SFL::Clashes {

const UnitData* UnitSettings::Find(std::string_view id) const {
    const auto found = std::ranges::find(Units, id, &UnitData::Id);
    return found == Units.end() ? nullptr : &*found;
}

std::string IdOf(const Card& card) { return card && card->UnitData ? card->UnitData->Id : "NULL"; }

Card CreateCard(const UnitData& kind, int level, const ConfigService& config) {
    return std::make_shared<UnitTemplate>(UnitTemplate{&kind, config.GetUnitCreationData(kind.Id, level)});
}

// The highest level that the card can reach, plus the highest bonus of a deck slot.
static int highestLevelOf(const std::string& id, const ConfigService& config) {
    const UnitCollectionDataConfig& collection = Section<UnitCollectionDataConfig>(config);
    int slotBonus = 0;
    for (const UnitSlotConfig& slot : collection.StartSlotConfigs) {
        const int slotLevel = std::max(collection.MaxSlotLevel, slot.StartSlotLevel);
        slotBonus = std::max(slotBonus, slotLevel * slot.UnitLevelBonusPerSlotLevel);
    }
    return std::max(config.GetMaxUnitLevel(config.GetUnitLevelData(id)._quality) - 1, 0) + slotBonus;
}

Card CreateCheckedCard(const UnitSettings& units, const std::string& id, int level, const ConfigService& config) {
    const UnitData* kind = units.Find(id);
    if (!kind) {
        engine::LogError("No Unit with id " + id + " fround in UnitSettings.");
        return nullptr;
    }
    const int reachable = std::clamp(level, 0, highestLevelOf(id, config));
    if (reachable != level) engine::LogError("The level " + std::to_string(level) + " of " + id + " is out of range.");
    return CreateCard(*kind, reachable, config);
}

}
