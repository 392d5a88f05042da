/*
 * Answers questions about the kingdom's records and hands out pointers to the records themselves,
 * not copies. Saved records without a template stay hidden: single lookups test for one, and the
 * lists of towns and producers follow the ids in the templates. Much of this therefore works only
 * after KingdomCreationService has linked the records and filled _towns.
 */
#include "kingdom_data.hpp"

#include "foundation/config/config_service.hpp"
#include "selectable_id.hpp"

// Finds a record that is part of the game. One without a template is only kept because the save game contains it.
template <class Key, class Record> static Record* inPlay(std::map<Key, Record>& records, const Key& key) {
    // Uses find because operator[] would add an empty record for an unknown key.
    const auto found = records.find(key);
    return found != records.end() && found->second.Template ? &found->second : nullptr;
}

// The id of a worker building goes on with the name of its node.
bool ObjectSelectionData::IsOf(SelectableID kind) const {
    return SelectedObjectSelectableID.starts_with(engine::NameOf(kind));
}

void ObjectSelectionData::Clear() {
    // The id is emptied before the observed object changes, so whoever watches SelectedObject
    // already finds no selection.
    SelectedObjectSelectableID.clear();
    SelectedObject = engine::Ref<ISelectableObject>();
}

std::vector<ProducerData*> TownData::GetProducerDatas() {
    std::vector<ProducerData*> producers;
    producers.reserve(Producers.size());
    // Every type in the layout must have a record, or at() throws; initProducer creates them.
    // Records outside the layout are left out.
    for (ProducerType type : Template->LayoutTemplate.producerTypes) producers.push_back(&Producers.at(type));
    return producers;
}

ProducerData* TownData::GetProducerDataOfLocation(ProducerType type) { return inPlay(Producers, type); }

std::string TownData::SceneName() const { return engine::NameOf(Template->LayoutTemplate.Type); }

// Requires DataParent, because the key combines the region's number with the location.
TownData::operator TownKey() const { return {DataParent->RegionID, LocationID}; }

std::vector<TownData*> RegionData::GetTownDatas() {
    std::vector<TownData*> towns;
    for (const std::string& id : Template->townLocationIDs) towns.push_back(&Towns.at(id));
    return towns;
}

TownData* RegionData::GetTownDataOfLocation(const std::string& locationID) { return inPlay(Towns, locationID); }

// The pointers lead into the deque and stay valid when further roads are appended.
std::vector<TradeRoadData*> TradeNetworkData::GetOutputRoads(const std::string& locationID) {
    std::vector<TradeRoadData*> roads;
    for (TradeRoadData& road : Roads)
        if (road.StartTown->LocationID == locationID) roads.push_back(&road);
    return roads;
}

// Direction matters: a road from A to B is not found when asking for B to A, which gives null
// unless that road exists as well.
TradeRoadData* TradeNetworkData::GetRoad(const std::string& startID, const std::string& endID) {
    for (TradeRoadData* road : GetOutputRoads(startID))
        if (road->EndTown->LocationID == endID) return road;
    return nullptr;
}

int KingdomData::PureKingdomLevel() const {
    int level = Level;
    // Unbuilt towns must be skipped, as they are not part of Level and their own level can be -1,
    // which would raise the result. With built towns at 5 and 3 and a built boss town at 4, Level
    // is 12 and the result 8.
    for (const TownData* town : _towns)
        if (town->IsBuilt() && town->IsBossTown()) level -= town->Level;
    return level;
}

std::vector<RegionData*> KingdomData::GetRegionDatas() {
    std::vector<RegionData*> regions;
    // The map is sorted by key, so the regions come in the order of their numbers.
    for (auto& [id, region] : Regions)
        if (region.Template) regions.push_back(&region);
    return regions;
}

RegionData* KingdomData::GetRegionDataOfType(RegionName region) { return inPlay(Regions, int(region)); }

TownData* KingdomData::GetTownDataOfLocation(const std::string& locationID) const {
    // No test for a template is needed, since _towns receives only towns that have one.
    const auto found = std::ranges::find(_towns, locationID, &TownData::LocationID);
    return found != _towns.end() ? *found : nullptr;
}

// Towns with the same layout type share a scene name, so the order of _towns decides which of them
// is found.
TownData* KingdomData::GetTownDataShownIn(const std::string& scene) const {
    const auto found = std::ranges::find(_towns, scene, &TownData::SceneName);
    return found != _towns.end() ? *found : nullptr;
}
