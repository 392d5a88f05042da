#pragma once

namespace engine {
class Container;
class Design;
}

// The scene "Fight", and what the kingdom game needs to enter and leave it.
void RegisterFightScene(engine::Design& design);
void BindFightScene(engine::Container& base);

// Its parts.
void RegisterBattlefield(engine::Design& design);
void RegisterFightHand(engine::Design& design);
void BindFightHand(engine::Container& fight);
