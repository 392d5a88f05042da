#pragma once

namespace engine {
class Container;
class Design;
}

namespace foundation {

void Register(engine::Design& design);

// Binds this folder's services to a context that a restart replaces. The program binds QuillopConfig and ModuleManager
// in an outer context; later folders bind an IDataRepository, an ILocalizer and an IRestartService.
void Bind(engine::Container& application);

}
