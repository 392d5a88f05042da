#pragma once
#include <functional>

#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

namespace engine {
class Container;
}
class RegionData;
class TownData;

// The scenes that the rules name.
BOOST_DEFINE_ENUM_CLASS(GeneralSceneName, Undefinied, RegionView, TownView, MainRegion, DeckCreationFromBackend, Fight,
                        Restart)

// One scene that is to be loaded.
class SceneLoadingOperation {
public:
    std::string SceneName;
    bool IsBaseScene = false;                                    // it stays through every change of scenes
    std::function<void(engine::Container&)> ContextAction = {};  // binds what the scene is about
};
using SceneLoadingOperations = std::vector<SceneLoadingOperation>;

// Where the player is, and where he was. A region goes by the number of its RegionName; 0 is none.
struct LoadedScenesData {
    static constexpr auto Version = "LoadedScenesData_v1";

    bool IsInClash = false;
    std::string CurrentTownLocationID, LastTownLocationID;
    int CurrentRegionLocationID = 0, LastRegionLocationID = 0;
    DESCRIBE(LoadedScenesData,
             (IsInClash, CurrentTownLocationID, LastTownLocationID, CurrentRegionLocationID, LastRegionLocationID))

    // Not saved: the base scene finds them again by their ids.
    Observable<TownData*> CurrentTown;
    Observable<RegionData*> CurrentRegion;
    TownData* LastTownData = nullptr;
    RegionData* LastRegion = nullptr;
    void InvokeTownLoaded() const { CurrentTown.Announce(); }

    using Names = std::vector<std::string>;
    Names LoadedBaseScenes, LoadedScenes;  // in the order of loading
    std::vector<Names> NavigationStack;    // the overlays, the latest last
    bool IsLoaded(const std::string& scene) const {
        return std::ranges::count(LoadedScenes, scene) || std::ranges::count(LoadedBaseScenes, scene);
    }
};

struct LoadedScenesDataRepository : GenericDataRepository<LoadedScenesData, SaveKey::LoadedScenes> {
    using GenericDataRepository::GenericDataRepository;
};

// The load that is under way.
struct LoadingSceneData {
    Observable<float> LoadingProgress;        // 0 to 1
    Observable<bool> ChangingScene;           // behind the loading screen
    Observable<bool> AdditionalSceneLoading;  // an overlay; meanwhile no tap gets through
    bool IsCovering = false;                  // the loading screen is still on its way in
    bool IsLoading() const { return ChangingScene || AdditionalSceneLoading; }
};

struct LoadingSceneDataRepository : RuntimeDataRepository<LoadingSceneData> {};
