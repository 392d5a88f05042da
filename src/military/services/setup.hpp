#pragma once

namespace engine {
class Container;
class Design;
}

namespace military::services {

void Register(engine::Design& design);

// Binds the records and services for cards, decks, chests and the league, which do not need a screen. It also binds
// MilitaryData, LeagueData, MilitaryCollectionData and ClashInventoryData themselves.
void Bind(engine::Container& base);

}
