#pragma once

namespace engine {
class Design;
}

namespace devtools::render {

void Register(engine::Design& design);

}
