/*
 * Answers questions about cards by joining the player's collection with the unit settings and the
 * config, using the card's id as the key. The constructor first has the collection created from
 * the ids of the units, and later lookups rely on that. Levels come from the collection, slot
 * bonuses from config and slot data together, and the finished unit values from the config. The
 * two classes at the end use the same sources to unlock starting cards and to find the highest
 * unit values.
 */
#include "military_service.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"
#include "foundation/text_tools.hpp"

using SFL::Clashes::UnitData;
using SFL::Clashes::UnitSettings;

MilitaryService::MilitaryService(MilitaryCollectionData& collection, const UnitSettings& units,
                                 const ConfigService& config, KingdomData& kingdom)
    : _collection(collection), _units(units), _config(config), _kingdom(kingdom) {
    std::vector<std::string> ids;
    for (const UnitData& unit : units.Units) ids.push_back(unit.Id);
    collection.CreateCollection(ids);
}

bool MilitaryService::IsKnown(std::string_view id) const {
    // A card must be present in all four sources. Saved cards that lack a unit or its config are
    // thus left out of Cards() instead of failing in a later lookup.
    return _collection.FindCard(id) && _units.Find(id) &&
           Section<UnitLevelDataConfig>(_config)._unitLevelData.contains(id) &&
           Section<UnitCollectionDataConfig>(_config)._unitCollectionData.contains(id);
}

std::vector<MilitaryCardData*> MilitaryService::Cards() const {
    std::vector<MilitaryCardData*> known;
    for (MilitaryCardData& card : _collection.CardCollection)
        if (IsKnown(card.CardID)) known.push_back(&card);
    // The pointers lead to the stored cards, so a change made through them changes the collection.
    return known;
}

MilitaryCardData* MilitaryService::GetCardDataByID(std::string_view id) const {
    MilitaryCardData* card = _collection.FindCard(id);
    // A missing card is logged here and returned as null, so the callers have to test the pointer
    // but need no message of their own.
    if (!card) engine::LogError(Format("No Card with ID {0} found.", id));
    return card;
}

int MilitaryService::GetLevelByID(std::string_view id) const {
    const MilitaryCardData* card = GetCardDataByID(id);
    // -1 marks a missing card, which keeps it apart from a card at level 0.
    return card ? *card->Level : -1;
}

bool MilitaryService::IsCardUnlocked(std::string_view id) const {
    const MilitaryCardData* card = GetCardDataByID(id);
    return card && *card->Unlocked;
}

bool MilitaryService::IsCardUnlockable(std::string_view id) const {
    // The kingdom's level may equal the unlock level. This says nothing about whether the card is
    // already unlocked.
    return GetCardDataByID(id) && *_kingdom.Level >= GetUnlockLevelByID(id);
}

void MilitaryService::SetLockStatusForID(std::string_view id, bool unlocked) {
    if (MilitaryCardData* card = GetCardDataByID(id)) card->Unlocked = unlocked;
}

const UnitData* MilitaryService::GetUnitDataByID(std::string_view id) const {
    const UnitData* unit = _units.Find(id);
    if (!unit) engine::LogError(Format("No Unit with id {0} fround in UnitSettings.", id));
    return unit;
}

engine::AssetName<engine::Sprite> MilitaryService::GetCardImageByID(std::string_view id) const {
    if (const UnitData* unit = _units.Find(id)) return unit->Image;
    engine::LogError(Format("No unit with ID {0} found.", id));
    return {};
}

const engine::Clip* MilitaryService::GetAnimatorOverrideControllerByID(std::string_view id) const {
    if (const UnitData* unit = _units.Find(id)) return unit->UiAnimationController.Get();
    engine::LogError(Format("No unit with ID {0} found.", id));
    return nullptr;
}

UnitCreationData MilitaryService::GetUnitCreationDataByID(std::string_view id) const {
    return GetUnitCreationDataByIDAndLevel(id, GetLevelByID(id));
}

UnitCreationData MilitaryService::GetUnitCreationDataByIDAndSlotIndex(std::string_view id, int slotIndex) const {
    // The slot's bonus is added to the card's own level: level 4 in a slot with a bonus of 2 gives
    // the values of level 6.
    return GetUnitCreationDataByIDAndLevel(id, GetLevelByID(id) + GetSlotLevelBonus(slotIndex));
}

UnitCreationData MilitaryService::GetUnitCreationDataByIDAndLevel(std::string_view id, int level) const {
    return _config.GetUnitCreationData(id, level);
}

int MilitaryService::GetSlotLevelBonus(int slotIndex) const {
    const auto& configs = Section<UnitCollectionDataConfig>(_config).StartSlotConfigs;
    const auto& slots = _collection.UnitSlotsData.UnitSlotDatas;
    // The index must exist in both the config and the player's slots, whose lengths may differ;
    // otherwise there is no bonus. std::ssize is signed, so the comparisons with an int are sound.
    if (slotIndex < 0 || slotIndex >= std::ssize(configs) || slotIndex >= std::ssize(slots)) return 0;
    // With 2 bonus levels per slot level, a slot at level 3 gives 6.
    return configs[slotIndex].UnitLevelBonusPerSlotLevel * *slots[slotIndex].Level();
}

OpponentDeckData MilitaryService::CreateDefense() const {
    OpponentDeckData defense;
    for (const std::string& id : GetOffenseDeck().MandatoryCards) {
        const MilitaryCardData* card = _collection.FindCard(id);
        // The size before the insertion is the card's position in the row, and so its slot.
        const int slotIndex = int(defense.Deck.size());
        // An id without a card is still added, with level 0. Skipping it would move the following
        // cards to other slots and give them the wrong bonus.
        defense.Deck.push_back({id, card ? *card->Level + GetSlotLevelBonus(slotIndex) : 0});
    }
    return defense;
}

void CardUnlockHandler::Initialize() {
    // Sets the flag but never clears it, so cards that the player has unlocked later stay
    // unlocked.
    for (MilitaryCardData* card : _military.Cards())
        if (_config.IsUnitUnlockedFromBeginning(card->CardID)) card->Unlocked = true;
}

UnitMaxUpgradeValuesService::UnitMaxUpgradeValuesService(const UnitSettings& units, const ConfigService& config) {
    for (const UnitData& unit : units.Units) {
        // The highest level is one below the config's number: 10 gives 9.
        MaxLevel = config.GetMaxUnitLevel(config.GetUnitLevelData(unit.Id)._quality) - 1;
        const UnitCreationData top = config.GetUnitCreationData(unit.Id, MaxLevel);
        // Each maximum is taken on its own, so they can come from different units. One with 50
        // damage and 200 hitpoints and another with 30 and 400 give 50 and 400.
        DmgTroops = std::max(DmgTroops, top.UnitDamage);
        DmgCastle = std::max(DmgCastle, top.CastleDamage);
        Healthpoints = std::max(Healthpoints, top.MaxHitpoints);
        Range = std::max(Range, float(top.Reach));
        Speed = std::max(Speed, float(top.Movement));
    }
}
