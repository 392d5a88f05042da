/*
 * Restores a town's camera and keeps its saved position and zoom up to date while the player moves
 * it. Gestures are allowed only if their unlock flag is set and no block is active.
 */
#include "town_camera.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/ui/orientation.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/unlocks.hpp"

TownViewCameraHandler::TownViewCameraHandler(const CameraRig& rig, CameraService& cameras, TownData& town,
                                             UnlockConditionsTemplateRepository& unlocks, BlockableService& blockables,
                                             const engine::OrientationStateChecker& orientation)
    : CameraHandler(rig, cameras), _blockables(blockables) {
    CameraSaveData& saved = town.CameraSaveData;
    // The saved values are used before the subscriptions below can write over them.
    restore(saved, orientation.CurrentOrientation() == engine::Orientation::Landscape);
    const auto& position = rig.Move.TargetPosition();
    const auto& zoom = rig.Zoom.TargetZoom();
    Keep(position.Subscribe([&] { saved.Position = position; }));
    Keep(zoom.Subscribe([&] { saved.Zoom = zoom; }));

    const auto waitFor = [&](UnlockConditionType type, bool& isUnlocked) {
        // `|=` keeps a flag true even if a later call finds the condition unmet. `type` is copied
        // because the parameter is gone when the callback runs, while `isUnlocked` refers to a
        // member.
        Keep(unlocks.Watch(type, [&unlocks, &isUnlocked, type] { isUnlocked |= unlocks.IsUnlocked(type); }));
    };
    waitFor(UnlockConditionType::TownScrolling, _isScrollingUnlocked);
    waitFor(UnlockConditionType::TownZoom, _isZoomUnlocked);
}

// At the first visit in a wide window, the panel at the bottom would cover lots that can be built at once. So the
// camera begins nearer to the player there.
void TownViewCameraHandler::restore(const CameraSaveData& saved, bool isWide) {
    constexpr glm::vec3 nearer{0, 0, 3};
    // A saved position of exactly zero counts as none. In a wide window a target of (2, 5, -4)
    // then becomes (2, 5, -1).
    if (saved.Position != glm::vec3(0)) _rig.Move.MoveTo(saved.Position);
    else if (isWide) _rig.Move.MoveTo(*_rig.Move.TargetPosition() + nearer);
    // A negative zoom means that none was saved; 0 is a valid value.
    if (saved.Zoom >= 0) _rig.Zoom.ZoomTo(saved.Zoom);
}

bool TownViewCameraHandler::mayMove() const {
    return _isScrollingUnlocked && !_blockables.IsBlockableIDBlocked(TownBlockableID::TownCameraMove);
}

bool TownViewCameraHandler::mayZoom() const {
    return _isZoomUnlocked && !_blockables.IsBlockableIDBlocked(TownBlockableID::TownCameraZoom);
}
