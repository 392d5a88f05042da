#pragma once

namespace engine {
class Design;
}

namespace town_view::hud {

void Register(engine::Design& design);

}
