/*
 * Makes the toolkit's camera types known to a design. PointerOverUIChecker goes through a separate
 * call, RegisterForDevelopment, which keeps it apart from the types in the first list.
 */
#include "setup.hpp"

#include "billboard.hpp"
#include "camera_handler.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "focus_points.hpp"
#include "outline.hpp"
#include "toolkit/pointer_tools.hpp"
#include "toolkit/zoom_controller.hpp"

void toolkit::camera::Register(engine::Design& design) {
    design.Register<CameraRigInstaller, CameraRectangularMoveArea, CameraFocusPoint, CameraMoveAreaOutline,
                    CameraZoomGizmoDrawHandler, StandaloneZoomController, Billboard>();
    design.RegisterForDevelopment<PointerOverUIChecker>();
}
