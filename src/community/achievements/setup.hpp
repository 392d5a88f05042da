#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterAchievements(engine::Design& design);
void BindAchievements(engine::Container& base);
