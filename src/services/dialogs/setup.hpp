#pragma once

namespace engine {
class Design;
}

namespace services::dialogs {

void Register(engine::Design& design);

}
