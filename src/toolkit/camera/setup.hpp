/*
 * Declares the camera registration, which needs Design only by reference.
 */
#pragma once

namespace engine {
class Design;
}

namespace toolkit::camera {

void Register(engine::Design& design);

}
