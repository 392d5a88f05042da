/*
 * Declares the registration of the components that show a fight's end.
 */
#pragma once

namespace engine {
class Design;
}

namespace clash::fight_end {

void Register(engine::Design& design);

}
