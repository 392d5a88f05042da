#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterKingdomMap(engine::Design& design);
void BindKingdomMap(engine::Container& base);
