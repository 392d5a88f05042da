#pragma once

namespace engine {
class Container;
class Design;
}

namespace military::services {

void Register(engine::Design& design);

// Records, cards, decks, chests and the league standing; none of it needs a screen. Beside the services, MilitaryData,
// LeagueData, MilitaryCollectionData and ClashInventoryData can be asked for directly.
void Bind(engine::Container& base);

}
