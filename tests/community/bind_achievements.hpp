#pragma once

namespace engine {
class Container;
}

// Binds the shipped achievements, and the desktop's replacement for a platform.
void BindShippedAchievements(engine::Container& context);
