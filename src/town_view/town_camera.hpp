#pragma once
#include "toolkit/camera/camera_handler.hpp"

class BlockableService;
class TownData;
class UnlockConditionsTemplateRepository;
struct CameraSaveData;
namespace engine {
class OrientationStateChecker;
}

// The camera of a town. It begins where the player has left it. It follows gestures once the player has unlocked them,
// unless a tutorial blocks them.
class TownViewCameraHandler : public CameraHandler {
public:
    TownViewCameraHandler(const CameraRig& rig, CameraService& cameras, TownData& town,
                          UnlockConditionsTemplateRepository& unlocks, BlockableService& blockables,
                          const engine::OrientationStateChecker& orientation);

private:
    void restore(const CameraSaveData& saved, bool isWide);
    bool mayMove() const override;
    bool mayZoom() const override;

    BlockableService& _blockables;
    // Once true, they stay true until the player leaves the town.
    bool _isScrollingUnlocked = false, _isZoomUnlocked = false;
};
