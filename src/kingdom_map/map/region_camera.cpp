#include "region_camera.hpp"

#include "economy/kingdom_data.hpp"
#include "shell/conditions/blockables.hpp"

RegionViewCameraHandler::RegionViewCameraHandler(const CameraRig& rig, CameraService& cameras, KingdomData& kingdom,
                                                 BlockableService& blockables)
    : CameraHandler(rig, cameras), _saved(kingdom.CameraSaveData), _blockables(blockables) {
    if (_saved.Position != glm::vec3(0)) _rig.Move.MoveTo({0, 0, _saved.Position.z});
    if (_saved.Zoom >= 0) _rig.Zoom.ZoomTo(_saved.Zoom);

    Keep(rig.Move.TargetPosition().Subscribe({this, &RegionViewCameraHandler::onTargetPosition}));
    Keep(rig.Zoom.TargetZoom().Subscribe([this] { _saved.Zoom = _rig.Zoom.TargetZoom(); }));
    Keep(CurrentCameraZoom().Subscribe([this] {
        if (mayZoom()) OnCameraZoomChange();
    }));
}

void RegionViewCameraHandler::MoveTo(const glm::vec3& position, float seconds, engine::Ease ease) {
    CameraHandler::MoveTo({0, 0, position.z}, seconds, ease);
}

void RegionViewCameraHandler::onTargetPosition() {
    if (isBelowMin()) return;
    _saved.Position = TargetPosition();
    OnPositionChange(TargetPosition());
}

// The minimum is enforced here and not in onTargetPosition: that runs within a move, which would go on and replace this
// one. Two fingers move the camera at once, so it also returns at once, or it would shake.
void RegionViewCameraHandler::LateTick(float) {
    if (!isBelowMin()) return;
    const glm::vec3 border(TargetPosition().x, TargetPosition().y, *MinZRestrain);
    if (!isPinching()) return _rig.Move.MoveTo(border);
    _rig.Move.MoveTo(border, 0, {});
    _rig.Move.Stop();
}

bool RegionViewCameraHandler::mayMove() const {
    return !_blockables.IsBlockableIDBlocked(RegionBlockableID::RegionCameraMove);
}

bool RegionViewCameraHandler::mayZoom() const {
    return !_blockables.IsBlockableIDBlocked(RegionBlockableID::RegionCameraZoom);
}
