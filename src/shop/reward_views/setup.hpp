#pragma once

namespace engine {
class Design;
}

namespace shop::reward_views {

void Register(engine::Design& design);

}
