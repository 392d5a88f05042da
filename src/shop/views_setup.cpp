#include "engine/core/container.hpp"
#include "reward_views/reward_looks.hpp"
#include "setup.hpp"

void RegisterRewardViews(engine::Design& design);

void RegisterShopViews(engine::Design& design) { RegisterRewardViews(design); }

void BindShopViews(engine::Container& base) { base.Single<RewardLooks>(); }
