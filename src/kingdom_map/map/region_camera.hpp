#pragma once
#include "toolkit/camera/camera_handler.hpp"

class BlockableService;
class KingdomData;
struct CameraSaveData;

// The camera of the map. It moves along z only, starts where the player last left it, and stays out of locked regions.
class RegionViewCameraHandler : public CameraHandler {
public:
    RegionViewCameraHandler(const CameraRig& rig, CameraService& cameras, KingdomData& kingdom,
                            BlockableService& blockables);

    void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease) override;
    void ZoomTo(float, float, engine::Ease) override {}  // only the player zooms the map
    const glm::vec3& TargetPosition() const { return _rig.Move.TargetPosition(); }

    std::optional<float> MinZRestrain;
    engine::Event<glm::vec3> OnPositionChange;  // not raised for a position below MinZRestrain
    engine::Event<> OnCameraZoomChange;

private:
    void LateTick(float seconds) override;
    bool mayMove() const override;
    bool mayZoom() const override;
    bool isBelowMin() const { return MinZRestrain && TargetPosition().z < *MinZRestrain; }
    void onTargetPosition();

    CameraSaveData& _saved;
    BlockableService& _blockables;
};
