#pragma once
#include "battle/units/unit_data.hpp"
#include "engine/core/container.hpp"
#include "foundation/config/config_service.hpp"
#include "military/records/collection_data.hpp"

class KingdomData;

// Answers every question about a unit card by its id. An id without a card or a kind is logged, and answered with
// none, -1 or false; asking for the values of a unit that the configuration lacks throws.
class MilitaryService {
public:
    using UnitData = SFL::Clashes::UnitData;

    // Gives the collection a card of every kind.
    MilitaryService(MilitaryCollectionData& collection, const SFL::Clashes::UnitSettings& units,
                    const ConfigService& config, KingdomData& kingdom);

    // Whether the id has a card, a kind and values. A saved or a foreign deck may name others. Logs nothing.
    bool IsKnown(std::string_view id) const;
    std::vector<MilitaryCardData*> Cards() const;  // the known ones, in the order of the collection

    MilitaryCardData* GetCardDataByID(std::string_view id) const;
    int GetLevelByID(std::string_view id) const;
    bool IsCardUnlocked(std::string_view id) const;
    bool IsCardUnlockable(std::string_view id) const;  // the kingdom has the level, whether it is unlocked or not
    void SetLockStatusForID(std::string_view id, bool unlocked);
    int GetUnlockLevelByID(std::string_view id) const { return _config.GetUnitUnlockLevel(id); }

    const UnitData* GetUnitDataByID(std::string_view id) const;
    engine::AssetName<engine::Sprite> GetCardImageByID(std::string_view id) const;

    UnitCreationData GetUnitCreationDataByID(std::string_view id) const;
    UnitCreationData GetUnitCreationDataByIDAndSlotIndex(std::string_view id, int slotIndex) const;
    UnitCreationData GetUnitCreationDataByIDAndLevel(std::string_view id, int level) const;
    int GetManaCostByID(std::string_view id) const { return GetUnitCreationDataByID(id).Manacost; }
    int GetSlotLevelBonus(int slotIndex) const;  // the card levels that a slot adds; 0 where there is no slot

    MilitaryDeckData& GetOffenseDeck() const { return _collection.OffenseDeck; }
    OpponentDeckData CreateDefense() const;  // the attack deck as other players fight it

private:
    MilitaryCollectionData& _collection;
    const SFL::Clashes::UnitSettings& _units;
    const ConfigService& _config;
    KingdomData& _kingdom;
};

// Unlocks, at every start, the cards that all players have from the beginning.
class CardUnlockHandler : public engine::Hooks {
public:
    CardUnlockHandler(MilitaryService& military, const ConfigService& config) : _military(military), _config(config) {}

private:
    void Initialize() override;

    MilitaryService& _military;
    const ConfigService& _config;
};

// The highest values that any unit reaches at its top level.
struct UnitMaxUpgradeValuesService {
    UnitMaxUpgradeValuesService(const SFL::Clashes::UnitSettings& units, const ConfigService& config);

    int MaxLevel = 0;  // of the last kind
    float DmgTroops = 0, DmgCastle = 0, Healthpoints = 0, Range = 0, Speed = 0;
};
