#pragma once

namespace engine {
class Design;
}

namespace military::potion {

void Register(engine::Design& design);

}
