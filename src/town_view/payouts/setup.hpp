/*
 * Declares the functions through which town_view sets up its payouts.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace town_view::payouts {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
