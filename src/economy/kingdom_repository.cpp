#include "kingdom_repository.hpp"

#include "blueprints.hpp"
#include "engine/records/record_members.hpp"
#include "level_up_bonus.hpp"
#include "selection_layouts.hpp"
#include "shell/sound_service.hpp"
#include "timed_bonus.hpp"

template struct engine::RecordText<KingdomData>;
template struct engine::RecordText<ObjectSelectionData_v2>;
template struct engine::RecordText<BluePrintsData>;
template struct engine::RecordText<ProductionBonus>;
template struct engine::RecordText<SoundSettings>;
template struct engine::RecordText<LevelUpKeyDraws>;

namespace {

template <class T> using ById = std::map<std::string, T>;

// Points to a record, so that it can be written without being copied.
template <class T> struct Lent {
    const T* Record = nullptr;
};
template <class T> void Write(engine::JsonWriter& writer, const Lent<T>& lent) { Write(writer, *lent.Record); }

// The selection and the camera of the map are saved together with those of the towns, under this id.
const std::string mapID = "KingdomData";

// The following repositories load the records of one key, and hand them over to the kingdom.

class RegionDatasRepository : public GenericDataRepository<std::map<int, RegionData>, SaveKey::RegionDatas> {
public:
    RegionDatasRepository(Repositories& all, KingdomData& kingdom) : GenericDataRepository(all), _kingdom(kingdom) {
        kingdom.Regions = std::move(Data());
    }

private:
    void SaveDataSpecific() override { _saveGame.Set(_kingdom.Regions, SerializationKey(SaveKey::RegionDatas)); }

    const KingdomData& _kingdom;
};

class TownDatasRepository : public GenericDataRepository<ById<ById<TownData>>, SaveKey::TownDatas> {
public:
    TownDatasRepository(Repositories& all, KingdomData& kingdom) : GenericDataRepository(all), _kingdom(kingdom) {
        for (auto& [id, towns] : Data()) {
            const int regionID = std::atoi(id.c_str());
            RegionData& region = kingdom.Regions[regionID];  // added if the record of the regions was damaged
            region.RegionID = regionID;
            region.Towns = std::move(towns);
        }
    }

private:
    void SaveDataSpecific() override {
        ById<Lent<ById<TownData>>> towns;
        for (const auto& [id, region] : _kingdom.Regions) towns[std::to_string(id)] = {&region.Towns};
        _saveGame.Set(towns, SerializationKey(SaveKey::TownDatas));
    }

    const KingdomData& _kingdom;
};

// One member of all towns, and of the map if it has such a member, too.
template <SaveKey Key, class Part> class TownPartsRepository : public GenericDataRepository<ById<Part>, Key> {
public:
    TownPartsRepository(Repositories& all, KingdomData& kingdom, Part TownData::* ofTown, Part KingdomData::* ofMap)
        : GenericDataRepository<ById<Part>, Key>(all), _kingdom(kingdom), _ofTown(ofTown), _ofMap(ofMap) {
        ById<Part>& parts = this->Data();
        if (ofMap) kingdom.*ofMap = std::move(parts[mapID]);
        for (auto& [regionID, region] : kingdom.Regions)
            for (auto& [id, town] : region.Towns) town.*ofTown = std::move(parts[id]);
    }

private:
    void SaveDataSpecific() override {
        ById<Lent<Part>> parts;
        if (_ofMap) parts[mapID] = {&(_kingdom.*_ofMap)};
        for (const auto& [regionID, region] : _kingdom.Regions)
            for (const auto& [id, town] : region.Towns) parts[id] = {&(town.*_ofTown)};
        this->_saveGame.Set(parts, SerializationKey(Key));
    }

    const KingdomData& _kingdom;
    Part TownData::* const _ofTown;
    Part KingdomData::* const _ofMap;  // null if the map has no such member
};

}

RegionData* KingdomDataRepository::FindRegion(int region) { return Data().GetRegionDataOfType(RegionName(region)); }

TownData* KingdomDataRepository::FindTown(int region, const std::string& locationID) {
    RegionData* const found = FindRegion(region);
    return found ? found->GetTownDataOfLocation(locationID) : nullptr;
}

TownData* KingdomDataRepository::FindTownShownIn(const std::string& scene) {
    TownData* town = Data().GetTownDataShownIn(scene);
    if (town && !town->IsBuilt()) throw std::runtime_error(town->LocationID + " has not been built yet");
    return town;
}

GameStarts& KingdomDataRepository::Starts() { return Data().UserData.Member<GameStarts>("GameStarts"); }

KingdomData& KingdomDataRepository::Data() {
    KingdomData& kingdom = GenericDataRepository::Data();
    if (_others.empty()) loadOthers(kingdom);
    return kingdom;
}

void KingdomDataRepository::loadOthers(KingdomData& kingdom) {
    _others.push_back(std::make_shared<RegionDatasRepository>(_all, kingdom));
    _others.push_back(std::make_shared<TownDatasRepository>(_all, kingdom));
    // New towns are added before the others load, so that each gets its parts even if its own record was damaged.
    for (const auto& [region, design] : _regions.Templates)
        for (const std::string& id : design.townLocationIDs) kingdom.Regions[int(region)].Towns[id];

    const auto load = [&]<SaveKey Key, class Part>(Part TownData::* ofTown, Part KingdomData::* ofMap = nullptr) {
        _others.push_back(std::make_shared<TownPartsRepository<Key, Part>>(_all, kingdom, ofTown, ofMap));
    };
    using enum SaveKey;
    load.operator()<ObjectSelectionDatas>(&TownData::ObjectSelectionData, &KingdomData::ObjectSelectionData);
    load.operator()<CameraSaveDatas>(&TownData::CameraSaveData, &KingdomData::CameraSaveData);
    load.operator()<OfflineTimeDatas>(&TownData::OfflineTimeEarnings);
    load.operator()<TownBuildDatas>(&TownData::TownBuildData);
    load.operator()<ProducerDatas>(&TownData::Producers);
    load.operator()<TownLevelUpBonusDatas>(&TownData::LevelUpBonusData);
    load.operator()<WorkerManagerDatas>(&TownData::WorkerManagerData);
}
