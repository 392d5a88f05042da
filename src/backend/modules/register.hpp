#pragma once

namespace engine {
class Design;
}

void RegisterBackendModules(engine::Design& design);
