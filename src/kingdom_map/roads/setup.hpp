#pragma once

namespace engine {
class Design;
}

namespace kingdom_map::roads {

void Register(engine::Design& design);

}
