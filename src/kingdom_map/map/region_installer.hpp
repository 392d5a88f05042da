#pragma once
#include "economy/kingdom_data.hpp"
#include "region_camera.hpp"
#include "regions.hpp"
#include "shell/conditions/blockables.hpp"

// Binds the services that exist while the map is shown. The CameraRig must be bound before.
class RegionViewInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        context.Single<RegionViewCameraHandler, CameraHandler>();
        context.Single<RegionObjectSelectionHandler>();
    }
    DESCRIBE(RegionViewInstaller, ())
};
