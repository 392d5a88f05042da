#pragma once
// The kingdom as it is played and saved: regions, their towns, and the towns' producers. Views read and watch these
// records, services change them. They stay where they are for the whole run. All moments in them are in UTC.
// What a save game holds and the templates no longer name is kept in the maps, but the getters pass it over.
#include <deque>
#include <glm/vec3.hpp>

#include "currency.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"
#include "templates.hpp"
#include "user_data.hpp"

class ISelectableObject;
class KingdomData;
class RegionData;
class TownData;
struct TownKey;

// What the player has tapped last in a town or on the map.
struct ObjectSelectionData {
    static constexpr auto Version = "ObjectSelectionData_v1";

    std::string SelectedObjectSelectableID;  // empty for nothing
    Observable<engine::Ref<ISelectableObject>> SelectedObject;
    bool FocusBuilding = true;
    bool PlaySelectionSound = true;

    DESCRIBE(ObjectSelectionData, (SelectedObjectSelectableID))
};

// Where the player has left the camera of a town or of the map.
struct CameraSaveData {
    static constexpr auto Version = "CameraSaveData_v1";

    glm::vec3 Position{0};  // zero: nothing is saved
    float Zoom = -1;        // negative: nothing is saved

    DESCRIBE(CameraSaveData, (Position, Zoom))
};

// A building that earns in every tick, once it has a level.
class ProducerData {
public:
    static constexpr auto Version = "ProducerData_v1";

    ::ProducerType ProducerType = ::ProducerType::Undefined;
    Observable<int> OutputLevel;
    double MoneySpent = 0;

    TownData* DataParent = nullptr;
    const ProducerTemplate* Template = nullptr;
    ::ProducerConfigType ProducerConfigType = ::ProducerConfigType::Unset;
    Observable<double> TotalMoneyPerTick, TotalGloryPerTick;
    engine::Event<> OnTickFinished;  // before the tick is credited

    // Of the next level.
    double CurrentProducerCosts = 0;
    Observable<bool> EnoughMoneyForUpgrade;
    Observable<bool> ProducerLevelUpgradeRequirementsFulfilled;
    Observable<std::vector<::ProducerType>> BuildingRequirmentsNotFulfilledProducerTypes;

    DESCRIBE(ProducerData, (ProducerType, OutputLevel, MoneySpent))
};

// How far a spot has come on its way to being a town.
struct TownBuildData {
    static constexpr auto Version = "TownBuildData_v1";

    Observable<bool> BuildingStarted, ReadyToFinishBuild, Built;
    Observable<engine::DateTime> TimeTownBuildingIsFinished;
    Observable<bool> EnoughCurrencyToBuild;

    DESCRIBE(TownBuildData, (BuildingStarted, ReadyToFinishBuild, Built, TimeTownBuildingIsFinished))
};

// What a town has earned while the player was elsewhere, and keeps for his next visit.
struct OfflineTimeData : CurrencyAmounts {
    static constexpr auto Version = "OfflineTimeData_v1";

    double Seconds = 0;
    void Clear() { *this = {}; }

    DESCRIBE(OfflineTimeData, (Seconds), CurrencyAmounts)
};

struct TownLevelUpBonusData {
    static constexpr auto Version = "TownLevelUpBonusData_v1";

    Observable<int> LevelOfLastBonus;

    DESCRIBE(TownLevelUpBonusData, (LevelOfLastBonus))
};

// The foreman of a town, who makes it work faster for some hours.
struct WorkerManagerData {
    static constexpr auto Version = "WorkerManagerData_v1";

    Observable<bool> Recruited;
    engine::DateTime BonusExpires;
    Observable<bool> BonusActive;
    Observable<float> BonusFactor = 1;

    DESCRIBE(WorkerManagerData, (Recruited, BonusExpires))
};

// A spot of a region, and the town on it.
class TownData {
public:
    static constexpr auto TypeName = "Velmora.TownData";
    static constexpr auto Version = "TownData_v3";

    std::string LocationID;
    Observable<int> Level = -1;  // until it is built
    CurrencyAmounts Currencies, TotalEarnedCurrencies, TotalSpentCurrencies;
    ObservableObject MoneyAdded, GloryAdded, MoneySpent, GlorySpent;
    Observable<bool> EnemyDefeated, TownHallUnlocked, MultiBuildUnlocked;

    // Each of these has a save key of its own.
    std::map<ProducerType, ProducerData> Producers;
    ::TownBuildData TownBuildData;
    OfflineTimeData OfflineTimeEarnings;
    TownLevelUpBonusData LevelUpBonusData;
    ::WorkerManagerData WorkerManagerData;
    ::ObjectSelectionData ObjectSelectionData;
    ::CameraSaveData CameraSaveData;

    RegionData* DataParent = nullptr;
    const TownTemplate* Template = nullptr;
    bool IsEnemyTown = false;
    RiggedFightType RiggedEnemyFightType = RiggedFightType::Unset;
    Observable<float> TradeBonusFromOtherTowns;
    CurrencyAmounts BaseProductionPerSecond;  // without the bonuses that run out

    bool IsBuilt() const { return TownBuildData.Built; }
    bool IsBossTown() const { return Template->bossTownType != BossTownType::Unset; }
    Observable<bool>& DistributeWorkersUnlocked() { return WorkerManagerData.Recruited; }
    double GetCurrency(SoftCurrency currency) const { return Currencies[currency]; }
    std::vector<ProducerData*> GetProducerDatas();  // in the order of the layout
    ProducerData* GetProducerDataOfLocation(ProducerType type);
    operator TownKey() const;

    DESCRIBE(TownData, (LocationID, Level, Currencies, TotalEarnedCurrencies, TotalSpentCurrencies, EnemyDefeated,
                        TownHallUnlocked, MultiBuildUnlocked))
};

class RegionData {
public:
    static constexpr auto Version = "RegionData_v1";

    int RegionID = 0;  // its RegionName
    std::map<std::string, TownData> Towns;
    KingdomData* ParentData = nullptr;
    const RegionTemplate* Template = nullptr;

    std::vector<TownData*> GetTownDatas();  // built or not, in the order of the template
    TownData* GetTownDataOfLocation(const std::string& locationID);

    DESCRIBE(RegionData, (RegionID))
};

// A road leads one way. It brings the town at its end a bonus once both towns are built.
struct TradeRoadData {
    TownData* StartTown = nullptr;
    TownData* EndTown = nullptr;
    Observable<bool> Enabled = false;
    Observable<float> TradeBonus = 0;
};

struct TradeNetworkData {
    std::deque<TradeRoadData> Roads;

    std::vector<TradeRoadData*> GetOutputRoads(const std::string& locationID);
    TradeRoadData* GetRoad(const std::string& startID, const std::string& endID);
};

class KingdomData {
public:
    static constexpr auto Version = "KingdomData_v1";

    Observable<double> HardCurrencyStock;        // diamonds
    Observable<double> TownBuildCurrencyAmount;  // building material
    Observable<int> ActionEventsPlayed;
    double TapButtonTapped = 0;
    std::optional<engine::DateTime> TimeStamp;  // up to which the towns have earned what they hold
    ::UserData UserData;

    Observable<int> Level;  // of all built towns together
    std::map<int, RegionData> Regions;
    TradeNetworkData TradeNetwork;
    ::ObjectSelectionData ObjectSelectionData;  // both of the map
    ::CameraSaveData CameraSaveData;

    int PureKingdomLevel() const;  // without the boss towns
    std::vector<RegionData*> GetRegionDatas();
    RegionData* GetRegionDataOfType(RegionName region);
    const std::vector<TownData*>& GetTownDatas() const { return _towns; }  // built or not, region by region
    TownData* GetTownDataOfLocation(const std::string& locationID) const;

private:
    friend class KingdomCreationService;
    std::vector<TownData*> _towns;

    DESCRIBE(KingdomData,
             (HardCurrencyStock, TownBuildCurrencyAmount, ActionEventsPlayed, TapButtonTapped, TimeStamp, UserData))
};
