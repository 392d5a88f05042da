#include "buildings.hpp"

#include "building_looks.hpp"
#include "economy/blueprints.hpp"
#include "engine/motion/animator.hpp"
#include "foundation/config/config_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/sound_service.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/layout/screen_positions.hpp"

using engine::NameOf;

static constexpr int LooksWithoutBluePrint = 2;

static int countReached(const std::vector<int>& levels, int level) {
    return std::ranges::count_if(levels, [&](int needed) { return level >= needed; });
}

void BuildingViewModel::Construct(TownData& town, CameraHandler& camera, UnlockConditionsTemplateRepository& unlocks,
                                  ObjectSelectionService& selections, BlockableService& blockables,
                                  ISoundService& sounds, ScreenPositionsRepository& positions) {
    _townData = &town;
    _cameraHandler = &camera;
    _unlockConditions = &unlocks;
    _selectionService = &selections;
    _blockableService = &blockables;
    _soundService = &sounds;
    _screenPositions = &positions;
    Keep(town.ObjectSelectionData.SelectedObject.Subscribe({this, &BuildingViewModel::showSelection}));
}

void BuildingViewModel::OnCreated() { _looks->Show(dueLook()); }

// Selects the building again that was selected when the player left the town.
void BuildingViewModel::OnStart() {
    ObjectSelectionData& selection = _townData->ObjectSelectionData;
    if (selection.SelectedObjectSelectableID != GetSelectableID()) return;
    selection.FocusBuilding = true;
    selection.PlaySelectionSound = false;
    _selectionService->Select(this, selection, ObjectSelectionService::Blocks::Ignored);
    selection.PlaySelectionSound = true;
}

void BuildingViewModel::OnLateFrame(float) { _screenPositions->AddPosition(positionKey(), Owner()); }
void BuildingViewModel::OnDestroyed() { _screenPositions->RemovePosition(positionKey()); }

void BuildingViewModel::followLook() { _looks->GrowTo(dueLook()); }

void BuildingViewModel::showSelection() {
    const ObjectSelectionData& selection = _townData->ObjectSelectionData;
    const bool isSelected = selection.SelectedObject->Get() == this;
    _animator->Set("Selected", isSelected);
    if (!isSelected || !selection.FocusBuilding) return;
    _animator->Trigger("Tap");
    // Without a condition, the camera does not move. Other features without one are unlocked.
    Condition* focuses =
        _unlockConditions->GetUnlockConditionByUnlockConditionType(UnlockConditionType::ProducerFocusOnSelection);
    if (focuses && focuses->ConditionFulfilled()) MoveCameraToViewModel();
}

void BuildingViewModel::OnSelection() {
    if (_townData->ObjectSelectionData.PlaySelectionSound) play(_looks->Look() > 0 ? onClickSound : _siteClickSound);
}

bool BuildingViewModel::IsSelectable() const {
    return !_blockableService->IsBlockableIDBlocked(blockableIDs().Selection);
}

bool BuildingViewModel::IsDeselectable() const {
    return !_blockableService->IsBlockableIDBlocked(blockableIDs().Deselection);
}

void BuildingViewModel::MoveCameraToViewModel(float seconds, engine::Ease ease) const {
    _cameraHandler->MoveTo(Owner().Position() + _focusOffset, seconds, ease);
}

void BuildingViewModel::ZoomCameraToViewModel(float seconds, engine::Ease ease) const {
    _cameraHandler->ZoomTo(_zoomFocusValue, seconds, ease);
}

void BuildingViewModel::play(const engine::SoundName& clip) {
    _soundService->PlayInstancedSound(clip, {.Place = &Owner()});
}

void ProducerViewModel::Construct(BuildingViewModelHandler& buildings, const ConfigService& config,
                                  const ProducerBluePrintService& bluePrints) {
    _config = &config;
    _bluePrints = &bluePrints;
    const ProducerData& producer = Data();
    buildings.AddProducerViewModel(*this);

    const engine::Callback<> markers{this, &ProducerViewModel::showMarkers};
    Keep(producer.OutputLevel.Subscribe({this, &ProducerViewModel::onLevel}));
    Keep(producer.EnoughMoneyForUpgrade.Subscribe(markers));
    Keep(producer.ProducerLevelUpgradeRequirementsFulfilled.Watch(markers));
    if (BluePrint* bluePrint = bluePrints.FindByProducerType(producer.Template->bluePrintType))
        Keep(bluePrint->OnClaim.Subscribe({this, &ProducerViewModel::followLook}));
}

ProducerData& ProducerViewModel::Data() const {
    if (ProducerData* producer = _townData->GetProducerDataOfLocation(_producerType)) return *producer;
    throw std::logic_error(_townData->LocationID + " has a lot for a " + NameOf(_producerType) +
                           ", but no such producer");
}

std::string ProducerViewModel::GetSelectableID() const {
    return _producerType == ProducerType::SheepFarm ? NameOf(SelectableID::Sheepfarm) : NameOf(_producerType);
}

BuildingViewModel::BlockableIDs ProducerViewModel::blockableIDs() const {
    return {SelectProducerID(_producerType), DeselectProducerID(_producerType)};
}

int ProducerViewModel::dueLook() const {
    const ProducerData& producer = Data();
    if (producer.OutputLevel < 1) return 0;
    const int reached =
        std::max(1, countReached(_config->ProducerVisualUpgradeLevel(_producerType), producer.OutputLevel));
    const bool hasBluePrint = _bluePrints->HasActiveBluePrint(producer.Template->bluePrintType);
    return hasBluePrint ? reached : std::min(reached, LooksWithoutBluePrint);
}

void ProducerViewModel::onLevel() {
    if (Data().OutputLevel > 1) cheer();
    followLook();
    showMarkers();
}

void ProducerViewModel::cheer() {
    _animator->Trigger("Upgrade");
    _upgradeEffect.Create(Owner());
    play(_upgradeAnimationAudio);
}

engine::Routine ProducerViewModel::cheerLater(float seconds, int times) {
    co_await engine::Seconds(seconds);
    for (; times > 0; --times) {
        cheer();
        co_await engine::Seconds(0.55);
    }
}

void ProducerViewModel::showMarkers() {
    const ProducerData& producer = Data();
    const bool isOffered = producer.ProducerLevelUpgradeRequirementsFulfilled;
    const bool canBuy = isOffered && producer.EnoughMoneyForUpgrade;
    _fallowObject->SetActive(!isOffered);
    _stakedObject->SetActive(isOffered);
    _hammerObject->SetActive(canBuy && producer.OutputLevel < 1);
    _arrowObject->SetActive(canBuy && producer.OutputLevel >= 1);
}

void CivicBuildingViewModel::Construct() {
    Keep(_townData->Level.Subscribe({this, &CivicBuildingViewModel::followLook}));
}

int CivicBuildingViewModel::dueLook() const { return countReached(_lookLevels, _townData->Level); }

void TownHallViewModel::Construct(BuildingViewModelHandler& buildings, const ConfigService& config,
                                  Celebrations& celebrations) {
    buildings.TownHallViewModel = this;
    _config = &config;
    _celebrations = &celebrations;
    Keep(_townData->TownHallUnlocked.Subscribe({this, &TownHallViewModel::onUnlocked}));
}

void TownHallViewModel::onUnlocked() {
    StopRoutines();
    _celebration.End();
    _isAboutToRise = _townData->TownHallUnlocked;
    if (_isAboutToRise) Start(rise());
    else followLook();
}

engine::Routine TownHallViewModel::rise() {
    constexpr int QuietFrames = 6;  // frames without another celebration; that of the new level comes first
    constexpr float FlightSeconds = 0.8f, RisingSeconds = 1.8f;
    do {
        engine::Routine turn = _celebrations->WaitForTurn(QuietFrames);
        co_await turn;
    } while (!IsSelectable());  // a tutorial controls the camera
    _celebration = _celebrations->Begin();
    MoveCameraToViewModel(FlightSeconds);
    co_await engine::Seconds(FlightSeconds);
    _isAboutToRise = false;
    followLook();
    co_await engine::Seconds(RisingSeconds);
    _celebration.End();
}

int TownHallViewModel::FirstLevel() const { return _config->TownTemplateTownHallUnlockLevel(*_townData); }

std::string TownHallViewModel::GetSelectableID() const { return NameOf(SelectableID::TownHall); }

BuildingViewModel::BlockableIDs TownHallViewModel::blockableIDs() const {
    return {TownBlockableID::TownHallSelection, TownBlockableID::TownHallDeselection};
}

int TownHallViewModel::dueLook() const {
    return _townData->TownHallUnlocked && !_isAboutToRise ? std::max(1, CivicBuildingViewModel::dueLook()) : 0;
}

std::string WorkerBuildingViewModel::GetSelectableID() const {
    return NameOf(SelectableID::WorkerBuilding) + Owner().Name;
}

BuildingViewModel::BlockableIDs WorkerBuildingViewModel::blockableIDs() const {
    return {TownBlockableID::WorkerBuildingSelection, TownBlockableID::WorkerBuildingDeselection};
}

void BuildingViewModelHandler::AddProducerViewModel(ProducerViewModel& producer) {
    const ProducerType type = producer.Data().ProducerType;
    if (_producers[type]) throw std::logic_error("there are two lots for the " + NameOf(type));
    _producers[type] = &producer;
}

ProducerViewModel* BuildingViewModelHandler::GetViewModelForLocationID(ProducerType type) const {
    return _producers.contains(type) ? _producers.at(type).Get() : nullptr;
}
