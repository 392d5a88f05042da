#pragma once

namespace engine {
class Design;
}

namespace services::pages {

void Register(engine::Design& design);

}
