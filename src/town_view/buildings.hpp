#pragma once
#include <map>

#include "engine/core/world.hpp"
#include "engine/motion/tween.hpp"
#include "engine/sound/sounds.hpp"
#include "shell/conditions/blockables.hpp"
#include "toolkit/selection.hpp"

class BuildingLooks;
class BuildingViewModelHandler;
class CameraHandler;
class Celebrations;
class ConfigService;
class ISoundService;
class ProducerBluePrintService;
class ProducerData;
class ScreenPositionsRepository;
class TownData;
class UnlockConditionsTemplateRepository;
namespace engine {
class Animator;
}

// A building that the player can select, and to which the camera can move. Its animator must have the switch "Selected"
// and the trigger "Tap".
class BuildingViewModel : public engine::Component, public ISelectableObject {
public:
    void Construct(TownData& town, CameraHandler& camera, UnlockConditionsTemplateRepository& unlocks,
                   ObjectSelectionService& selections, BlockableService& blockables, ISoundService& sounds,
                   ScreenPositionsRepository& positions);

    void MoveCameraToViewModel(float seconds = 1, engine::Ease ease = engine::Ease::SineOut) const;
    void ZoomCameraToViewModel(float seconds = 1, engine::Ease ease = engine::Ease::SineOut) const;

    void OnSelection() override;
    bool IsSelectable() const override;
    bool IsDeselectable() const override;

protected:
    struct BlockableIDs {
        BlockableID Selection, Deselection;
    };
    virtual BlockableIDs blockableIDs() const = 0;
    virtual int dueLook() const = 0;
    virtual std::string positionKey() const { return GetSelectableID(); }
    void followLook();
    void play(const engine::SoundName& clip);

    TownData* _townData = nullptr;
    engine::Ref<engine::Animator> _animator;
    engine::Ref<BuildingLooks> _looks;

private:
    void OnCreated() override;
    void OnStart() override;
    void OnLateFrame(float) override;
    void OnDestroyed() override;
    int Order() const override { return -1; }  // stores its screen position before the overlays read it
    void showSelection();

    float _zoomFocusValue = 0.18f;
    glm::vec3 _focusOffset{3, 0, -5};
    engine::SoundName onClickSound, _siteClickSound;

    CameraHandler* _cameraHandler = nullptr;
    UnlockConditionsTemplateRepository* _unlockConditions = nullptr;
    ObjectSelectionService* _selectionService = nullptr;
    BlockableService* _blockableService = nullptr;
    ISoundService* _soundService = nullptr;
    ScreenPositionsRepository* _screenPositions = nullptr;
    DESCRIBE(BuildingViewModel, (_animator, _looks, _zoomFocusValue, _focusOffset, onClickSound, _siteClickSound))
};

// The lot of a producer. Its animator must have the trigger "Upgrade". Markers show when the next level can be bought.
class ProducerViewModel : public BuildingViewModel {
public:
    void Construct(BuildingViewModelHandler& buildings, const ConfigService& config,
                   const ProducerBluePrintService& bluePrints);

    void CheerAfter(float seconds, int times) { Start(cheerLater(seconds, times)); }

    ProducerType Type() const { return _producerType; }
    ProducerData& Data() const;
    std::string GetSelectableID() const override;

private:
    BlockableIDs blockableIDs() const override;
    int dueLook() const override;
    std::string positionKey() const override { return engine::NameOf(_producerType); }
    void onLevel();
    void cheer();
    engine::Routine cheerLater(float seconds, int times);
    void showMarkers();

    ProducerType _producerType = ProducerType::Undefined;
    engine::Ref<engine::Node> _fallowObject, _stakedObject;  // the empty site before and after its requirements are met
    engine::Ref<engine::Node> _hammerObject, _arrowObject;
    engine::SoundName _upgradeAnimationAudio;
    engine::Template<engine::Node> _upgradeEffect;

    const ConfigService* _config = nullptr;
    const ProducerBluePrintService* _bluePrints = nullptr;
    DESCRIBE(ProducerViewModel,
             (_producerType, _fallowObject, _stakedObject, _hammerObject, _arrowObject, _upgradeAnimationAudio,
              _upgradeEffect),
             BuildingViewModel)
};

// A building whose look depends on the level of the town.
class CivicBuildingViewModel : public BuildingViewModel {
public:
    void Construct();
    virtual int FirstLevel() const { return _lookLevels.at(0); }  // the level of the town at which the building appears

protected:
    int dueLook() const override;

private:
    std::vector<int> _lookLevels;  // the levels of the town at which it gets its looks
    DESCRIBE(CivicBuildingViewModel, (_lookLevels), BuildingViewModel)
};

// The town hall. When it is unlocked, it is built only once the camera can show that.
class TownHallViewModel : public CivicBuildingViewModel {
public:
    void Construct(BuildingViewModelHandler& buildings, const ConfigService& config, Celebrations& celebrations);
    std::string GetSelectableID() const override;
    int FirstLevel() const override;

private:
    BlockableIDs blockableIDs() const override;
    int dueLook() const override;
    void onUnlocked();
    engine::Routine rise();

    const ConfigService* _config = nullptr;
    Celebrations* _celebrations = nullptr;
    bool _isAboutToRise = false;
    engine::Subscription _celebration;
    DESCRIBE(TownHallViewModel, (), CivicBuildingViewModel)
};

class WorkerBuildingViewModel : public CivicBuildingViewModel {
public:
    std::string GetSelectableID() const override;

private:
    BlockableIDs blockableIDs() const override;
    DESCRIBE(WorkerBuildingViewModel, (), CivicBuildingViewModel)
};

// Finds the buildings of the current town. Finds none while no town is loaded.
class BuildingViewModelHandler {
public:
    void AddProducerViewModel(ProducerViewModel& producer);
    ProducerViewModel* GetViewModelForLocationID(ProducerType type) const;

    engine::Ref<::TownHallViewModel> TownHallViewModel;

private:
    std::map<ProducerType, engine::Ref<ProducerViewModel>> _producers;
};
