#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterAccount(engine::Design& design);
void BindAccount(engine::Container& base);
