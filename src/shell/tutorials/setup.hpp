#pragma once
#include "engine/core/container.hpp"
#include "engine/design/design.hpp"

struct RewardConfig;
struct TutorialRewardSignal : engine::Event<const RewardConfig&> {};  // a solved step has earned it

struct TutorialOptions {
    bool AreSkipped = false;  // all tutorials count as done
};

void RegisterTutorials(engine::Design& design);
void BindTutorials(engine::Container& base);  // for a scene that has a TutorialLayer
