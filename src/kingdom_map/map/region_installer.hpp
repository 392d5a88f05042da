#pragma once
#include "region_camera.hpp"
#include "regions.hpp"

// Binds the services that exist while the map is shown. The CameraRig must be bound before.
class RegionViewInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        context.Single<RegionViewCameraHandler, CameraHandler>();
        context.Single<RegionObjectSelectionHandler>();
    }
    DESCRIBE(RegionViewInstaller, ())
};
