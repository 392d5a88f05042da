#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterFoundation(engine::Design& design);

// Into the application's context, which a restart replaces. The program binds its QuillopConfig further out.
void BindFoundation(engine::Container& context);
