#pragma once
// The regions lie along z, the later ones at lower values. These components connect them with the camera and the boss
// towns.
#include "economy/templates.hpp"
#include "engine/core/shape_random.hpp"
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "foundation/int2.hpp"
#include "toolkit/selection.hpp"

class BossTownData;
class BossTownDataRepository;
class Celebrations;
class CommonPopups;
class ConfigService;
class PopupViewModel;
class RegionTownsService;
class RegionViewCameraHandler;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// Makes the region at which the camera looks the current one.
class KingdomViewRegionDetector : public engine::Component {
public:
    void Construct(LoadedScenesDataRepository& loaded, KingdomData& kingdom, RegionViewCameraHandler& camera);

private:
    // A region reaches from the next lower border up to its own. The highest region has no upper limit.
    struct Border {
        float Z = 0;
        RegionName Region = RegionName::Undefinied;
        DESCRIBE(Border, (Z, Region))
    };
    void OnStart() override;
    void detect(const glm::vec3& position);

    std::vector<Border> _regionBorderPositions;
    LoadedScenesData* _loadedScenesData = nullptr;
    KingdomData* _kingdomData = nullptr;
    RegionViewCameraHandler* _regionCameraHandler = nullptr;
    DESCRIBE(KingdomViewRegionDetector, (_regionBorderPositions))
};

// Keeps the camera within the unlocked regions while any region is locked.
class RegionCameraRestrainer : public engine::Component {
public:
    void Construct(KingdomData& kingdom, const RegionTownsService& towns, RegionViewCameraHandler& camera);

private:
    void OnStart() override;
    void restrain();

    std::map<RegionName, float> _regionToMinCameraZ;
    KingdomData* _kingdomData = nullptr;
    const RegionTownsService* _towns = nullptr;
    RegionViewCameraHandler* _regionCameraHandler = nullptr;
    DESCRIBE(RegionCameraRestrainer, (_regionToMinCameraZ))
};

// Reveals the region that a boss town has unlocked. The first time it plays an animation, as soon as no popup covers
// the map. On later visits the region is visible at once.
class RegionRevealAnimationPlayer : public engine::Component {
public:
    void Construct(BossTownDataRepository& bossTowns, Celebrations& celebrations, RegionViewCameraHandler& camera);

private:
    void OnStart() override;
    void check();
    engine::Routine reveal();
    void startAnimators(bool isImmediate);

    BossTownType _bossTownType = BossTownType::Unset;
    std::vector<engine::Ref<engine::Animator>> _animators;  // each has the switches "Immediate" and "Reveal"
    float _delay = 1;
    float _revealSeconds = 0;       // length of the reveal; no other celebration and no tutorial step begins meanwhile
    std::optional<float> _cameraZ;  // where the camera flies before the reveal; empty: it stays
    RegionViewCameraHandler* _camera = nullptr;
    bool _animationPlayed = false;
    BossTownData* _bossTownData = nullptr;
    Celebrations* _celebrations = nullptr;
    DESCRIBE(RegionRevealAnimationPlayer, (_bossTownType, _animators, _delay, _revealSeconds, _cameraZ))
};

// A region that the player cannot visit yet. A tap shows the advisor's text about it.
class RegionTeaser : public engine::Component, public ISelectableObject {
public:
    void Construct(CommonPopups& popups) { _popups = &popups; }
    void OnSelection() final;

private:
    virtual PopupViewModel& showAdvice(CommonPopups& popups) const = 0;

    engine::Event<> OnTap;
    CommonPopups* _popups = nullptr;
    engine::Ref<PopupViewModel> _currentPopup;
    DESCRIBE(RegionTeaser, (OnTap))
};

class IslandTeaser : public RegionTeaser {
public:
    void Construct(BossTownDataRepository& bossTowns, const ConfigService& config) {
        _bossTowns = &bossTowns;
        _config = &config;
    }

private:
    std::string GetSelectableID() const override { return engine::NameOf(SelectableID::IslandSettingTeaser); }
    PopupViewModel& showAdvice(CommonPopups& popups) const override;

    BossTownDataRepository* _bossTowns = nullptr;
    const ConfigService* _config = nullptr;
    DESCRIBE(IslandTeaser, (), RegionTeaser)
};

class DragonIslandTeaserObject : public RegionTeaser {
    std::string GetSelectableID() const override { return engine::NameOf(SelectableID::DragonIslandTeaser); }
    PopupViewModel& showAdvice(CommonPopups& popups) const override;
    DESCRIBE(DragonIslandTeaserObject, (), RegionTeaser)
};

// Chooses which of its four idle animations the dragon plays next.
class DragonRandomIdle : public engine::StateBehaviour {
    void OnEntered(engine::Animator& animator) override { animator.Set("IdleIndex", int(4 * _random.Next())); }

    engine::ShapeRandom _random{1};
    DESCRIBE(DragonRandomIdle, (), engine::StateBehaviour)
};

// A piece of ground built from tiles with a tool. It logs a warning if the tiles were not merged into one mesh. The
// design data cannot name it, because the ground of this game is a Terrain.
class TerrainChunk : public engine::Component {
public:
    bool IsCombined = false;
    std::vector<engine::Template<engine::Node>> TilePrefabs;
    std::vector<float> TileRotations;
    Int2 TilesPerChunk;
    glm::vec3 TileScale{1};

private:
    void OnStart() override;
    DESCRIBE(TerrainChunk, (IsCombined, TilePrefabs, TileRotations, TilesPerChunk, TileScale))
};
