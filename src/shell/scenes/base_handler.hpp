#pragma once
#include "engine/core/node.hpp"
#include "scene_data.hpp"

class IKingdom;
class IKingdomNavigation;
class ITownNavigation;
class MessagingService;
class SceneLoadingService;
struct StartScene;

// Takes the player to the place in the kingdom where they have left the game.
class BaseHandler : public engine::Component {
public:
    void Construct(IKingdom& kingdom, ITownNavigation& towns, IKingdomNavigation& map, SceneLoadingService& scenes,
                   LoadedScenesDataRepository& loaded, const StartScene& start, MessagingService& messages);

private:
    void OnStart() override;
    void findPlacesAgain();
    SceneLoadingOperations startOperations();
    TownData* homeTown();

    int _startRegion = 1;  // the number of its RegionName
    std::string _startTown = "GrasSettingTown1";
    std::vector<GeneralSceneName> _baseScenes;

    IKingdom* _kingdom = nullptr;
    ITownNavigation* _towns = nullptr;
    IKingdomNavigation* _map = nullptr;
    SceneLoadingService* _scenes = nullptr;
    LoadedScenesData* _loaded = nullptr;
    const StartScene* _start = nullptr;
    MessagingService* _messages = nullptr;
    DESCRIBE(BaseHandler, (_startRegion, _startTown, _baseScenes))
};
