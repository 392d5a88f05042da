/*
 * Declares the registration function, whose reference parameter needs only a forward declaration.
 */
#pragma once

namespace engine {
class Design;
}

namespace backend::modules {

void Register(engine::Design& design);

}
