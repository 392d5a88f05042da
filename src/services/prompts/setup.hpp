#pragma once

namespace engine {
class Design;
}

namespace services::prompts {

void Register(engine::Design& design);

}
