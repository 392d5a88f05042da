#pragma once
#include "engine/core/event.hpp"

namespace engine {
class Container;
class Design;
}

struct RewardConfig;
struct TutorialRewardSignal : engine::Event<const RewardConfig&> {};  // a solved step has earned it

struct TutorialOptions {
    bool AreSkipped = false;  // all tutorials count as done
};

namespace shell::tutorials {

void Register(engine::Design& design);

// For a scene that has a TutorialLayer.
void Bind(engine::Container& base);

}
