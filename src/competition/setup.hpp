/*
 * Declares the functions that register the competition's types with a design and bind its
 * services, as a whole and for each part.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterCompetition(engine::Design& design);
void BindCompetition(engine::Container& base);

// The parts of these two.
void RegisterRanking(engine::Design& design);
void RegisterLeagues(engine::Design& design);
void BindLeagues(engine::Container& base);
void RegisterWonder(engine::Design& design);
void BindWonder(engine::Container& base);
