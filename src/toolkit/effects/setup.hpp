/*
 * Declares the registration of the effects, which needs Design only by reference.
 */
#pragma once

namespace engine {
class Design;
}

namespace toolkit::effects {

void Register(engine::Design& design);

}
