#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterShell(engine::Design& design);

void BindRestart(engine::Container& application);
void BindBaseScene(engine::Container& base);  // it needs an IKingdom and an ITownNavigation there
void BindSaveProcess(engine::Container& base);
