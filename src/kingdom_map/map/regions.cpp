/*
 * Links the camera's z position with the regions and reveals a region once its boss town unlocks
 * it. The detector writes the current region into the shared LoadedScenesData, and the restrainer
 * writes the camera's lower limit, MinZRestrain. The reveal player queues with the other
 * celebrations before it moves the camera and starts its animators. The teasers answer a tap with
 * advice.
 */
#include "regions.hpp"

#include "economy/town_building.hpp"
#include "engine/core/log.hpp"
#include "foundation/config/config_service.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "region_camera.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"

void KingdomViewRegionDetector::Construct(LoadedScenesDataRepository& loaded, KingdomData& kingdom,
                                          RegionViewCameraHandler& camera) {
    // detect() falls back to the last border, so the list must not be empty.
    if (_regionBorderPositions.empty()) throw std::range_error(Owner().Name + " needs at least one region border");
    // The binary search in detect() needs the borders in ascending order.
    std::ranges::sort(_regionBorderPositions, {}, &Border::Z);
    _loadedScenesData = &loaded.Data();
    _kingdomData = &kingdom;
    _regionCameraHandler = &camera;
}

void KingdomViewRegionDetector::OnStart() {
    Keep(_regionCameraHandler->OnPositionChange.Subscribe({this, &KingdomViewRegionDetector::detect}));
    // The event reports later moves, so the starting position is handled directly.
    detect(_regionCameraHandler->TargetPosition());
}

void KingdomViewRegionDetector::detect(const glm::vec3& position) {
    if (*_loadedScenesData->CurrentTown) return;  // the camera still glides while the player enters a town
    // Finds the first border strictly above z. With borders at 10 and 20, z = 5 gives the region
    // of 10, z = 10 already that of 20, and z = 25 runs past the end and takes the last one.
    const auto above = std::ranges::upper_bound(_regionBorderPositions, position.z, {}, &Border::Z);
    const RegionName region = (above == _regionBorderPositions.end() ? _regionBorderPositions.back() : *above).Region;
    _loadedScenesData->CurrentRegionLocationID = int(region);
    _loadedScenesData->CurrentRegion = _kingdomData->GetRegionDataOfType(region);
}

void RegionCameraRestrainer::Construct(KingdomData& kingdom, const RegionTownsService& towns,
                                       RegionViewCameraHandler& camera) {
    _kingdomData = &kingdom;
    _towns = &towns;
    _regionCameraHandler = &camera;
}

void RegionCameraRestrainer::OnStart() {
    Keep(_towns->UnlockedRegions.Watch({this, &RegionCameraRestrainer::restrain}));
}

void RegionCameraRestrainer::restrain() {
    std::optional<float> min;
    bool isAnyLocked = false;
    for (const auto& [name, minZ] : _regionToMinCameraZ) {
        const RegionData* region = _kingdomData->GetRegionDataOfType(name);
        // A region that the kingdom data lacks counts as locked. The first unlocked region sets
        // the minimum, and later ones can lower it.
        if (region && _towns->IsRegionUnlockedBehind(region->Template->BossTownOfPreviousRegion))
            min = std::min(minZ, min.value_or(minZ));
        else isAnyLocked = true;
    }
    // With minima of -10 and -50 unlocked and -90 locked, the limit is -50. Once all are unlocked
    // the limit is removed; it is also empty if none is.
    _regionCameraHandler->MinZRestrain = isAnyLocked ? min : std::nullopt;
}

void RegionRevealAnimationPlayer::Construct(BossTownDataRepository& bossTowns, Celebrations& celebrations,
                                            RegionViewCameraHandler& camera) {
    _bossTownData = &bossTowns.GetBossTownData(_bossTownType);
    _celebrations = &celebrations;
    _camera = &camera;
}

void RegionRevealAnimationPlayer::OnStart() {
    Keep(_bossTownData->NextSettingUnlocked().Watch({this, &RegionRevealAnimationPlayer::check}));
}

void RegionRevealAnimationPlayer::check() {
    // The watched value may change again, but one instance starts its reveal once.
    if (_animationPlayed || !_bossTownData->NextSettingUnlocked()) return;
    _animationPlayed = true;
    Start(reveal());
}

engine::Routine RegionRevealAnimationPlayer::reveal() {
    co_await engine::NextFrame();  // from the next frame on, the camera may enter the unlocked region
    if (_bossTownData->RegionUnlockAnimationPlayed) {
        startAnimators(true);
        co_return;
    }
    engine::Routine turn = _celebrations->WaitForTurn();
    co_await turn;
    // Held until the routine returns, which is why it still waits for _revealSeconds at the end.
    const engine::Subscription celebration = _celebrations->Begin();
    // Noted before the camera flies, so if the player leaves halfway, the next visit shows the
    // region at once.
    _bossTownData->RegionUnlockAnimationPlayed = true;
    // The flight lasts as long as the wait below, so the animators start when the camera arrives.
    // Without _cameraZ the wait remains.
    if (_cameraZ) _camera->MoveTo({0, 0, *_cameraZ}, _delay, engine::Ease::SineInOut);
    co_await engine::Seconds(_delay);
    startAnimators(false);
    co_await engine::Seconds(_revealSeconds);
}

void RegionRevealAnimationPlayer::startAnimators(bool isImmediate) {
    for (const auto& animator : _animators) {
        // "Immediate" is set first, so that it is in place when "Reveal" starts the change.
        animator->Set("Immediate", isImmediate);
        animator->Set("Reveal", true);
    }
}

void RegionTeaser::OnSelection() {
    // While the popup of an earlier tap exists, another tap neither raises OnTap nor opens a
    // second popup.
    if (_currentPopup) return;
    OnTap();
    _currentPopup = &showAdvice(*_popups);
}

PopupViewModel& IslandTeaser::showAdvice(CommonPopups& popups) const {
    constexpr auto type = BossTownType::GrasSettingBoss;
    const int level = _bossTowns->GetBossTownData(type).CurrentBossTownLevel;
    // Worked out at each tap, so the advice follows the player's progress. Reaching the level
    // exactly is enough: for an unlock level of 5, level 4 still gives the teaser.
    const bool isReached = level >= _config->BossTownUnlockRegionLevel(type);
    return popups.ShowAdvice(isReached ? Advice::IslandSettingClaimable : Advice::IslandSettingTeaser);
}

PopupViewModel& DragonIslandTeaserObject::showAdvice(CommonPopups& popups) const {
    return popups.ShowAdvice(Advice::DragonIslandTeaser);
}

void TerrainChunk::OnStart() {
    if (IsCombined) return;
    engine::LogWarning(
        "Terrain Chunk is uncombined! For performance reasons it needs to be combined beforehand in the Terrain "
        "Editor.");
}
