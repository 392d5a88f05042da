/*
 * Declares the registering and binding functions for the community modules.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterCommunity(engine::Design& design);
void BindCommunity(engine::Container& base);
