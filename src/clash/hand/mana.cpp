#include "mana.hpp"

#include "clash/scene/scene_information.hpp"
#include "engine/ui/interface.hpp"

namespace SFL::Clashes {

using CrystalState = ManaGearModel::ManaCrystalState;

void ManaGearView::BindTo(ManaGearModel& model) {
    _model = &model;
    _changes.clear();
    _changes.push_back(model.StateChanged.Subscribe({this, &ManaGearView::adjustToState}));
    _changes.push_back(model.CanUse().Watch(this, [this] { _animator->Set("CanUse", *_model->CanUse()); }));
    _changes.push_back(model.CannotUse().Watch(this, [this] { _animator->Set("CannotUse", *_model->CannotUse()); }));
}

void ManaGearView::adjustToState(CrystalState state) {
    if (state == CrystalState::LOCKED) _animator->Trigger("Lock");
    if (state == CrystalState::FILLED) _animator->Trigger("Fill");
    if (state == CrystalState::EMPTY)
        _animator->Trigger(_model->LastState() == CrystalState::LOCKED ? "Unlock" : "Deplete");
}

void RotatingManaGearView::BindTo(ManaGearModel& model) {
    ManaGearView::BindTo(model);
    adjustToState(model.State());
    _changes.push_back(model.RegenerationProgress().Watch(
        this, [this] { _animator->Set("FillAmount", _model->RegenerationProgress()); }));
}

void RotatingManaGearView::adjustToState(CrystalState state) {
    ManaGearView::adjustToState(state);
    if (state == CrystalState::FILLING) _animator->Trigger("StartPulsating");
}

void RotationRegenerationManaGearView::BindTo(ManaGearModel& model) {
    ManaGearView::BindTo(model);
    _changes.push_back(model.UnlockProgress().Subscribe({this, &RotationRegenerationManaGearView::showProgress}));
    _changes.push_back(model.RegenerationProgress().Watch({this, &RotationRegenerationManaGearView::showProgress}));
}

void RotationRegenerationManaGearView::showProgress() {
    const CrystalState state = _model->State();
    const float refill = _model->RegenerationProgress();
    const auto fillAt = [&](float progress) { return std::lerp(_gearMinFillState, _gearMaxFillState, progress); };
    _unlockedGearImage->Fill = state == CrystalState::LOCKED ? fillAt(_model->UnlockProgress()) : 1;
    _fullGearImage->Fill = state == CrystalState::FILLING ? fillAt(refill) : float(state == CrystalState::FILLED);
    _regenerationEffect->SetActive(state == CrystalState::FILLING);
    _regenerationEffect->SetMotion({.Turn = glm::mix(_effectMinRotation, _effectMaxRotation, refill)});
}

void ManaGearRotation::Init(ManaGearModel& model, float degreesPerSecond) {
    _rotationSpeed = degreesPerSecond;
    Keep(model.StateChanged.Subscribe({this, &ManaGearRotation::adjustToState}));
    adjustToState(model.State());
}

void ManaGearRotation::adjustToState(CrystalState state) {
    _isFilled = state == CrystalState::FILLED;
    _waiting.End();
    if (!_isFilled || _isRotating) return;
    if (!_myNeighbour) {
        _isRotating = true;
        return;
    }
    _waiting = (*_myNeighbour)->IsInPositionCallback.Subscribe(this, [this](float offset) {
        _waiting.End();
        _isRotating = true;
        _turned = offset;
    });
}

void ManaGearRotation::OnFrame(float seconds) {
    if (!_isRotating) return;
    const float angle = float(_angle);
    const float before = std::exchange(_turned, _turned + seconds * _rotationSpeed);
    if (std::floor(_turned / angle) > std::floor(before / angle)) {
        IsInPositionCallback(std::fmod(_turned, angle));
        _isRotating = _isFilled;
        // An empty gear looks the same at every rest position, so its angle starts at 0 again.
        _turned = _isFilled ? std::fmod(_turned, 360.f) : 0;
    }
    show();
}

void ManaGearRotation::show() { _wheel->SetMotion({.Turn = {0, 0, _rotateAnticlockwise ? _turned : -_turned}}); }

void AttackerManaView::OnStart() {
    auto& crystals = _pool->ManaCrystals();
    if (crystals.size() > _manaGears.size()) engine::LogError("The mana bar has fewer gears than there are crystals.");
    for (std::size_t index = 0; index < _manaGears.size(); ++index) {
        engine::Node& gear = _manaGears[index]->Owner();
        gear.SetActive(index < crystals.size());
        if (index >= crystals.size()) continue;
        _manaGears[index]->BindTo(crystals[index]);
        if (auto* rotation = gear.Get<ManaGearRotation>()) rotation->Init(crystals[index], _manaGearRotationSpeed);
    }
}

void ManaInfoTextView::OnStart() {
    updateText();
    Keep(_player->ManaPool.AvailableChanged.Subscribe({this, &ManaInfoTextView::updateText}));
    Keep(_player->ManaPool.UnlocksChanged.Subscribe({this, &ManaInfoTextView::updateText}));
}

void ManaInfoTextView::updateText() {
    const ManaPoolViewModel& pool = _player->ManaPool;
    _manaInfoText->SetText(std::to_string(pool.GetCurrentMana()) + "/" + std::to_string(pool.GetCurrentUnlockedMana()));
}

void ManaRegenerationMalusGear::Init(float lerpTime, const engine::Node& uiReference) {
    _lerpTime = lerpTime;
    _startPosition = Owner().Position();
    _distanceToTravel = uiReference.Position().y - _startPosition.y;
}

void ManaRegenerationMalusGear::OnFrame(float seconds) {
    if (_timeSinceStart >= _lerpTime) {
        OnTargetReached();
        Owner().Destroy();
        return;
    }
    _timeSinceStart += seconds;
    const float progress = _speedCurve(_timeSinceStart / _lerpTime);
    _animator->Set("Progress", progress);
    Owner().MoveTo(_startPosition + glm::vec3(0, progress * _distanceToTravel, 0));
}

void ManaRegenerationMalusView::Construct(Battle& battle, const UIInformation& ui, const engine::Interface& interface) {
    _manager = &battle.Malus;
    _ui = &ui;
    _interface = &interface;
    Keep(battle.Malus.OnMalusChanged.Subscribe([this](bool isActive) {
        for (const engine::Ref<engine::Node>& indicator : _malusIndicators) indicator->SetActive(isActive);
    }));
    Keep(battle.Malus.OnLaneMalusChanged.Subscribe([this](int laneIndex, bool hasMalus) {
        if (hasMalus) Start(spawnGears(laneIndex));
    }));
}

engine::Routine ManaRegenerationMalusView::spawnGears(int laneIndex) {
    engine::LogInfo("Spawn Gears for " + std::to_string(laneIndex));
    do {
        if (const auto seen = _interface->World->ToScreen(_gearStartTrasnforms.at(laneIndex)->Position())) {
            ManaRegenerationMalusGear& gear = _gear.Create(*_ui->FullscreenLayer);
            gear.Owner().MoveTo({seen->x, seen->y, 0});
            gear.Init(_travelTime, *_uiReference);
            gear.OnTargetReached.Add({this, &ManaRegenerationMalusView::flash});
        }
        co_await engine::Seconds(_timeToSpawnNextGear);
    } while (_manager->HasLaneMalus(laneIndex));
}

}
