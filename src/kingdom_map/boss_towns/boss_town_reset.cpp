#include "boss_town_reset.hpp"

#include "boss_town_service.hpp"
#include "boss_town_templates.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/scenery/views.hpp"
#include "toolkit/effects/scene_effects.hpp"

void BossTownReseter::Construct(BossTownDataRepository& repository, BossTownService& service) {
    _bossTownDataRepository = &repository;
    _bossTownService = &service;
}

void BossTownReseter::OnStart() {
    const TownData& town = GetTownData();
    if (!town.IsBossTown()) return;
    _bossTownData = &_bossTownDataRepository->GetBossTownData(town.Template->bossTownType);
    Keep(_bossTownData->ReadyForReset.Watch({this, &BossTownReseter::check}));
}

// The views around this component are being destroyed as well and must not react to the reset, so it waits a frame.
void BossTownReseter::OnDestroyed() {
    if (_isResetPending) _bossTownService->ResetNextFrame(GetTownData());
}

void BossTownReseter::check() {
    if (_isResetPending || !_bossTownData->Active || !_bossTownData->ReadyForReset) return;
    _isResetPending = true;
    Start(resetAfterDelay());
    playEffect();
}

engine::Routine BossTownReseter::resetAfterDelay() {
    co_await engine::Seconds(_resetDelay);
    _isResetPending = false;
    if (_bossTownService->HasExpired(*_bossTownData)) _bossTownService->ResetBossTown(GetTownData());
}

void GrasBossTownWorldResetEffect::Play() {
    _effectObject->SetActive(false);  // restarts its animation clips
    _effectObject->SetActive(true);
    for (const auto& particles : _particleSystems) particles->Play();
}

void BossTownRegionViewReseter::Construct(KingdomData& kingdom) {
    _town = kingdom.GetTownDataOfLocation(_townID);
    if (!_town) throw std::out_of_range(Owner().Name + " names a town that the kingdom lacks");
}

void BossTownTownViewReseter::Construct(TownData& town, const BossTownTemplates& templates,
                                        OneTimeUIAnimations& animations) {
    _town = &town;
    _templates = &templates;
    _animations = &animations;
}

void BossTownTownViewReseter::playEffect() {
    _templates->GetTemplateOf(_town->Template->bossTownType).TownResetAnimation.Create(_animations->Owner());
}
