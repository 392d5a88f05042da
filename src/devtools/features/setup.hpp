#pragma once

namespace engine {
class Design;
}

namespace devtools::features {

void Register(engine::Design& design);

}
