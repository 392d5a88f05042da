#include "base_handler.hpp"

#include "foundation/messaging_service.hpp"
#include "navigation.hpp"
#include "scene_loading_service.hpp"
#include "shell/kingdom.hpp"
#include "shell/start/entry.hpp"

void BaseHandler::Construct(IKingdom& kingdom, ITownNavigation& towns, IKingdomNavigation& map,
                            SceneLoadingService& scenes, LoadedScenesDataRepository& loaded, const StartScene& start,
                            MessagingService& messages) {
    _kingdom = &kingdom;
    _towns = &towns;
    _map = &map;
    _scenes = &scenes;
    _loaded = &loaded.Data();
    _start = &start;
    _messages = &messages;
}

void BaseHandler::OnStart() {
    findPlacesAgain();
    SceneLoadingOperations operations = startOperations();
    for (const GeneralSceneName scene : _baseScenes) operations.push_back({engine::NameOf(scene), true});
    _scenes->ChangeScenes(std::move(operations));
    _messages->Broadcast(GeneralEvents::GameStarted);
}

void BaseHandler::findPlacesAgain() {
    LoadedScenesData& loaded = *_loaded;
    loaded.LastRegion = _kingdom->FindRegion(loaded.LastRegionLocationID);
    loaded.LastTownData = _kingdom->FindTown(loaded.LastRegionLocationID, loaded.LastTownLocationID);
    loaded.CurrentRegion = _kingdom->FindRegion(loaded.CurrentRegionLocationID);
    loaded.CurrentTown = _kingdom->FindTown(loaded.CurrentRegionLocationID, loaded.CurrentTownLocationID);
}

SceneLoadingOperations BaseHandler::startOperations() {
    const engine::Names& wanted = _start->InKingdom;
    const auto wants = [&](GeneralSceneName scene) {
        return !wanted.empty() && wanted.back() == engine::NameOf(scene);
    };
    const bool wasOnMap = _loaded->LastTownData && !*_loaded->CurrentTown;
    if ((wanted.empty() && wasOnMap) || wants(GeneralSceneName::RegionView) || wants(GeneralSceneName::MainRegion))
        return _map->GetNavigateToKingdomOperations();
    if (wanted.empty() || wants(GeneralSceneName::TownView)) {
        TownData* town = homeTown();
        return town ? _towns->GetNavigateToTownOperations(*town) : _map->GetNavigateToKingdomOperations();
    }
    if (TownData* town = _kingdom->FindTownShownIn(wanted.back())) return _towns->GetNavigateToTownOperations(*town);
    return SceneLoadingService::CreateLoadingOperations(wanted);
}

TownData* BaseHandler::homeTown() {
    for (TownData* town : {*_loaded->CurrentTown, _loaded->LastTownData, _kingdom->FindTown(_startRegion, _startTown)})
        if (town) return town;
    return nullptr;
}
