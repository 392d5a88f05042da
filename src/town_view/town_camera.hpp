#pragma once
#include "toolkit/camera/camera_handler.hpp"

class BlockableService;
class TownData;
class UnlockConditionsTemplateRepository;
struct CameraSaveData;

// The camera of a town. It is where the player has left it, and follows his gestures once he has learnt them, unless
// a tutorial holds it.
class TownViewCameraHandler : public CameraHandler {
public:
    TownViewCameraHandler(const CameraRig& rig, CameraService& cameras, TownData& town,
                          UnlockConditionsTemplateRepository& unlocks, BlockableService& blockables);

private:
    void restore(const CameraSaveData& saved);
    bool mayMove() const override;
    bool mayZoom() const override;

    BlockableService& _blockables;
    bool _isScrollingUnlocked = false, _isZoomUnlocked = false;  // for the rest of the visit
};
