#pragma once
#include "toolkit/camera/camera_handler.hpp"

// Gives the town its camera.
class TownViewCameraInstaller : public CameraRigInstaller {
public:
    void Install(engine::Container& context) override {
        CameraRigInstaller::Install(context);
        context.Single<CameraHandler>();
    }

private:
    DESCRIBE(TownViewCameraInstaller, (), CameraRigInstaller)
};
