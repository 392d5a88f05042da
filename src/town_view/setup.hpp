#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterTownView(engine::Design& design);

void BindTownServices(engine::Container& base);
void BindTownView(engine::Container& town);  // its TownData is bound already
