#pragma once
#include <functional>

#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

namespace engine {
class Container;
class ShowHide;
}
class RegionData;
class TownData;

// The scenes that the game's code refers to. FeatureTests exists only in development builds.
BOOST_DEFINE_ENUM_CLASS(GeneralSceneName, Undefinied, RegionView, TownView, MainRegion, DeckCreationFromBackend, Fight,
                        Restart, FeatureTests)

// One scene that is to be loaded.
class SceneLoadingOperation {
public:
    std::string SceneName;
    bool IsBaseScene = false;                                    // the scene stays when other scenes are changed
    std::function<void(engine::Container&)> ContextAction = {};  // binds what the scene shows, for instance its town
};
using SceneLoadingOperations = std::vector<SceneLoadingOperation>;

// Where the player is, and where they were before. A region is the number of a RegionName; 0 means none.
struct LoadedScenesData {
    static constexpr auto Version = "LoadedScenesData_v1";

    bool IsInClash = false;
    std::string CurrentTownLocationID, LastTownLocationID;
    int CurrentRegionLocationID = 0, LastRegionLocationID = 0;
    DESCRIBE(LoadedScenesData,
             (IsInClash, CurrentTownLocationID, LastTownLocationID, CurrentRegionLocationID, LastRegionLocationID))

    // Not saved: the base scene finds these objects again by the ids above.
    Observable<TownData*> CurrentTown;
    Observable<RegionData*> CurrentRegion;
    TownData* LastTownData = nullptr;
    RegionData* LastRegion = nullptr;
    void InvokeTownLoaded() const { CurrentTown.Announce(); }

    using Names = std::vector<std::string>;
    Names LoadedBaseScenes, LoadedScenes;  // in the order of loading
    std::vector<Names> NavigationStack;    // the scenes of each overlay, the latest last
    bool IsLoaded(const std::string& scene) const {
        return std::ranges::count(LoadedScenes, scene) || std::ranges::count(LoadedBaseScenes, scene);
    }
};

struct LoadedScenesDataRepository : GenericDataRepository<LoadedScenesData, SaveKey::LoadedScenes> {
    using GenericDataRepository::GenericDataRepository;
};

// The progress of the current loading.
struct LoadingSceneData {
    Observable<float> LoadingProgress;        // 0 to 1
    Observable<bool> ChangingScene;           // the loading screen covers the game
    Observable<bool> AdditionalSceneLoading;  // an overlay is being loaded, and taps are blocked
    engine::Ref<engine::ShowHide> Cover;      // the loading screen; none in a game without one
    bool IsLoading() const { return ChangingScene || AdditionalSceneLoading; }
};

struct LoadingSceneDataRepository : RuntimeDataRepository<LoadingSceneData> {};
