#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterFoundation(engine::Design& design);

// Into the application's context, which a restart replaces. Further out the program binds its QuillopConfig and the
// ModuleManager; those above bind an IDataRepository, an ILocalizer and an IRestartService.
void BindFoundation(engine::Container& context);
