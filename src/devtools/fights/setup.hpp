#pragma once

namespace engine {
class Design;
}

namespace devtools::fights {

void Register(engine::Design& design);

}
