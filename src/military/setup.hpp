#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterMilitary(engine::Design& design);
void BindMilitary(engine::Container& base);

// The part of both that needs no screen: records, cards, decks, chests and the league standing. Beside the services,
// MilitaryData, LeagueData, MilitaryCollectionData and ClashInventoryData can be asked for directly.
void RegisterMilitaryRules(engine::Design& design);
void BindMilitaryRules(engine::Container& context);

// The topics of RegisterMilitary.
void RegisterMilitaryScreen(engine::Design& design);
void RegisterTroops(engine::Design& design);
void RegisterChestScreen(engine::Design& design);
void RegisterPotionViews(engine::Design& design);
