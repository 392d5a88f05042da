/*
 * Makes three camera types known to the design in a single call.
 */
#include "engine/register.hpp"

#include "camera_handler.hpp"
#include "engine/scenery/camera.hpp"
#include "focus_points.hpp"

void RegisterCamera(engine::Design& design) {
    design.Register<CameraRigInstaller, CameraRectangularMoveArea, CameraFocusPoint>();
}
