#pragma once
#include <deque>

#include "deck_data.hpp"
#include "foundation/observable.hpp"

// The player's card of one kind of unit.
struct MilitaryCardData {
    static constexpr auto Version = "MilitaryCardData_v1";
    static constexpr auto Identity = "CardID";

    std::string CardID;
    Observable<int> Level = 0;  // starts at 0; the screens show it plus 1
    Observable<bool> Unlocked = false;
    Observable<bool> UnlockableOverlaySeen = false;  // the player was told that the card can be unlocked

    DESCRIBE(MilitaryCardData, (CardID, Level, Unlocked, UnlockableOverlaySeen))
};

// A position of the attack deck. Its level raises the level of the card in it.
class UnitSlotData {
public:
    static constexpr auto Version = "UnitSlotData_v1";

    explicit UnitSlotData(int level = 0) : _level(level) {}
    Observable<int>& Level() { return _level; }
    const Observable<int>& Level() const { return _level; }

private:
    Observable<int> _level;
    DESCRIBE(UnitSlotData, (_level))
};

// The slots of the attack deck, and how many upgrades the player has bought for them.
class UnitSlotsData {
public:
    static constexpr auto Version = "UnitSlotsData_v1";

    // Number of upgrades of single slots, by the slot's level before the upgrade.
    Observable<std::map<int, int>> SlotsUpgradedAmount;
    std::deque<UnitSlotData> UnitSlotDatas;  // a deque, because pointers to slots must stay valid when others are added

    Observable<int>& UpgradedAmount() { return _upgradedAmount; }  // number of upgrades of slot groups
    int GetSlotUpgradeAmount(int slotLevel) const;
    void ChangeSlotUpgradeAmount(int slotLevel, int amount);

private:
    Observable<int> _upgradedAmount;
    DESCRIBE(UnitSlotsData, (SlotsUpgradedAmount, UnitSlotDatas, _upgradedAmount))
};

// The format in which the collection was saved before slots had levels.
struct MilitaryCollectionData_v1 {
    static constexpr auto Version = "MilitaryCollectionData_v1";

    std::deque<MilitaryCardData> CardCollection;
    MilitaryDeckData OffenseDeck;

    DESCRIBE(MilitaryCollectionData_v1, (CardCollection, OffenseDeck))
};

// The player's cards, their attack deck and its slots.
struct MilitaryCollectionData {
    static constexpr auto Version = "MilitaryCollectionData_v2";
    using Previous = MilitaryCollectionData_v1;

    MilitaryCollectionData() = default;
    explicit MilitaryCollectionData(Previous older)
        : CardCollection(std::move(older.CardCollection)), OffenseDeck(std::move(older.OffenseDeck)) {}

    // A deque, because pointers to cards must stay valid when others are added.
    std::deque<MilitaryCardData> CardCollection;
    MilitaryDeckData OffenseDeck;
    ::UnitSlotsData UnitSlotsData;

    MilitaryCardData* FindCard(std::string_view id);
    void CreateCollection(const std::vector<std::string>& unitIds);  // adds a locked card for each unit that has none
    void ResetCollection() { CardCollection.clear(); }

    DESCRIBE(MilitaryCollectionData, (CardCollection, OffenseDeck, UnitSlotsData))
};

// Gives a new player the start deck. For existing players, it adds the positions and slots that are new in the
// configuration.
class MilitaryCollectionDataRepository
    : public GenericDataRepository<MilitaryCollectionData, SaveKey::MilitaryCollectionData> {
public:
    MilitaryCollectionDataRepository(Repositories& all, const ConfigService& config)
        : GenericDataRepository(all), _config(config) {}

private:
    void LoadDataSpecific() override;
    void completeDeck();

    const ConfigService& _config;
};
