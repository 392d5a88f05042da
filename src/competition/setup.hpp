#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterCompetition(engine::Design& design);
void BindCompetition(engine::Container& base);
