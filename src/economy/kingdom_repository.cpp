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
template <class T> struct Lent { const T* Record = nullptr; };
template <class T> void Write(engine::JsonWriter& writer, const Lent<T>& lent) { Write(writer, *lent.Record); }

// The selection and the camera of the map are saved together with those of the towns, under this id.
const std::string mapID = "KingdomData";

void forEachPart(const auto& use) {
    use(SaveKey::ObjectSelectionDatas, &TownData::ObjectSelectionData, &KingdomData::ObjectSelectionData);
    use(SaveKey::CameraSaveDatas, &TownData::CameraSaveData, &KingdomData::CameraSaveData);
    use(SaveKey::OfflineTimeDatas, &TownData::OfflineTimeEarnings);
    use(SaveKey::TownBuildDatas, &TownData::TownBuildData);
    use(SaveKey::ProducerDatas, &TownData::Producers);
    use(SaveKey::TownLevelUpBonusDatas, &TownData::LevelUpBonusData);
    use(SaveKey::WorkerManagerDatas, &TownData::WorkerManagerData);
}

template <class T> T stored(IDataRepository& saveGame, SaveKey key) {
    return saveGame.Get<T>(SerializationKey(key)).value_or(T());
}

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

void KingdomDataRepository::LoadDataSpecific() {
    GenericDataRepository::LoadDataSpecific();
    KingdomData& kingdom = *_data;
    kingdom.Regions = stored<std::map<int, RegionData>>(_saveGame, SaveKey::RegionDatas);
    auto towns = stored<ById<ById<TownData>>>(_saveGame, SaveKey::TownDatas);
    for (auto& [id, region] : kingdom.Regions) region.Towns = std::move(towns[std::to_string(id)]);

    forEachPart([&]<class Part>(SaveKey key, Part TownData::*ofTown, auto... ofMap) {
        auto parts = stored<ById<Part>>(_saveGame, key);
        ((kingdom.*ofMap = parts[mapID]), ...);
        for (auto& [regionID, region] : kingdom.Regions)
            for (auto& [id, town] : region.Towns) town.*ofTown = std::move(parts[id]);
    });
}

void KingdomDataRepository::SaveDataSpecific() {
    GenericDataRepository::SaveDataSpecific();
    const KingdomData& kingdom = *_data;
    for (const std::string& member : kingdom.UserData.UnreadableMembers()) _all.UnreadableMembers.insert(member);
    _saveGame.Set(kingdom.Regions, SerializationKey(SaveKey::RegionDatas));
    ById<Lent<ById<TownData>>> towns;
    for (const auto& [id, region] : kingdom.Regions) towns[std::to_string(id)] = {&region.Towns};
    _saveGame.Set(towns, SerializationKey(SaveKey::TownDatas));

    forEachPart([&]<class Part>(SaveKey key, Part TownData::*ofTown, auto... ofMap) {
        ById<Lent<Part>> parts;
        ((parts[mapID] = {&(kingdom.*ofMap)}), ...);
        for (const auto& [regionID, region] : kingdom.Regions)
            for (const auto& [id, town] : region.Towns) parts[id] = {&(town.*ofTown)};
        _saveGame.Set(parts, SerializationKey(key));
    });
}
