#pragma once
#include "region_camera.hpp"
#include "regions.hpp"

// While the map is shown. The parts of its camera are bound already.
class RegionViewInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        context.Single<RegionViewCameraHandler, CameraHandler>();
        context.Single<RegionObjectSelectionHandler>();
    }
    DESCRIBE(RegionViewInstaller, ())
};
