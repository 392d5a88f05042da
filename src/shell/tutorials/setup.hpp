#pragma once
#include "engine/core/event.hpp"

namespace engine {
class Container;
class Design;
}

struct RewardConfig;
struct TutorialRewardSignal : engine::Event<const RewardConfig&> {};  // grants the reward for a solved step

struct TutorialOptions {
    bool AreSkipped = false;  // all tutorials count as solved
};

namespace shell::tutorials {

void Register(engine::Design& design);

// `base` is the context of a scene that contains a TutorialLayer.
void Bind(engine::Container& base);

}
