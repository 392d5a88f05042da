#include "base_handler.hpp"

#include "foundation/messaging_service.hpp"
#include "navigation.hpp"
#include "scene_loading_service.hpp"
#include "shell/kingdom.hpp"
#include "shell/start/entry.hpp"

void BaseHandler::Construct(IKingdom& kingdom, ITownNavigation& towns, SceneLoadingService& scenes,
                            LoadedScenesDataRepository& loaded, const StartScene& start, MessagingService& messages) {
    _kingdom = &kingdom;
    _towns = &towns;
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
    if (wanted.empty() || wanted.back() == engine::NameOf(GeneralSceneName::TownView))
        return _towns->GetNavigateToTownOperations(homeTown());
    if (TownData* town = _towns->PrepareTownShownIn(wanted.back())) return _towns->GetNavigateToTownOperations(*town);
    return SceneLoadingService::CreateLoadingOperations(wanted);
}

TownData& BaseHandler::homeTown() {
    for (TownData* town : {*_loaded->CurrentTown, _loaded->LastTownData, _kingdom->FindTown(_startRegion, _startTown)})
        if (town) return *town;
    throw std::logic_error("the start region has no town " + _startTown);
}
