#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterShop(engine::Design& design);

// Into the context in which the kingdom is played, after BindEconomy. Further out the program binds an engine::Store
// and the ModuleManager.
void BindShop(engine::Container& context);

// The screens, and the views of rewards. Into the base scene, after BindShop and BindViews.
void RegisterShopViews(engine::Design& design);
void BindShopViews(engine::Container& base);
