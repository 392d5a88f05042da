#pragma once
#include "battle/units/unit_data.hpp"
#include "engine/core/container.hpp"
#include "foundation/config/config_service.hpp"
#include "military/records/collection_data.hpp"

class KingdomData;

// Answers questions about a card by its unit id. For an unknown id, it logs an error and returns null, -1 or false. It
// throws if the configuration lacks the values of a unit.
class MilitaryService {
public:
    using UnitData = SFL::Clashes::UnitData;

    // Adds missing cards to the collection, so that there is one for every unit.
    MilitaryService(MilitaryCollectionData& collection, const SFL::Clashes::UnitSettings& units,
                    const ConfigService& config, KingdomData& kingdom);

    // True if the id has a card, a unit and values in the configuration. Saved decks and those of other players may
    // have unknown ids. It logs nothing.
    bool IsKnown(std::string_view id) const;
    std::vector<MilitaryCardData*> Cards() const;  // all cards with a known id, in the order of the collection

    MilitaryCardData* GetCardDataByID(std::string_view id) const;
    int GetLevelByID(std::string_view id) const;
    bool IsCardUnlocked(std::string_view id) const;
    // True if the kingdom's level is high enough, even for a card that is unlocked already.
    bool IsCardUnlockable(std::string_view id) const;
    void SetLockStatusForID(std::string_view id, bool unlocked);
    int GetUnlockLevelByID(std::string_view id) const { return _config.GetUnitUnlockLevel(id); }

    const UnitData* GetUnitDataByID(std::string_view id) const;
    engine::AssetName<engine::Sprite> GetCardImageByID(std::string_view id) const;
    const engine::Clip* GetAnimatorOverrideControllerByID(std::string_view id) const;  // the motion for a large card

    UnitCreationData GetUnitCreationDataByID(std::string_view id) const;
    UnitCreationData GetUnitCreationDataByIDAndSlotIndex(std::string_view id, int slotIndex) const;
    UnitCreationData GetUnitCreationDataByIDAndLevel(std::string_view id, int level) const;
    int GetManaCostByID(std::string_view id) const { return GetUnitCreationDataByID(id).Manacost; }
    // The levels that the slot adds to its card; 0 if there is no such slot.
    int GetSlotLevelBonus(int slotIndex) const;

    MilitaryDeckData& GetOffenseDeck() const { return _collection.OffenseDeck; }
    OpponentDeckData CreateDefense() const;  // the attack deck in the form in which other players fight against it

private:
    MilitaryCollectionData& _collection;
    const SFL::Clashes::UnitSettings& _units;
    const ConfigService& _config;
    KingdomData& _kingdom;
};

// At every start, unlocks the cards that all players have from the beginning.
class CardUnlockHandler : public engine::Hooks {
public:
    CardUnlockHandler(MilitaryService& military, const ConfigService& config) : _military(military), _config(config) {}

private:
    void Initialize() override;

    MilitaryService& _military;
    const ConfigService& _config;
};

// The highest value of each kind that any unit reaches at its top level.
struct UnitMaxUpgradeValuesService {
    UnitMaxUpgradeValuesService(const SFL::Clashes::UnitSettings& units, const ConfigService& config);

    int MaxLevel = 0;  // highest level of the last unit in UnitSettings
    float DmgTroops = 0, DmgCastle = 0, Healthpoints = 0, Range = 0, Speed = 0;
};
