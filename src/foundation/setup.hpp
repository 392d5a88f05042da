#pragma once

namespace engine {
class Container;
class Design;
}

namespace foundation {

void Register(engine::Design& design);

// A restart replaces this context. Further out the program binds its QuillopConfig and the ModuleManager; those above
// bind an IDataRepository, an ILocalizer and an IRestartService.
void Bind(engine::Container& application);

}
