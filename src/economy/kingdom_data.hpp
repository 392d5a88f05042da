#pragma once
// The kingdom as it is played and saved: regions, their towns, and the towns' producers. Views read and watch these
// records, services change them. Their addresses stay the same until the game ends. All times are in UTC. The maps also
// keep saved records that no template names any more; the getters ignore those.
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
enum class SelectableID;
struct TownKey;

// What the player has selected in a town or on the map.
struct ObjectSelectionData {
    static constexpr auto Version = "ObjectSelectionData_v1";

    std::string SelectedObjectSelectableID;  // empty if nothing is selected
    Observable<engine::Ref<ISelectableObject>> SelectedObject;
    bool FocusBuilding = true;
    bool PlaySelectionSound = true;

    bool IsOf(SelectableID kind) const;
    void Clear();

    DESCRIBE(ObjectSelectionData, (SelectedObjectSelectableID))
};

// The last position of the camera in a town or on the map.
struct CameraSaveData {
    static constexpr auto Version = "CameraSaveData_v1";

    glm::vec3 Position{0};  // zero: nothing is saved
    float Zoom = -1;        // negative: nothing is saved

    DESCRIBE(CameraSaveData, (Position, Zoom))
};

// A building that earns Money and Glory in every tick, once its level is at least 1.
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
    engine::Event<> OnTickFinished;  // raised before the earnings of the tick are added

    // The following members are about the next level.
    double CurrentProducerCosts = 0;
    Observable<bool> EnoughMoneyForUpgrade;
    Observable<bool> ProducerLevelUpgradeRequirementsFulfilled;
    Observable<std::vector<::ProducerType>> BuildingRequirmentsNotFulfilledProducerTypes;

    DESCRIBE(ProducerData, (ProducerType, OutputLevel, MoneySpent))
};

// The progress of building a town.
struct TownBuildData {
    static constexpr auto Version = "TownBuildData_v1";

    Observable<bool> BuildingStarted, ReadyToFinishBuild, Built;
    Observable<engine::DateTime> TimeTownBuildingIsFinished;
    Observable<bool> EnoughCurrencyToBuild;

    DESCRIBE(TownBuildData, (BuildingStarted, ReadyToFinishBuild, Built, TimeTownBuildingIsFinished))
};

// The earnings of a town while the player was away. They wait there until the player collects them.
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

// The foreman of a town. For some hours after being called, the town produces faster.
struct WorkerManagerData {
    static constexpr auto Version = "WorkerManagerData_v1";

    Observable<bool> Recruited;
    engine::DateTime BonusExpires;
    Observable<bool> BonusActive;
    Observable<float> BonusFactor = 1;

    DESCRIBE(WorkerManagerData, (Recruited, BonusExpires))
};

// A place for a town in a region, and the town that is built there.
class TownData {
public:
    static constexpr auto TypeName = "Velmora.TownData";
    static constexpr auto Version = "TownData_v3";

    std::string LocationID;
    Observable<int> Level = -1;  // negative until the town is built
    CurrencyAmounts Currencies, TotalEarnedCurrencies, TotalSpentCurrencies;
    ObservableObject MoneyAdded, GloryAdded, MoneySpent, GlorySpent;
    Observable<bool> EnemyDefeated, TownHallUnlocked, MultiBuildUnlocked;

    // Each of these members is saved under a key of its own.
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
    CurrencyAmounts BaseProductionPerSecond;  // without temporary bonuses

    bool IsBuilt() const { return TownBuildData.Built; }
    bool IsBossTown() const { return Template->bossTownType != BossTownType::Unset; }
    std::string SceneName() const;  // the scene with the buildings of this town
    Observable<bool>& DistributeWorkersUnlocked() { return WorkerManagerData.Recruited; }
    double GetCurrency(SoftCurrency currency) const { return Currencies[currency]; }
    std::vector<ProducerData*> GetProducerDatas();  // in the order of the town's layout
    ProducerData* GetProducerDataOfLocation(ProducerType type);
    operator TownKey() const;

    DESCRIBE(TownData, (LocationID, Level, Currencies, TotalEarnedCurrencies, TotalSpentCurrencies, EnemyDefeated,
                        TownHallUnlocked, MultiBuildUnlocked))
};

class RegionData {
public:
    static constexpr auto Version = "RegionData_v1";

    int RegionID = 0;  // the number of its RegionName
    std::map<std::string, TownData> Towns;
    KingdomData* ParentData = nullptr;
    const RegionTemplate* Template = nullptr;

    std::vector<TownData*> GetTownDatas();  // built or not, in the order of the region's template
    TownData* GetTownDataOfLocation(const std::string& locationID);

    DESCRIBE(RegionData, (RegionID))
};

// A one-way road. The town at its end gets a bonus once both towns are built.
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
    std::optional<engine::DateTime> TimeStamp;  // all earnings up to this time are included
    ::UserData UserData;

    Observable<int> Level;  // sum of the levels of all built towns
    std::map<int, RegionData> Regions;
    TradeNetworkData TradeNetwork;
    ::ObjectSelectionData ObjectSelectionData;  // this and the next member belong to the map
    ::CameraSaveData CameraSaveData;

    int PureKingdomLevel() const;  // the level without the boss towns
    std::vector<RegionData*> GetRegionDatas();
    RegionData* GetRegionDataOfType(RegionName region);
    const std::vector<TownData*>& GetTownDatas() const { return _towns; }  // built or not, region by region
    TownData* GetTownDataOfLocation(const std::string& locationID) const;
    TownData* GetTownDataShownIn(const std::string& scene) const;  // the first one

private:
    friend class KingdomCreationService;
    std::vector<TownData*> _towns;

    DESCRIBE(KingdomData,
             (HardCurrencyStock, TownBuildCurrencyAmount, ActionEventsPlayed, TapButtonTapped, TimeStamp, UserData))
};
