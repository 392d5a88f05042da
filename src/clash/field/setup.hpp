#pragma once

namespace engine {
class Design;
}

namespace clash::field {

void Register(engine::Design& design);

}
