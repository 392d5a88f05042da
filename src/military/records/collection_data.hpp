#pragma once
#include <deque>

#include "deck_data.hpp"
#include "foundation/observable.hpp"

// The player's card of one kind of unit.
struct MilitaryCardData {
    static constexpr auto Version = "MilitaryCardData_v1";

    std::string CardID;
    Observable<int> Level = 0;  // from 0; screens show one more
    Observable<bool> Unlocked = false;
    Observable<bool> UnlockableOverlaySeen = false;  // he was told that he can unlock it

    DESCRIBE(MilitaryCardData, (CardID, Level, Unlocked, UnlockableOverlaySeen))
};

// A position of the attack deck. Its level raises the card that lies in it.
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

// The slots of the attack deck, and how many upgrades were bought for them.
class UnitSlotsData {
public:
    static constexpr auto Version = "UnitSlotsData_v1";

    Observable<std::map<int, int>> SlotsUpgradedAmount;  // single upgrades, by the level from which they were bought
    std::deque<UnitSlotData> UnitSlotDatas;              // a slot stays where it is when others are added

    Observable<int>& UpgradedAmount() { return _upgradedAmount; }  // upgrades of groups
    int GetSlotUpgradeAmount(int slotLevel) const;
    void ChangeSlotUpgradeAmount(int slotLevel, int amount);

private:
    Observable<int> _upgradedAmount;
    DESCRIBE(UnitSlotsData, (SlotsUpgradedAmount, UnitSlotDatas, _upgradedAmount))
};

// The collection as it was saved before slots had levels.
struct MilitaryCollectionData_v1 {
    static constexpr auto Version = "MilitaryCollectionData_v1";

    std::deque<MilitaryCardData> CardCollection;
    MilitaryDeckData OffenseDeck;

    DESCRIBE(MilitaryCollectionData_v1, (CardCollection, OffenseDeck))
};

// The player's cards, his attack deck and its slots.
struct MilitaryCollectionData {
    static constexpr auto Version = "MilitaryCollectionData_v2";
    using Previous = MilitaryCollectionData_v1;

    MilitaryCollectionData() = default;
    explicit MilitaryCollectionData(Previous older)
        : CardCollection(std::move(older.CardCollection)), OffenseDeck(std::move(older.OffenseDeck)) {}

    std::deque<MilitaryCardData> CardCollection;  // a card stays where it is when others are added
    MilitaryDeckData OffenseDeck;
    ::UnitSlotsData UnitSlotsData;

    MilitaryCardData* FindCard(std::string_view id);
    void CreateCollection(const std::vector<std::string>& unitIds);  // appends a locked card for each kind without one
    void ResetCollection() { CardCollection.clear(); }

    DESCRIBE(MilitaryCollectionData, (CardCollection, OffenseDeck, UnitSlotsData))
};

// Gives a new player the start deck, and an old one the positions and slots that the configuration has gained.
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
