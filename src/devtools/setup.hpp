/*
 * Declares two setup functions; forward declarations suffice for their reference parameters.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterDevtools(engine::Design& design);
void BindDevtools(engine::Container& base);
